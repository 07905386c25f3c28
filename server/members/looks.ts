/** How members dress their duck: which pieces there are, and the picture that shows them together. */
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { Input } from '../family'
import { refuse } from '../refusal'

/** Each piece covers those before it. */
const LAYERS = ['bottom', 'shoes', 'top', 'bag', 'scarf', 'hat', 'glasses', 'accessory'] as const
export type Slot = (typeof LAYERS)[number]
/** The name of the chosen item, or null where nothing is worn. */
export type Outfit = Record<Slot, string | null>

const PICTURES = fileURLToPath(new URL('../static/images/style2-look/', import.meta.url))
const GROUND = '#E4ECF4'

export const wornIn = (outfit: Partial<Outfit>) => LAYERS.filter((slot) => outfit[slot])

export function readOutfit(input: Input): Outfit {
  const slots = input.record('slots')
  const outfit = Object.fromEntries(
    LAYERS.map((slot) => {
      const item = slots[slot] || null
      return [slot, item === null || (typeof item === 'string' && item.length <= 60) ? item : refuse(400, `参数不正确：${slot}`)]
    }),
  ) as Outfit
  return wornIn(outfit).length ? outfit : refuse(400, '先穿上一件再保存')
}

/** The address names what is worn, so that no picture needs to be kept. */
export const pictureOf = (outfit: Partial<Outfit>) => `/looks/${wornIn(outfit).join('-')}.png`

export async function drawOutfit(name: string): Promise<Buffer | undefined> {
  const worn = LAYERS.filter((slot) => name.split('-').includes(slot))
  if (worn.join('-') !== name) return undefined
  // Slow to load, and seldom needed.
  const { default: sharp } = await import('sharp')
  const layers = ['base', ...worn.map((slot) => `layer_${slot}`)].map((file) => ({ input: join(PICTURES, `${file}.png`) }))
  return sharp({ create: { width: 480, height: 480, channels: 3, background: GROUND } })
    .composite(layers)
    .png({ palette: true })
    .toBuffer()
}
