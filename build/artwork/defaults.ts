/** What stands in where a member, a product or a shop has no picture, and the ducks of some empty lists. */
import { readFileSync } from 'node:fs'
import { duckFace } from './duck-face'
import { drawing, GROUNDS, type Ground, type Picture } from './paint'

const egg = readFileSync('build/artwork/mascots/gold-egg.svg', 'utf8')
/**
 * With a string as its pattern, `replace` changes the first match alone, so this relies on each of
 * the three colours standing once in the file.
 */
const white = egg.replace('#FFBC38', '#FFFDF8').replace('#F0931A', '#E6DCCB').replace('#95530C', '#A79A86')

/**
 * An item's `x` is its middle and `y` its lower edge, so these values fill the square exactly.
 */
const alone = (art: string, size: number): Picture => ({ ground: drawing(size, size, ''), items: [{ art, x: size / 2, y: size, size }] })
/**
 * At size 600 and share 0.5 the floor begins at 408 and a thing 300 wide stands at 504, well onto
 * the floor.
 */
const standing = (art: string, ground: Ground, size: number, share: number): Picture => ({
  ground: drawing(
    size,
    size,
    `<path fill="${GROUNDS[ground][0]}" d="M0 0H${size}V${size}H0Z"/><path fill="${GROUNDS[ground][1]}" d="M0 ${size * 0.68}H${size}V${size}H0Z"/>`,
  ),
  items: [{ art, x: size / 2, y: size * 0.84, size: size * share }],
})
const portrait = (): Picture => ({
  ground: drawing(256, 256, `<path fill="${GROUNDS.sand[1]}" d="M0 0H256V256H0Z"/>`),
  items: [{ art: duckFace('smile'), x: 128, y: 216, size: 180 }],
})

/**
 * `art` is either whole SVG text, like `egg`, or a bare name, like 'package'.
 */
export const defaults: [path: string, picture: () => Picture][] = [
  ['default_avatar.webp', portrait],
  ['avatar-default.png', portrait],
  ['default_product.webp', () => standing('package', 'sand', 600, 0.5)],
  ['default_merchant.webp', () => standing('convenience-store', 'pond', 400, 0.6)],
  ['empty-follow.webp', () => alone('duck_wave', 480)],
  ['empty_notification.webp', () => alone('duck_hatch', 480)],
  ['duck-egg-gold.png', () => alone(egg, 128)],
  ['duck-egg-white.png', () => alone(white, 128)],
]
