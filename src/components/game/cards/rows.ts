/** How cards lie side by side, overlapping where there are many. All lengths in one unit, whatever that is. */
import { clamp } from '@/utils/clamp'

/** The right margin of each card in a row: a gap, or below 0 where they overlap. */
export function getCardRowOverlap(count: number, { cardWidth = 100, avail = 742, gap = 8, min = 22 } = {}): number {
  const cards = Math.max(1, Math.floor(count))
  const widest = cardWidth + gap
  const step = cards === 1 ? widest : Math.max(min, Math.min(widest, Math.floor((avail - cardWidth) / (cards - 1))))
  return step - cardWidth
}

export interface CardRowOptions {
  count?: number
  containerWidth?: number
  minCardWidth?: number
  maxCardWidth?: number
  gap?: number
  /** The narrowest strip of a card that is still worth drawing. */
  minVisible?: number
  /** What the count of those that are not drawn takes. */
  overflowWidth?: number
  allowOverlap?: boolean
  allowFold?: boolean
  overlapGap?: number
}

export interface CardRow {
  count: number
  cardWidth: number
  /** Below 0 when cards overlap. */
  gap: number
  /** From the left edge of a card to that of the next. */
  step: number
  totalWidth: number
  overlapped: boolean
  folded: boolean
  mode: 'empty' | 'fit' | 'stack' | 'fold'
  visibleCount: number
  hiddenCount: number
}

const isGiven = (value?: number): value is number => Number.isFinite(value)

/** Cards that grow and shrink with their row. Where even the smallest do not fit they overlap, and at last some are only counted. */
export function layoutCardRow({
  gap = 8,
  overflowWidth = 0,
  allowOverlap = true,
  allowFold = true,
  overlapGap,
  ...options
}: CardRowOptions = {}): CardRow {
  const count = Math.max(0, Math.floor(options.count ?? 0))
  const room = options.containerWidth ?? 0
  const least = Math.max(1, options.minCardWidth ?? 34)
  const most = Math.max(least, options.maxCardWidth ?? 64)
  const minVisible = Math.max(1, options.minVisible ?? 14)

  const rowOf = (mode: CardRow['mode'], cardWidth: number, step: number, visibleCount = count): CardRow => {
    const between = step - cardWidth
    return {
      count,
      cardWidth,
      gap: count > 1 ? between : 0,
      step,
      totalWidth: visibleCount > 1 ? cardWidth + (visibleCount - 1) * step : cardWidth,
      overlapped: count > 1 && between < 0,
      folded: mode === 'fold',
      mode,
      visibleCount,
      hiddenCount: count - visibleCount,
    }
  }
  if (!count) return rowOf('empty', 0, 0)
  if (count === 1) return rowOf('fit', most, most)
  if (!room) return rowOf('fit', most, most + gap)

  const fits = (width: number) => width <= room + 0.000001
  const even = clamp((room - gap * (count - 1)) / count, least, most)
  if (fits(even * count + gap * (count - 1))) return rowOf('fit', even, even + gap)

  const full = least + gap
  const overlapping = isGiven(overlapGap) ? least + overlapGap : (room - least) / (count - 1)
  const step = allowOverlap || isGiven(overlapGap) ? Math.min(overlapping, full) : full
  const isTooMuch = (!isGiven(overlapGap) && step < minVisible) || !fits(least + (count - 1) * step)
  if (!allowFold || !isTooMuch) return rowOf('stack', least, step)

  const space = Math.max(1, room - overflowWidth)
  const visible = clamp(Math.floor(allowOverlap ? (space - least) / minVisible + 1 : (space + gap) / full), 1, count)
  const mode = visible < count ? 'fold' : 'stack'
  if (visible === 1) return rowOf(mode, Math.min(least, space), allowOverlap ? least : full, 1)
  return rowOf(mode, least, allowOverlap ? (space - least) / (visible - 1) : full, visible)
}

/** A hand of cards, in rpx. */
export const HAND = {
  width: 100,
  height: 140,
  room: 716,
  /** So much shows of a card that lies below another row. */
  strip: 84,
  /** So much higher stands a chosen one. */
  lift: 24,
  /** More than these lie in two rows, so that a finger finds each. */
  oneRow: 15,
}

/** From the left edge of the hand, and from where its last row lies. */
export interface CardPlace {
  x: number
  y: number
}

/** Up to 15 cards lie in one row, more in two even ones, each in the middle. */
export function handPlaces(count: number): CardPlace[] {
  const upper = count > HAND.oneRow ? Math.ceil(count / 2) : 0
  const rowOf = (cards: number, y: number): CardPlace[] => {
    const step = HAND.width + getCardRowOverlap(cards, { cardWidth: HAND.width, avail: HAND.room })
    const startX = (HAND.room - HAND.width - step * (cards - 1)) / 2
    return Array.from({ length: cards }, (_, i) => ({ x: startX + i * step, y }))
  }
  return [...(upper ? rowOf(upper, -HAND.strip) : []), ...rowOf(count - upper, 0)]
}

/**
 * The card at a point of the hand, both in rpx, or -1. Later cards lie on earlier ones. A finger that slides keeps to the row
 * of the card on which it began.
 */
export function cardAt(places: CardPlace[], { x, y }: CardPlace, isChosen: (index: number) => boolean, began?: number): number {
  const row = began === undefined ? undefined : places[began]?.y
  const isUnder = (place: CardPlace, index: number) => {
    if (x < place.x || x >= place.x + HAND.width) return false
    if (row !== undefined) return place.y === row
    const top = place.y - (isChosen(index) ? HAND.lift : 0)
    return y >= top && y < top + HAND.height
  }
  return places.map(isUnder).lastIndexOf(true)
}
