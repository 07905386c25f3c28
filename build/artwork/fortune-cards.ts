/** The cards by which fortunes are told: a thing on a night sky, in a gold frame. */
import { drawing, type Picture } from './paint'

/** In the order of the major arcana; the name is part of the file's name. */
const ARCANA =
  `fool backpack; magician magic-wand; high_priestess crescent-moon; empress rose; emperor crown; hierophant old-key; lovers revolving-hearts; chariot horse-face; strength lion; hermit candle;
  wheel_of_fortune wheel; justice balance-scale; hanged_man hourglass-done; death skull; temperance amphora; devil smiling-face-with-horns; tower castle; star glowing-star; moon full-moon-face; sun sun-with-face;
  judgement postal-horn; world globe-showing-asia-australia`
    .split(';')
    .map((line) => line.trim().split(' '))

/**
 * The first word goes into the file's name, the second is the drawing. `back` takes the same path
 * as the signs and becomes zodiac_back.png.
 */
const SIGNS =
  'shu rat; niu ox; hu tiger-face; tu rabbit-face; long dragon-face; she snake; ma horse-face; yang goat; hou monkey-face; ji rooster; gou dog-face; zhu pig-face; back gold-egg'
    .split(';')
    .map((line) => line.trim().split(' '))

/**
 * The shape is 100 by 120 from its corner. Scaled by 2 at 60, 110 it spans x 60 to 260, and by .26
 * at 147 it spans 147 to 173, so both eggs are centred on the card's 320.
 */
const EGG = 'M50 0C76 0 100 40 100 70C100 99 78 120 50 120C22 120 0 99 0 70C0 40 24 0 50 0Z'
const SPECKS = [
  [52, 70, 3],
  [268, 62, 4],
  [70, 150, 2.4],
  [256, 168, 3],
  [44, 330, 3],
  [276, 340, 2.4],
  [84, 430, 3.4],
  [236, 436, 2.6],
  [160, 52, 2.6],
]

/**
 * `back` and `egg` are colours. The thing stands at 330 and is 160 high, so it begins at 170 and
 * stays within the large egg's 110 to 350.
 */
const card = (art: string, back: string, egg: string): Picture => ({
  ground: drawing(
    320,
    500,
    `<rect width="320" height="500" rx="28" fill="${back}"/><rect x="14" y="14" width="292" height="472" rx="18" fill="none" stroke="#F2C66D" stroke-width="3"/>
    <path transform="translate(60 110) scale(2)" d="${EGG}" fill="${egg}"/><g fill="#FFE9B8">${SPECKS.map(([x, y, size]) => `<circle cx="${x}" cy="${y}" r="${size}"/>`).join('')}</g>
    <path transform="translate(147 436) scale(.26)" d="${EGG}" fill="#F2C66D"/>`,
  ),
  items: [{ art, x: 160, y: 330, size: 160 }],
})

/**
 * The number is the place in the list, from 0: `fool` gives major_00_fool.png, `strength`
 * major_08_strength.png. Moving a name therefore renames files.
 */
export const arcana = ARCANA.map(
  ([name, art], index) => [`major_${String(index).padStart(2, '0')}_${name}.png`, () => card(art!, '#363B6E', '#4D528C')] as const,
)
export const signs = SIGNS.map(([name, art]) => [`zodiac_${name}.png`, () => card(art!, '#7A2E3A', '#96414C')] as const)
