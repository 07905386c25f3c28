/** Orders that bring something to a distributor, whatever names the server used. */
import type { DistributionOrderRecord, TeamOrderStatus } from '@/api/modules/distribution'
import { standOf } from '@/components/order/stand'
import { filledIn, numberIn, presentIn, textIn, type Foreign } from '@/utils/fields'
import { t, type TextKeys } from '@/utils/i18n'

/** In the order of the tabs. */
export const ORDER_TABS: { id: TeamOrderStatus; words: TextKeys['distributionOrdersPage'] }[] = [
  { id: 'pending_pay', words: 'statusPendingPay' },
  { id: 'pending_ship', words: 'statusPendingShip' },
  { id: 'pending_receive', words: 'statusPendingReceive' },
  { id: 'completed', words: 'statusCompleted' },
  { id: 'cancelled', words: 'statusCancelled' },
]

/**
 * A status with a tab is named by the words of that tab, so a row and its tab agree. Others get
 * the general words of `standOf`.
 */
export function statusWords(status: string): string {
  const tab = ORDER_TABS.find(({ id }) => id === status)
  return tab ? t(`distributionOrdersPage.${tab.words}`) : standOf({ status }).words
}

/**
 * Brings a record to one set of names, falling back on the later names where the first is missing.
 * `key` takes the order number when there is no id: a record with only `order_sn` "S1" has "S1" as
 * both `key` and `order_no`.
 */
export function teamOrder(record: Foreign<DistributionOrderRecord>) {
  // A record without a status is treated as unpaid, which decides its tone too.
  const status = textIn(record, 'status') || 'pending_pay'
  return {
    status,
    tone: standOf({ status }).tone,
    key: textIn(record, 'id', 'order_no', 'order_sn'),
    order_no: textIn(record, 'order_no', 'order_sn'),
    product_name: textIn(record, 'product_name', 'goods_name'),
    product_points: numberIn(record, 'product_points'),
    product_price: filledIn(record, 'product_price', 'price'),
    product_image: textIn(record, 'product_image', 'cover'),
    // 0 where nobody says how many.
    quantity: numberIn(record, 'quantity', 'goods_num'),
    commission: presentIn(record, 'commission', 'commission_amount'),
    buyer_name: textIn(record, 'buyer_name', 'user_name'),
    created_at: textIn(record, 'created_at', 'create_time'),
  }
}
/**
 * Derived from the function, so a field added there is part of the type at once.
 */
export type TeamOrder = ReturnType<typeof teamOrder>
