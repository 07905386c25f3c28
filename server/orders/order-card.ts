/** An order that people show each other in a conversation. */
import { ORDER } from '@/api/codes/order'
import { defineFamily } from '../family'
import { MOST_CARDS } from '../messages/card-kind'
import { productCard } from '../products/product-card'
import { orderRecord } from './order-record'
import type { Order } from './order'
import { LISTED } from './whole-orders'

const priceOf = (card: ReturnType<typeof productCard.read>) => card && { integral: card.integral, cash_price: card.cash_price }

export default defineFamily({
  cards: {
    exchange: {
      name: '兑换订单',
      number: 'order_id',
      betweenMembers: true,
      read(db, { id }, showing) {
        const { senderId, viewerId, brandId } = showing
        const order = db.one<Order>('SELECT * FROM purchase WHERE id = :id AND member_id = :senderId', { id, senderId })
        if (!order) return undefined
        const { product_id, product_name, product_image, total_points, total_cash, order_no, status_text } = orderRecord(
          db,
          order,
          showing.now,
        )
        return {
          order_id: id,
          product_name,
          product_image,
          points: total_points,
          cash_price: String(total_cash),
          // A friend sees what it would cost them, the shop which order it is.
          ...(!brandId && viewerId !== senderId && priceOf(productCard.read(db, { id: product_id }, showing))),
          ...(brandId && { order_no, status: status_text, desc: order_no }),
          url: viewerId === senderId ? `/pages/trade/order/detail?id=${id}` : `/pages/exchange/detail?id=${product_id}`,
        }
      },
      // Friends have no use for what was called off; a shop may be asked about it.
      own: (db, { senderId, brandId }) =>
        db.all(
          `SELECT id FROM purchase WHERE ${LISTED} AND IIF(:brandId, brand_id = :brandId, status <> ${ORDER.cancelled}) ORDER BY id DESC LIMIT ${MOST_CARDS}`,
          { memberId: senderId, brandId },
        ),
    },
  },
})
