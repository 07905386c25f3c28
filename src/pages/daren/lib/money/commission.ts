/** Which commission records a creator sees. */
import type { CommissionRecord, CreatorCommission } from '@/api/modules/daren'

export type CommissionFilter = '' | 'income' | 'withdraw'

export const speaksOfWithdrawing = (...words: unknown[]) => /提现|withdraw/i.test(words.map((word) => word ?? '').join(' '))

/** While withdrawals are closed nothing speaks of them, not even income that mentions one. */
export const visibleRecords = (records: CommissionRecord[], filter: CommissionFilter, isOpen: boolean): CommissionRecord[] =>
  records.filter(
    ({ type, desc, status_text, title, type_desc }) =>
      (!filter || type === filter) && (isOpen || !speaksOfWithdrawing(desc, status_text, title, type_desc, type)),
  )

export const isWithdrawOpen = ({ summary }: Partial<CreatorCommission> = {}): boolean => summary?.withdraw_enabled === true
