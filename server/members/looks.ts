/** How members dress their duck: which pieces there are, and the picture that shows them together. */
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { REFUSED } from '@/api/codes'
import { piecesOf, WARDROBE_LAYERS, wornPieces, type WardrobeSlot } from '@/game-kit/wardrobe'
import type { Input } from '../family'
import { behindOthers } from '../pictures/font'
import { once } from '../pictures/once'
import { refuse } from '../refusal'
import { LOOK_LIBRARY } from '../samples/look-library'

/** The chosen piece, or null where nothing is worn. */
export type Outfit = Record<WardrobeSlot, string | null>

const PICTURES = fileURLToPath(new URL('../static/images/style2-look/', import.meta.url))
const GROUND = '#E4ECF4'

/** An outfit of pieces by their names alone. */
export const outfitOf = (pieces: string[]) =>
  Object.fromEntries(WARDROBE_LAYERS.map((slot) => [slot, pieces.find((piece) => piecesOf(slot).includes(piece)) ?? null])) as Outfit

export function readOutfit(input: Input): Outfit {
  const slots = input.record('slots')
  const outfit = Object.fromEntries(
    WARDROBE_LAYERS.map((slot) => {
      const piece = slots[slot] || null
      return [slot, piece === null || piecesOf(slot).includes(piece as string) ? piece : refuse(REFUSED.badRequest, `参数不正确：${slot}`)]
    }),
  ) as Outfit
  return wornPieces(outfit).length ? outfit : refuse(REFUSED.badRequest, '先穿上一件再保存')
}

/** The address names what is worn, so that no picture needs to be kept. */
export const pictureOf = (outfit: Partial<Outfit>) => `/looks/${wornPieces(outfit).join('-')}.png`

export const LIBRARY = LOOK_LIBRARY.map(({ code, theme, pieces }, i) => {
  const slots = outfitOf(pieces)
  return { code, sort_order: i + 1, theme, slots, image_url: pictureOf(slots) }
})

export async function drawOutfit(name: string, ip: string): Promise<Buffer | undefined> {
  const worn = wornPieces(outfitOf(name.split('-')))
  if (worn.join('-') !== name) return undefined
  // Slow to load, and seldom needed.
  const { default: sharp } = await import('sharp')
  const layers = ['base', ...worn.map((piece) => `layer_${piece}`)].map((file) => ({ input: join(PICTURES, `${file}.png`) }))
  const look = sharp({ create: { width: 480, height: 480, channels: 3, background: GROUND } }).composite(layers)
  return once(`look ${name}`, () => behindOthers(ip, () => look.png({ palette: true }).toBuffer()))
}
