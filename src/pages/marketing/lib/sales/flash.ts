/** A flash sale as its pages show it. */
import { ORDER } from '@/api/codes/order'
import type { SaleStatus, SeckillActivity } from '@/api/modules/seckill'
import { countIn, numberIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { parseServerTime, twoDigits } from '@/utils/server-time'

const say = textsOf('marketingSeckillIndexPage')
const HOUR = 3600_000
const DAY = 24 * HOUR

/** "26:04:09": hours beyond a day go on counting. */
export function clockOf(msLeft: number): string {
  const seconds = Math.floor(Math.max(0, msLeft) / 1000)
  return [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, seconds % 60].map(twoDigits).join(':')
}

/** Where `now` lies between two times; one that is no time says nothing. */
export function statusAt(start: unknown, end: unknown, now: number): Exclude<SaleStatus, 'disabled'> {
  if ((parseServerTime(start) ?? 0) > now) return 'pending'
  return (parseServerTime(end) ?? Infinity) < now ? 'ended' : 'ongoing'
}

/** Only the server takes a sale off; all else is decided as it arrives. */
export const withStatus = (sale: SeckillActivity, now: number): SeckillActivity => ({
  ...sale,
  activity_status: sale.activity_status === 'disabled' ? 'disabled' : statusAt(sale.start_time, sale.end_time, now),
})

export function figuresOf(sale: SeckillActivity) {
  const sold = numberIn(sale, 'sold_count', 'sold_quantity')
  const total = countIn(sale, 'total_quantity', 'total_count')
  const piecesLeft = Math.max(0, total - sold)
  return {
    sold,
    total,
    piecesLeft,
    share: Math.min(100, Math.round((sold / (total || 1)) * 100)),
    /** Of what nobody counts there may always be one more. */
    isGone: total > 0 && !piecesLeft,
  }
}

export type SaleStep = 'rush' | 'resume' | 'seeOrder' | 'notStarted' | 'isOver' | 'gone' | 'later'

/**
 * What the member can do with a sale: its button in the list and the one on its page. Where nobody says that it is over, they may try.
 * So may whoever waited on its page for the beginning: what the server said before no longer counts.
 */
export function stepIn(
  sale: Pick<SeckillActivity, 'activity_status' | 'my_order' | 'block_reason'>,
  isGone: boolean,
  isTimeUp = false,
): SaleStep {
  const { activity_status, my_order, block_reason } = sale
  if (my_order) return my_order.status === ORDER.unpaid ? 'resume' : 'seeOrder'
  if (activity_status === 'pending') return isTimeUp ? 'rush' : 'notStarted'
  if (activity_status && activity_status !== 'ongoing') return 'isOver'
  if (isGone) return 'gone'
  return block_reason ? 'later' : 'rush'
}
export const isStepOpen = (step: SaleStep) => ['rush', 'resume', 'seeOrder'].includes(step)

/** How long it lasts, or when it begins. */
export function timeWords({ activity_status, start_time, end_time }: SeckillActivity, now: number): string {
  const until = (time: unknown) => (parseServerTime(time) ?? Number.NaN) - now
  if (activity_status === 'ongoing') {
    const msLeft = until(end_time)
    if (Number.isNaN(msLeft)) return ''
    if (msLeft <= 0) return say('ended')
    return msLeft >= DAY + HOUR ? say('remainDays', { n: Math.floor(msLeft / DAY) }) : say('remainClock', { time: clockOf(msLeft) })
  }
  if (activity_status !== 'pending') return say('ended')
  const msLeft = until(start_time)
  if (Number.isNaN(msLeft)) return ''
  if (msLeft <= 0) return say('started')
  const days = Math.floor(msLeft / DAY)
  return days > 0 ? say('startInDays', { n: days }) : say('startInHours', { n: Math.floor(msLeft / HOUR) })
}

export const flashTitle = ({ title, product_name }: SeckillActivity) => title || product_name || ''
