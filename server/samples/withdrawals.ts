/** What member 1 took out as money, and what came back because it was refused. */
import { WITHDRAWAL } from '../../src/api/codes/wallet'

export const SAMPLE_WITHDRAWALS = [
  { id: 1, member_id: 1, amount: 1000, status: WITHDRAWAL.paid, daysAgo: 41, reason: '' },
  { id: 2, member_id: 1, amount: 600, status: WITHDRAWAL.refused, daysAgo: 12, reason: '微信实名和本人不一致，核对后可以再提' },
]
