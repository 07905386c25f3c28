/** Applications as their list and their own page show them. */
import { afterSalesApi, type AfterSaleProgress, type AfterSaleRecord, type AfterSaleStatus } from '@/api/modules/after-sales'
import type { Id } from '@/api/types'
import { confirmDialog, showToast } from '@/utils/dialog'
import { numberIn, rowsOf, textIn, type Foreign, textOf } from '@/utils/fields'
import { t, type KeyPart } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'

const KEYS: Record<number, AfterSaleStatus> = { 2: 'rejected', 3: 'success', 4: 'closed' }
/** Where an application stands, by its number or its name. */
const statusIn = (status: unknown): string =>
  Number.isFinite(Number(status ?? NaN)) ? (KEYS[Number(status)] ?? 'pending') : textOf(status)

export function toAfterSaleListItem(record: AfterSaleRecord) {
  const status = statusIn(record.status) || 'pending'
  return {
    id: record.id,
    refundNo: `AS${record.id ?? ''}`,
    orderId: record.order_id,
    orderType: record.order_type === 'merchant' && 'merchant',
    productTitle: record.product_title || record.service_type_text || record.reason_desc || '售后申请',
    productSpec: [record.product_title && record.service_type_text, record.reason_desc].filter(Boolean).join(' · '),
    image: record.product_image,
    amount: Number(record.apply_amount) || 0,
    cash: Number(record.cash_amount) || 0,
    status,
    canCancel: status === 'pending' && record.can_cancel !== false,
    canReapply: status === 'rejected' && record.can_reapply !== false,
    applyTime: record.created_at,
  }
}
export type AfterSaleListItem = ReturnType<typeof toAfterSaleListItem>

export function toAfterSaleDetail(progress: AfterSaleProgress) {
  const record: Foreign<AfterSaleProgress> = progress
  const status = statusIn(record.status)
  return {
    id: progress.id,
    refundNo: textIn(record, 'refund_no', 'refundNo'),
    /** Orders are found by their number too. */
    orderId: progress.order_id || textIn(record, 'order_no', 'orderNo'),
    orderNo: textIn(record, 'order_no', 'orderNo'),
    isMerchant: progress.order_type === 'merchant',
    productId: numberIn(record, 'product_id'),
    productTitle: textIn(record, 'product_title', 'productTitle'),
    productSpec: textIn(record, 'product_spec', 'productSpec'),
    productPrice: numberIn(record, 'product_price', 'productPrice'),
    productCash: numberIn(record, 'product_cash'),
    image: progress.product_image,
    amount: numberIn(record, 'amount'),
    cash: numberIn(record, 'cash_amount'),
    status,
    service: textIn(record, 'service_type_text'),
    applyTime: textIn(record, 'apply_time', 'applyTime', 'created_at'),
    reason: textIn(record, 'reason'),
    description: textIn(record, 'description', 'desc'),
    images: (Array.isArray(progress.images) ? progress.images : []).map(resolveImageUrl),
    arriveTime: textIn(record, 'arrive_time', 'arriveTime'),
    canReapply: status === 'rejected' && progress.can_reapply !== false,
    rejectReason: textIn(record, 'reject_reason', 'rejectReason'),
    timeline: rowsOf(record.timeline).map((step) => ({
      title: textIn(step, 'title', 'status_text'),
      time: textIn(step, 'time', 'created_at'),
      desc: textIn(step, 'desc', 'description'),
    })),
  }
}
export type AfterSaleDetail = ReturnType<typeof toAfterSaleDetail>

export interface StatusLook {
  /** Ends the keys of its label and its explanation. */
  word?: KeyPart<'refundDetailPage', 'desc'>
  icon: string
  tone: string
  duck?: string
  /** How many of the three steps are done. */
  done?: number
}
const LOOKS: Record<AfterSaleStatus, StatusLook> = {
  pending: { word: 'Pending', icon: 'spinner-cycle', tone: 'is-info', duck: 'renwuya', done: 1 },
  processing: { word: 'Processing', icon: 'wallet-filled', tone: 'is-egg', duck: 'duck_run', done: 2 },
  success: { word: 'Success', icon: 'checkmarkempty', tone: 'is-good', duck: 'duck_cheer', done: 3 },
  rejected: { word: 'Rejected', icon: 'closeempty', tone: 'is-bad', duck: 'duck_sad' },
  closed: { word: 'Closed', icon: 'circle', tone: 'is-over' },
}
export const lookOf = (status: string): StatusLook => new Map(Object.entries(LOOKS)).get(status) ?? { icon: 'list', tone: '' }

/** Answers whether the application is called off. */
export async function askToCancel(id: Id, title: string, note: string): Promise<boolean> {
  const isSure = await confirmDialog({ title, note, yes: t('refundDetailPage.cancelApply'), no: t('refundListPage.keep'), danger: true })
  if (!isSure) return false
  await afterSalesApi.cancelAfterSale(id)
  showToast(t('refundListPage.cancelledToast'), { done: true })
  return true
}
