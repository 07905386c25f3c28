/** What can be done about an order. */
import { ORDER } from '@/api/codes/order'
import type { OrderRecord } from '@/api/modules/order'
import { waitingWord } from '@/components/order/stand'
import { t, type TextKeys } from '@/utils/i18n'
import { yuanText } from '@/utils/money'

export type OrderAction = 'cancel' | 'pay' | 'logistics' | 'confirm' | 'review' | 'see_review' | 'after_sales' | 'see_after_sale'
type Offer = [action: OrderAction, labelKey: TextKeys['orderListPage']]

/** By the server's numbers; a status that is a word says nothing of what can be done. */
const ACTIONS: Record<number, Offer[]> = {
  [ORDER.unpaid]: [
    ['cancel', 'cancelOrder'],
    ['pay', 'payNow'],
  ],
  [ORDER.shipped]: [
    ['confirm', 'confirmReceipt'],
    ['logistics', 'viewLogistics'],
  ],
  [ORDER.completed]: [
    ['review', 'reviewProduct'],
    ['see_review', 'viewReview'],
    ['after_sales', 'applyAfterSale'],
    ['see_after_sale', 'viewAfterSale'],
  ],
  [ORDER.refunding]: [['see_after_sale', 'viewAfterSale']],
  [ORDER.refunded]: [['see_after_sale', 'viewAfterSale']],
}

const WAITING = { toFetch: 'goFetch', toUse: 'goUse', online: 'viewOrderDetail', paid: 'viewOrderDetail' } as const

/** What the shop would take now. Where it has a review or an application already, the way leads there, not to a second form. */
export function actionsOf(order: Omit<OrderRecord, 'id'>): Offer[] {
  const { status, type, can_review, review_id, can_return, after_sale_id } = order
  const offered: Partial<Record<OrderAction, boolean>> = {
    // At a table the guest pays at the counter.
    pay: type !== 'food',
    review: can_review !== false,
    see_review: !!review_id,
    after_sales: can_return !== false,
    see_after_sale: !!after_sale_id && !can_return,
  }
  // What waits for its owner opens with the code that it takes. A meal comes to the table without one.
  if (parseInt(String(status)) === ORDER.paid) return [['logistics', WAITING[type === 'food' ? 'paid' : waitingWord(order)]]]
  return (ACTIONS[parseInt(String(status))] ?? []).filter(([action]) => offered[action] ?? true)
}

/** What comes back, before anybody says yes. Of things sent together the one left alone pays for its parcel. */
export function cancelWords(order: Pick<OrderRecord, 'is_gift' | 'cancel_fee'>): string {
  if (order.is_gift) return t('orderListPage.cancelGiftMessage')
  if (order.cancel_fee === undefined) return t('orderListPage.cancelIsFinal')
  const fee = Number(order.cancel_fee) || 0
  return fee ? t('orderListPage.cancelKeepsFee', { fee: yuanText(fee) }) : t('orderListPage.cancelOrderMessage')
}
