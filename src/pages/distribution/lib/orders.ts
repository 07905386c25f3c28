/** Orders that bring something to a distributor, whatever names the server used. */
import type { TeamOrderRecord, TeamOrderStatus } from '@/api/modules/distribution'
import type { OrderTone } from '@/components/order/tones'
import { filledIn, numberIn, textIn, type Foreign } from '@/utils/fields'

/** In the order of the tabs. */
export const ORDER_TABS: { id: TeamOrderStatus; words: string; tone: OrderTone }[] = [
  { id: 'pending_pay', words: 'statusPendingPay', tone: 'pending' },
  { id: 'pending_ship', words: 'statusPendingShip', tone: 'paid' },
  { id: 'pending_receive', words: 'statusPendingReceive', tone: 'shipping' },
  { id: 'completed', words: 'statusCompleted', tone: 'completed' },
  { id: 'cancelled', words: 'statusCancelled', tone: 'cancelled' },
]

export function teamOrder(record: Foreign<TeamOrderRecord>) {
  const status = textIn(record, 'status') || 'pending_pay'
  const { words, tone } = ORDER_TABS.find(({ id }) => id === status) ?? ORDER_TABS[0]!
  return {
    status,
    words,
    tone,
    order_no: textIn(record, 'order_no', 'order_sn'),
    product_name: textIn(record, 'product_name', 'goods_name'),
    product_price: filledIn(record, 'product_price', 'price') ?? '0.00',
    product_image: textIn(record, 'product_image', 'cover'),
    quantity: numberIn(record, 'quantity', 'goods_num') || 1,
    commission: filledIn(record, 'commission', 'commission_amount') ?? '0.00',
    buyer_name: textIn(record, 'buyer_name', 'user_name'),
    created_at: textIn(record, 'created_at', 'create_time'),
  }
}
export type TeamOrder = ReturnType<typeof teamOrder>
