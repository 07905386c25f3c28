/** Withdrawals as the list shows them. */
import { WITHDRAWAL } from '@/api/codes/wallet'
import type { WithdrawalRow } from '@/api/modules/wallet'
import type { Id } from '@/api/types'
import { numberIn, textIn, type Foreign } from '@/utils/fields'
import { t, type TextKeys } from '@/utils/i18n'

export interface WithdrawRecord {
  id: Id
  withdraw_no: string
  integral: number
  status: number
  status_text: string
  account_type: string
  account_info: string
  audit_remark: string
  created_at: string
}

export const toWithdrawRecord = (row: Foreign<WithdrawalRow>): WithdrawRecord => ({
  id: row.id as Id,
  withdraw_no: textIn(row, 'withdraw_no', 'order_no'),
  integral: numberIn(row, 'integral', 'amount'),
  status: numberIn(row, 'status'),
  status_text: textIn(row, 'status_text'),
  account_type: textIn(row, 'account_type') || 'wechat',
  account_info: textIn(row, 'account_info'),
  audit_remark: textIn(row, 'audit_remark', 'reject_reason'),
  created_at: textIn(row, 'created_at'),
})

/** Named by the words of their state; approved ones are still on their way. */
export const WITHDRAWAL_TABS: { id: TextKeys['withdrawRecordsPage']; status?: number; look?: string }[] = [
  { id: 'all' },
  { id: 'pending', status: WITHDRAWAL.waiting, look: 'is-warn' },
  { id: 'approved', status: WITHDRAWAL.approved, look: 'is-warn' },
  { id: 'rejected', status: WITHDRAWAL.refused, look: 'is-bad' },
  { id: 'paid', status: WITHDRAWAL.paid, look: 'is-good' },
]

const stateOf = ({ status }: WithdrawRecord) => WITHDRAWAL_TABS.find((tab) => tab.status === status)
export const lookOf = (record: WithdrawRecord): string => stateOf(record)?.look ?? ''
export const stateText = (record: WithdrawRecord): string =>
  record.status_text || t(`withdrawRecordsPage.${stateOf(record)?.id ?? 'stUnknown'}`)

const ACCOUNTS: Record<string, TextKeys['withdrawRecordsPage']> = { wechat: 'typeWechat', alipay: 'typeAlipay', bank: 'typeBank' }
export const accountText = ({ account_info, account_type }: WithdrawRecord): string =>
  account_info || t(`withdrawRecordsPage.${ACCOUNTS[account_type] ?? 'stUnknown'}`)
