/** On which days the sample members signed in. */
import type { OpeningBooking } from '../family'
import { DAY, dayAfter, dayText, HOUR, MINUTE, momentOf, startOfDay } from '../time'
import { SAMPLE_MEMBERS } from './members'

/**
 * By member: how many days in a row at first, and after how many they forget one. Nobody gets further than to the reward that their
 * first streak had brought, for what sample members earn later nobody books: whoever logs in as one of them finds nothing to collect.
 */
const HABITS: Record<number, [streak: number, longest: number]> = {
  1: [4, 6],
  2: [26, 29],
  3: [41, 88],
  4: [12, 13],
  5: [8, 11],
  6: [3, 5],
  7: [17, 23],
  8: [2, 2],
  9: [6, 6],
  10: [0, 1],
  11: [63, 131],
  12: [1, 2],
}

/** They sign in as a day begins: boards of a month have somebody on its first day, too. */
const AT_MIDNIGHT = [3, 4, 7, 11]

/** Member 1 signed in on the last four days, so that today continues a streak. Later the same number of days lies further on. */
export function signinRows(now: number, begun = now) {
  const today = dayText(now)
  const passed = Math.round((startOfDay(now) - startOfDay(begun)) / DAY)
  return SAMPLE_MEMBERS.flatMap(({ id, days, eggs }) => {
    const [streak, longest] = HABITS[id]!
    const most = Math.min(days - 1, Math.floor(eggs / 17))
    const hadSigned = (ago: number) => ago <= streak || (ago > streak + 1 && (ago * 7 + id) % 10 < 6)
    const hasSigned = (ago: number) => (ago > passed ? hadSigned(ago - passed) : (streak + passed - ago + 1) % (longest + 1) > 0)
    const count = Array.from({ length: most }, (_, i) => i + 1).filter(hadSigned).length
    const last = AT_MIDNIGHT.includes(id) ? 0 : 1
    const signed = Array.from({ length: most + passed }, (_, i) => i + last).filter(hasSigned)
    const latest = signed.slice(0, count)
    // A new day takes the row of the oldest. Else each midnight would move them all.
    const added = signed.filter((ago) => ago < passed + last).length % count
    return [...latest.slice(added), ...latest.slice(0, added)].map((ago) => {
      const day = dayAfter(today, -ago)
      const created_at = ago ? momentOf(day) + 8 * HOUR + id * 420_000 : Math.min(now, momentOf(day) + id * MINUTE)
      return { member_id: id, day, type: 'normal', points: 10, created_at }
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
