/** Withdrawals of a distributor, whatever names the server used. */
import type { DistributionWithdrawRecord } from '@/api/modules/distribution'
import { WITHDRAWAL } from '@/api/codes/wallet'
import { numberIn, textIn, type Foreign } from '@/utils/fields'

/** `say` speaks for the page: it names the ways of payment. */
export function toWithdrawal(record: Foreign<DistributionWithdrawRecord>, say: (key: 'methodWechat' | 'methodAlipay') => string) {
  // `amount` is passed on untouched, so a missing one stays distinct from 0. Without
  // `method_text`, a method other than `wechat`, or none at all, is named as Alipay.
  return {
    id: textIn(record, 'id'),
    amount: record.amount,
    status: numberIn(record, 'status'),
    createdAt: textIn(record, 'created_at', 'time'),
    method: textIn(record, 'method_text') || say(record.method === 'wechat' ? 'methodWechat' : 'methodAlipay'),
    no: textIn(record, 'order_no', 'withdraw_no'),
    arrivedAt: textIn(record, 'arrive_time', 'paid_at'),
    reason: textIn(record, 'reason', 'reject_reason'),
  }
}
export type Withdrawal = ReturnType<typeof toWithdrawal>

/**
 * Waiting and approved are one stage, as the money hasn't been paid in either. The order of the
 * keys is the order of `STAGE_NAMES`.
 */
const STAGES = {
  pending: { states: [WITHDRAWAL.waiting, WITHDRAWAL.approved], tone: 'is-warn' },
  success: { states: [WITHDRAWAL.paid], tone: 'is-good' },
  rejected: { states: [WITHDRAWAL.refused], tone: 'is-bad' },
} as const
export type Stage = keyof typeof STAGES
export const STAGE_NAMES = Object.keys(STAGES) as Stage[]

/**
 * The cast is for the types alone: `as const` would let `includes` take only the listed codes.
 */
export const isAt = (stage: Stage, { status }: Withdrawal) => (STAGES[stage].states as readonly number[]).includes(status)
/**
 * A status in none of the lists counts as pending here, though `isAt` is false for it at each
 * stage.
 */
export const stageOf = (withdrawal: Withdrawal): Stage => STAGE_NAMES.find((stage) => isAt(stage, withdrawal)) ?? 'pending'
export const toneOf = (withdrawal: Withdrawal): string => STAGES[stageOf(withdrawal)].tone
