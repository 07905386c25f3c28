/** Flash sales: a piece is kept for whoever is quick, and is theirs once it is paid for. */
import type { SeckillActivity, seckillApi } from '@/api/modules/seckill'
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { isReceiverPhone } from '@/utils/phone'
import { checkPaid, merchantFields, offerTitle, orderByNo, showAtBrands, standIn } from '../offer-record'
import { IS_OFFERED, offerById, orderIn, type Offer } from '../../orders/offers'
import { ownOrder, type Order } from '../../orders/order'
import { addressFor, placeOrders } from '../../orders/placing'
import { createPayment } from '../../eggs/payments'
import { productById } from '../../products/products'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, listPage, refuse, type Database } from '../../family'
import { PAY_WITHIN, yuan } from '@/utils/money'
import { timeText } from '../../time'

function record(db: Database, offer: Offer, memberId: number | undefined, now: number): SeckillActivity {
  const product = productById(db, offer.product_id)
  return {
    id: offer.id,
    title: offerTitle(db, offer),
    product_image: product.image,
    seckill_price: yuan(offer.cash),
    original_price: yuan(product.worth),
    sold_count: offer.taken,
    total_quantity: offer.quota,
    start_time: timeText(offer.starts_at),
    end_time: timeText(offer.ends_at),
    ...standIn(db, offer, memberId, now),
    ...merchantFields(db, product),
  }
}

/** An order of a flash sale that is not paid for yet. */
function waitingOrder(db: Database, id: number, memberId: number): Order {
  const order = ownOrder(db, id, memberId)
  if (!db.has("SELECT 1 FROM offer_order o JOIN offer f ON f.id = o.offer_id WHERE o.order_id = :id AND f.kind = 'seckill'", { id }))
    refuse(REFUSED.orderMissing, '订单不存在')
  if (order.status === ORDER.unpaid) return order
  return order.status === ORDER.cancelled ? refuse(REFUSED.orderCancelled, '订单已取消') : refuse(REFUSED.notNow, '订单已经支付')
}

showAtBrands('seckill', '秒杀', '/pages/marketing/seckill/detail?id=', 'seckill')

export default defineFamily({
  spoken: { '/seckill': 'block_reason' },
  routes: {
    /** What runs first, then what comes, then what is over. */
    'GET /seckill/list': answers<typeof seckillApi.getList>(({ db, input, visitorId, now }) =>
      listPage(
        db,
        `SELECT * FROM offer WHERE kind = 'seckill' AND ${IS_OFFERED} ORDER BY ends_at <= :now, starts_at > :now, taken >= quota, ends_at, id`,
        { now },
        input.page(20),
        (offer: Offer) => record(db, offer, visitorId, now),
      ),
    ),
    'GET /seckill/detail/:id': answers<typeof seckillApi.getDetail>(({ db, input, visitorId, now }) =>
      record(db, offerById(db, 'seckill', input.id()), visitorId, now),
    ),
    'POST /seckill/rush/:id': answers<typeof seckillApi.rush>((call) =>
      answerOnce(call, () => {
        const { db, input, memberId, now } = call
        const offer = offerById(db, 'seckill', input.id())
        const had = orderIn(db, offer, memberId)
        if (had && had.status !== ORDER.unpaid) refuse(REFUSED.notNow, '你已经抢到了，在“我的订单”里看')
        const line = { productId: offer.product_id, quantity: 1, skuKey: offer.sku_key }
        const order = had ?? placeOrders(db, memberId, [line], { offer }, now)[0]!
        const { consignee, phone, full_address: address } = addressFor(db, order)
        return {
          order_id: order.id,
          order_no: order.order_no,
          expire_at: timeText(order.created_at + PAY_WITHIN),
          consignee,
          phone,
          address,
        }
      }),
    ),
    'POST /seckill/order/pay': answers<typeof seckillApi.pay>((call) =>
      answerOnce(call, () => {
        const { db, input, memberId, mode, now } = call
        const order = waitingOrder(db, input.id('order_id'), memberId)
        const { id, order_no, source } = order
        const phone = input.text('phone', undefined, 20)
        if (!isReceiverPhone(phone)) refuse(REFUSED.badRequest, '手机号不正确')
        const address = { consignee: input.text('consignee', undefined, 30), phone, full_address: input.text('address', undefined, 200) }
        const formerAddress = JSON.parse(order.address) as Record<string, unknown>
        // One of the member's addresses stays known as that.
        if (Object.entries(address).some(([part, text]) => formerAddress[part] !== text)) db.update('purchase', id, { address })
        const payment = createPayment(db, memberId, source === 'merchant' ? 'merchant' : 'exchange', id, mode, now)
        return { pay_params: { ...payment, out_trade_no: order_no } }
      }),
    ),
    'POST /seckill/order/pay-confirm': answers<typeof seckillApi.confirmPayment>(({ db, input, memberId }) => {
      checkPaid(orderByNo(db, input.text('order_no'), memberId))
      return { message: '支付成功' }
    }),
  },
})
