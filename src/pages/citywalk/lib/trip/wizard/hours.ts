/** When a day out begins and ends. */
import { A_DAY_MIN, startOf, USUAL_MIN, type TripWish } from './wish'

/** From a day on the length is that of the whole trip, and says nothing of its days. */
export const minutesADay = ({ durationMin }: Pick<TripWish, 'durationMin'>): number => (durationMin < A_DAY_MIN ? durationMin : USUAL_MIN)

/** Nobody walks past midnight. */
export function hoursOf(wish: Pick<TripWish, 'startDate' | 'startTime' | 'durationMin'>): { from: string; until: string } {
  const from = startOf(wish)
  const [hour = 0, minute = 0] = from.split(':').map(Number)
  const end = Math.min(A_DAY_MIN, hour * 60 + minute + minutesADay(wish))
  return { from, until: [Math.floor(end / 60), end % 60].map((part) => String(part).padStart(2, '0')).join(':') }
}
