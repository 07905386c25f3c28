/** What member 1 took out as money, and what came back because it was refused. */
import type { OpeningBooking } from '../family'
import { DAY, HOUR } from '../time'
import { WITHDRAWAL } from '@/api/codes/wallet'

export const SAMPLE_WITHDRAWALS = [
  { id: 1, member_id: 1, amount: 1000, status: WITHDRAWAL.paid, daysAgo: 41, reason: '' },
  { id: 2, member_id: 1, amount: 600, status: WITHDRAWAL.refused, daysAgo: 12, reason: '微信实名和本人不一致，核对后可以再提' },
]

export const withdrawalBookings = (now: number): OpeningBooking[] =>
  SAMPLE_WITHDRAWALS.flatMap(({ id, member_id, amount, status, daysAgo }) => {
    const [source, created_at] = [`withdraw:${id}`, now - daysAgo * DAY]
    const taken = { member_id, amount: -amount, kind: 'withdraw', title: '金蛋提现', source, created_at }
    const returned = { ...taken, amount, kind: 'refund', title: '提现没有通过', source: `${source}:refund`, created_at: created_at + HOUR }
    return status === WITHDRAWAL.refused ? [taken, returned] : [taken]
  })
