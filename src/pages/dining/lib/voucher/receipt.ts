/** What came of a receipt, in the words and colours of the page. */
import type { ReceiptAnswer, ReceiptRecord } from '@/api/modules/receipts'
import { flagIn, numberIn, presentIn, textIn, type Foreign } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { sayMoment } from '@/utils/say-time'
import { siteRoot } from '@/utils/server-address'

const say = textsOf('diningVoucher')
const LOOKS = {
  granted: { key: 'diningVoucher.stGranted', tone: 'is-good', icon: 'checkmarkempty' },
  rejected: { key: 'diningVoucher.stRejected', tone: 'is-bad', icon: 'closeempty' },
  pending: { key: 'diningVoucher.stPending', tone: 'is-warn', icon: 'help' },
} as const
const lookOf = (status: number) => LOOKS[status === 1 || status === 4 ? 'granted' : status === 3 ? 'rejected' : 'pending']

/** Older ones were kept with paths that begin in a folder of the server. */
export function receiptImage(address: string): string {
  const path = address.trim().replace(/^(?:\.\.\/)+/, '/')
  if (!path) return ''
  if (/^https?:\/\//i.test(path)) return path.replace(/^http:/i, 'https:')
  return `${siteRoot}${path.startsWith('/') ? '' : '/'}${path}`
}

export function receiptRow(entry: Foreign<ReceiptRecord>) {
  const amount = numberIn(entry, 'amount')
  return {
    id: numberIn(entry, 'log_id'),
    image: receiptImage(textIn(entry, 'image_url')),
    store: textIn(entry, 'store'),
    orderNo: textIn(entry, 'order_no'),
    time: sayMoment(textIn(entry, 'consume_at', 'created_at')),
    amount: amount > 0 ? `¥${amount.toFixed(2)}` : '--',
    reason: textIn(entry, 'reject_reason'),
    ...lookOf(numberIn(entry, 'status')),
  }
}
export type ReceiptRow = ReturnType<typeof receiptRow>

export function receiptResult(answer: Partial<ReceiptAnswer>) {
  return {
    amount: answer.amount,
    /** How sure it was of what it read. */
    confidence: Number.isFinite(Number(answer.confidence)) ? `${Math.round(Number(answer.confidence) * 100)}%` : '--',
    order_no: answer.order_no || '',
    consume_at: answer.consume_at || '',
    store: answer.store || '',
    need_manual: flagIn(answer, 'need_manual'),
    granted: Number(answer.granted) || 0,
    /** An older server doesn't say; the first receipt then counts as the usual one. */
    isFirst: presentIn(answer, 'first_order') === undefined || flagIn(answer, 'first_order'),
    message: answer.message || '',
  }
}
export type ReceiptResult = ReturnType<typeof receiptResult>

export function rewardNote({ granted, isFirst }: Pick<ReceiptResult, 'granted' | 'isFirst'>): string {
  if (granted <= 0) return say('noteAuto')
  if (!isFirst) return say('notePlain')
  const base = Math.max(0, Math.round(granted / 2))
  return say('noteDouble', { base, bonus: granted - base })
}

const SENT_BEFORE = /重复|已提交过|已发放/
export const refusalText = (reason: string): string => (SENT_BEFORE.test(reason) ? say('dupTip') : reason || say('failTip'))
