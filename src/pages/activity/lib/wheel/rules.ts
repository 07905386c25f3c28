/** Where the wheel stops, and how each kind of prize looks. */
import type { TextKeys } from '@/utils/i18n'
import type { LuckyWheelDrawResult, LuckyWheelPrize } from '@/api/modules/lucky-wheel'
import { hasOwn } from '@/utils/fields'
import type { MascotIcon } from '@/game-kit/icons'

interface PrizeStyle {
  glyph: string
  color: string
  picture: MascotIcon
  /** The colour behind it, see pk-still. */
  ground: string
  /** A key of the pages that say its kind. */
  label: TextKeys['luckyWheelPrizesPage'] & TextKeys['luckyWheelRecordsPage']
}

export const PRIZE_TYPE_STYLES: Record<string, PrizeStyle> = {
  integral: { glyph: 'star-filled', color: '#F59E0B', picture: 'gold_egg', ground: 'sand', label: 'typeIntegral' },
  coupon: { glyph: 'wallet-filled', color: '#2563EB', picture: 'ticket', ground: 'clay', label: 'typeCoupon' },
  physical: { glyph: 'cart-filled', color: '#EA580C', picture: 'gift', ground: 'plum', label: 'typePhysical' },
  free_try: { glyph: 'refresh', color: '#2563EB', picture: 'refresh', ground: 'sky', label: 'typeFreeTry' },
  thanks: { glyph: 'help-filled', color: '#9CA3AF', picture: 'clover', ground: 'moss', label: 'typeThanks' },
}
const OTHER: PrizeStyle = { glyph: 'gift-filled', color: '#EA580C', picture: 'gift', ground: 'plum', label: 'typeOther' }

export const prizeStyle = (type?: string): PrizeStyle => (type && hasOwn(PRIZE_TYPE_STYLES, type) ? PRIZE_TYPE_STYLES[type]! : OTHER)

export const WHEEL_SLICE_PALETTE = ['#F5A623', '#FFD166', '#F7B267', '#FFE29A', '#E8961A', '#FFC24D', '#FFF0C7', '#D98A12']
/** A wheel of eight has a picture of its own. */
const COVER = ['#FFD978', '#FFF4DC', '#FFB59B', '#FFF4DC', '#A9DFCB', '#FFF4DC', '#B2D6F6', '#FFF4DC']

/** The colours of all slices, clockwise from the top. */
export function wheelGround(count: number): string {
  const colours = count === COVER.length ? COVER : WHEEL_SLICE_PALETTE
  const slice = 360 / Math.max(1, count)
  const parts = Array.from({ length: count }, (_, i) => `${colours[i % 8]} ${i * slice}deg ${(i + 1) * slice}deg`)
  return parts.length ? `conic-gradient(${parts.join(',')})` : ''
}

/** A slice that wins nothing. */
export const isThanks = ({ type, name }: Partial<Pick<LuckyWheelPrize, 'type' | 'name'>>): boolean =>
  type === 'thanks' || !!name?.startsWith('谢谢')

/** The slice that was drawn; where the answer does not say it, one that says nothing wrong. */
export function drawnSlice(
  { prize_index, prize_id, id }: Partial<LuckyWheelDrawResult>,
  prizes: LuckyWheelPrize[],
  random = Math.random,
): number {
  const count = prizes.length
  if (prize_index !== undefined && prize_index !== null) return Number(prize_index) % Math.max(count, 1)
  if (!count) return 0
  const prizeId = Number(prize_id ?? id)
  if (prizeId > 0) {
    const place = prizes.findIndex((prize) => Number(prize.id) === prizeId)
    return place < 0 ? Math.floor(random() * count) : place
  }
  const thanks = prizes.findIndex(isThanks)
  return thanks < 0 ? count - 1 : thanks
}

/** Five full turns, and as far as it takes to bring the slice's middle under the pointer. */
export function turnedTo(angle: number, slice: number, count: number): number {
  if (!count) return angle
  const size = 360 / count
  const rest = (((360 - slice * size - size / 2 - angle) % 360) + 360) % 360
  return angle + 1800 + rest
}
