/** On which days the sample members signed in. */
import type { OpeningBooking } from '../family'
import { dayAfter, dayText, HOUR, momentOf } from '../time'
import { SAMPLE_MEMBERS } from './members'

/** Member 1 signed in on the last four days, so that today continues a streak. */
export function signinRows(now: number) {
  const today = dayText(now)
  return SAMPLE_MEMBERS.flatMap(({ id, days, eggs }) => {
    const streak = [0, 4, 26, 41, 12, 8, 3, 17, 2, 6, 0, 63, 1][id]!
    const most = Math.min(days - 1, Math.floor(eggs / 17))
    return Array.from({ length: most }, (_, i) => i + 1)
      .filter((ago) => ago <= streak || (ago > streak + 1 && (ago * 7 + id) % 10 < 6))
      .map((ago) => {
        const day = dayAfter(today, -ago)
        return { member_id: id, day, type: 'normal', points: 10, created_at: momentOf(day) + 8 * HOUR + id * 420_000 }
      })
  })
}

export const signinBookings = (now: number): OpeningBooking[] =>
  signinRows(now).map(({ member_id, day, points, created_at }) => ({
    member_id,
    amount: points,
    kind: 'signin',
    title: '每日签到',
    source: `signin:${member_id}:${day}`,
    created_at,
  }))
