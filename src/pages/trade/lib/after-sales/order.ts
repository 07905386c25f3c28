/** An order as the pages show it where something is wrong with it. */
import type { OrderRecord } from '@/api/modules/order'
import { numberIn, presentIn, rowsOf, textIn, type Foreign, numberOf } from '@/utils/fields'

export function toReturnOrder(order: OrderRecord) {
  const record: Foreign<OrderRecord> = order
  const [item] = rowsOf(record.items)
  return {
    id: order.id,
    orderNo: textIn(record, 'order_no'),
    time: textIn(record, 'created_at'),
    title: textIn(item, 'title', 'product_name', 'name') || textIn(record, 'product_name'),
    spec: textIn(item, 'spec', 'specifications'),
    image: textIn(item, 'image') || textIn(record, 'product_image'),
    /** An application is for the whole order, its parcel included. */
    points: numberOf(record.total_points, item?.price, item?.integral),
    cash: numberIn(record, 'total_cash', 'cash_amount'),
    afterSaleId: numberIn(record, 'after_sale_id'),
    canReturn: presentIn(record, 'can_return') !== false,
    mustComeBack: !!order.must_come_back,
  }
}
export type ReturnOrder = ReturnType<typeof toReturnOrder>
