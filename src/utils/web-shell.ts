/**
 * What surrounds the pages of the web app: its dialogs, toasts and tab bar get the colours of the theme, and the chosen
 * tab lies in an egg of that colour. Elsewhere the platform draws these, with golden eggs.
 */
import { afterPaint } from './after-paint'
import { inksFor, readHex } from './colors'

/** What lies in the eggs, in the order of the tabs. */
const SHAPES = [
  'M224 120v96a8 8 0 0 1-8 8h-56a8 8 0 0 1-8-8v-52a4 4 0 0 0-4-4h-40a4 4 0 0 0-4 4v52a8 8 0 0 1-8 8H40a8 8 0 0 1-8-8v-96a16 16 0 0 1 4.69-11.31l80-80a16 16 0 0 1 22.62 0l80 80A16 16 0 0 1 224 120',
  'M200 32h-36.26a47.92 47.92 0 0 0-71.48 0H56a16 16 0 0 0-16 16v168a16 16 0 0 0 16 16h144a16 16 0 0 0 16-16V48a16 16 0 0 0-16-16m-72 0a32 32 0 0 1 32 32H96a32 32 0 0 1 32-32m32 128H96a8 8 0 0 1 0-16h64a8 8 0 0 1 0 16m0-32H96a8 8 0 0 1 0-16h64a8 8 0 0 1 0 16',
  'M216 72h-35.08c.39-.33.79-.65 1.17-1A29.53 29.53 0 0 0 192 49.57A32.62 32.62 0 0 0 158.44 16A29.53 29.53 0 0 0 137 25.91a55 55 0 0 0-9 14.48a55 55 0 0 0-9-14.48A29.53 29.53 0 0 0 97.56 16A32.62 32.62 0 0 0 64 49.57A29.53 29.53 0 0 0 73.91 71c.38.33.78.65 1.17 1H40a16 16 0 0 0-16 16v32a16 16 0 0 0 16 16v64a16 16 0 0 0 16 16h60a4 4 0 0 0 4-4v-92H40V88h80v32h16V88h80v32h-80v92a4 4 0 0 0 4 4h60a16 16 0 0 0 16-16v-64a16 16 0 0 0 16-16V88a16 16 0 0 0-16-16M84.51 59a13.7 13.7 0 0 1-4.5-10a16.62 16.62 0 0 1 16.58-17h.49a13.7 13.7 0 0 1 10 4.5c8.39 9.48 11.35 25.2 12.39 34.92C109.71 70.39 94 67.43 84.51 59m87 0c-9.49 8.4-25.24 11.36-35 12.4C137.7 60.89 141 45.5 149 36.51a13.7 13.7 0 0 1 10-4.5h.49A16.62 16.62 0 0 1 176 49.08a13.7 13.7 0 0 1-4.51 9.92Z',
  'M232 128a104 104 0 0 1-152.88 91.82l-34.05 11.35a16 16 0 0 1-20.24-20.24l11.35-34.05A104 104 0 1 1 232 128',
  'M230.93 220a8 8 0 0 1-6.93 4H32a8 8 0 0 1-6.92-12c15.23-26.33 38.7-45.21 66.09-54.16a72 72 0 1 1 73.66 0c27.39 8.95 50.86 27.83 66.09 54.16a8 8 0 0 1 .01 8',
]
const EGG = 'M17 0C25 0 31.4 11 31.4 20C31.4 28.6 25 34 17 34C9 34 2.6 28.6 2.6 20C2.6 11 9 0 17 0Z'

let painted = ''

function paintTabEggs(color: string, ink: string): void {
  if (painted === color) return
  painted = color
  SHAPES.forEach((shape, index) => {
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 34 34"><path fill="${color}" d="${EGG}"/><path fill="${ink}" transform="translate(7 7) scale(.078125)" d="${shape}"/></svg>`
    // The style sheet knows the chosen tab by the name of its picture.
    uni.setTabBarItem({ index, selectedIconPath: `data:image/svg+xml;name=tab-on,${encodeURIComponent(svg)}`, fail: () => {} })
  })
}

export function dressWebShell(color: string, isDark: boolean, isTabPage: boolean): void {
  const { classList, style } = document.body
  const inks = inksFor(readHex(color), isDark)
  classList.add('pk')
  classList.toggle('pk-dark', isDark)
  for (const [name, value] of Object.entries({ '--primary-color': color, ...inks })) style.setProperty(name, value)
  // Each egg is a picture that takes the browser a while; the bar itself is drawn after the first words.
  if (isTabPage) afterPaint(() => paintTabEggs(color, inks['--on-primary']!))
}
