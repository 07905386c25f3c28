/** An order as the pages show it where something is wrong with it. */
import type { Order } from '@/subjects/orders/order'
import { numberOf } from '@/utils/fields'

export function toReturnOrder(order: Order) {
  const [item] = order.items
  const { name = '', quantity = 1 } = item ?? {}
  return {
    id: order.id,
    orderNo: order.order_no,
    time: order.created_at,
    // The price beside it is that of all pieces.
    title: quantity > 1 ? `${name} ×${quantity}` : name,
    spec: item?.spec ?? '',
    image: item?.image || order.product_image,
    /** An application is for the whole order, its parcel included. */
    points: numberOf(order.total_points, item?.points || order.integral_amount),
    cash: numberOf(order.total_cash, order.cash_amount),
    afterSaleId: numberOf(order.after_sale_id),
    canReturn: order.can_return !== false,
    mustComeBack: !!order.must_come_back,
  }
}
export type ReturnOrder = ReturnType<typeof toReturnOrder>
