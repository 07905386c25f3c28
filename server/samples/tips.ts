/**
 * Gold eggs that the sample members have given each other. Everybody gave as many as they got, in another week, so that nobody's
 * balance hangs on it.
 */
import { agoInWeek, DAY, MINUTE } from '../time'

const TIPS: [from: number, to: number, amount: number, ago: number][] = [
  [2, 4, 220, 23 * DAY],
  [11, 7, 100, 19 * DAY],
  [2, 6, 30, 16 * DAY],
  [11, 8, 20, 15 * DAY],
  [3, 10, 20, 12 * DAY],
  [4, 2, 200, 504 * MINUTE],
  [3, 11, 50, 474 * MINUTE],
  [7, 11, 100, 402 * MINUTE],
  [5, 3, 50, 312 * MINUTE],
  [6, 2, 50, 288 * MINUTE],
  [11, 5, 50, 210 * MINUTE],
  [8, 3, 20, 186 * MINUTE],
  [4, 11, 20, 132 * MINUTE],
  [10, 2, 20, 96 * MINUTE],
  [2, 6, 20, 42 * MINUTE],
]

/** Each day somebody else gets the most, and the newest belong to this week. */
export function tipRows(now: number, begun = now) {
  const passed = Math.floor((now - begun) / DAY)
  return TIPS.map(([member_id, to_id, , ago], at) => ({
    id: at + 1,
    member_id,
    to_id,
    amount: TIPS[(at + passed) % TIPS.length]![2],
    created_at: ago < DAY ? agoInWeek(now, ago) : now - ago,
  }))
}
