/** Sums with colours: mixing, contrast, and the inks that stay readable on any theme colour. */

export type Rgb = readonly [red: number, green: number, blue: number]

export const WHITE: Rgb = [255, 255, 255]
const BLACK: Rgb = [0, 0, 0]
const INK: Rgb = [23, 23, 23]
const UNREADABLE: Rgb = [75, 63, 227]

/** Reads three or six hex digits, with or without "#"; any other text reads as one fixed blue. */
export function readHex(text: string): Rgb {
  const digits = text.replace('#', '')
  const full = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits
  if (!/^[\da-f]{6}$/i.test(full)) return UNREADABLE
  return [0, 2, 4].map((at) => Number.parseInt(full.slice(at, at + 2), 16)) as unknown as Rgb
}

export const mix = (from: Rgb, to: Rgb, share: number) =>
  from.map((channel, index) => Math.round(channel + (to[index]! - channel) * share)) as unknown as Rgb

export const hexOf = (color: Rgb) => `#${color.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`
export const rgbOf = (color: Rgb) => `rgb(${color.join(',')})`
export const rgbaOf = (color: Rgb, alpha: number) => `rgba(${color.join(', ')}, ${alpha})`

/** What is pressed, faded or tinted in the theme colour. */
export const shadesOf = (theme: Rgb): Record<string, string> => ({
  '--primary-hover': rgbOf(mix(theme, WHITE, 0.18)),
  '--primary-active': rgbOf(mix(theme, BLACK, 0.14)),
  '--primary-disabled': rgbaOf(theme, 0.22),
  '--primary-soft': rgbaOf(theme, 0.36),
  '--primary-light': rgbaOf(theme, 0.08),
})

export function luminance(color: Rgb): number {
  const [red, green, blue] = color.map((channel) => {
    const value = channel / 255
    return value <= 0.03928 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue!
}

export function contrast(one: Rgb, other: Rgb): number {
  const [light, dark] = [luminance(one), luminance(other)].sort((a, b) => b - a)
  return (light! + 0.05) / (dark! + 0.05)
}

/** Platforms write titles on their bars in black or white only. */
export const barInkOn = (color: Rgb): '#ffffff' | '#000000' => (contrast(WHITE, color) >= contrast(BLACK, color) ? '#ffffff' : '#000000')

/** The colour, or the nearest shade of it that can be read on a card. */
export function inkOnCard(color: Rgb, isDark: boolean): Rgb {
  const card: Rgb = isDark ? [30, 30, 30] : WHITE
  let ink = color
  while (contrast(ink, card) < 5) ink = mix(ink, isDark ? WHITE : BLACK, isDark ? 0.08 : 0.06)
  return ink
}

/** Words on the theme colour, and words in its hue on a card, readable whatever colour the member chose. */
export function inksFor(theme: Rgb, isDark: boolean): Record<string, string> {
  const on = [INK, WHITE, BLACK].find((ink) => contrast(theme, ink) >= 4.5) ?? BLACK
  return {
    '--on-primary': rgbOf(on),
    '--on-primary-2nd': rgbaOf(on, contrast(theme, on) > 6.3 ? 0.82 : 1),
    '--brand-ink': rgbOf(inkOnCard(theme, isDark)),
  }
}
