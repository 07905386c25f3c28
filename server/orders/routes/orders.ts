/** Ordering, and what became of it. */
import { REFUSED } from '@/api/codes'
import type { orderApi } from '@/api/modules/order'
import type { exchangeApi } from '@/api/modules/exchange'
import { ORDER } from '@/api/codes/order'
import { answers, defineFamily, listPage, refuse, type Call } from '../../family'
import { afterSaleFields } from '../after-sales'
import { digitalFields } from '../../products/digital-goods'
import { cancelMeal, mealOf, mealRecord } from '../../dining/dining'
import { balanceOf } from '../../eggs/ledger'
import { boughtCombo, comboAsOrder } from '../../dining/combo-orders'
import { cancelDishOrder, dishOrderRecord, ownDishOrder } from '../../dining/dish-orders'
import { LOOKED_FOR, orderDetail, orderRecord } from '../order-record'
import { usableCoupons } from '../../coupons/coupon-use'
import { PAYMENT_MODES } from '../order-price'
import { GIFT, orderOnce, ownOrder, type Order } from '../order'
import { placeOrders, sendTo, type OrderLine, type OrderWish } from '../placing'
import { confirmReceipt } from '../handing-over'
import { cancelOrder, keptText } from '../ending'
import { deliveryFields, parcelOf } from '../parcels'
import { reviewFields } from '../../products/product-reviews'
import { productById } from '../../products/products'
import { applicationRecord, deliveryOf, FIRST_APPLICATION, ownApplication, trialOrderRecord } from '../../trials/trial-applications'
import { LISTED, wholeOrder } from '../whole-orders'
import { Input } from '../../input'
import { fen, yuan } from '@/utils/money'
import { timeText } from '../../time'
import type { CartLine } from '../../products/routes/cart'

/** Ids as a list, or as one text with commas. */
const idsOf = (value: unknown) => [
  ...new Set((Array.isArray(value) ? value : String(value ?? '').split(',')).map(Number).filter((id) => id > 0)),
]

function lineOf(item: Record<string, unknown>): OrderLine {
  const input = new Input([item])
  return {
    productId: input.id('product_id'),
    quantity: input.integer('quantity', 1),
    skuKey: input.text('sku_key', ''),
    skuName: input.text('sku_name', ''),
    storeId: input.integer(input.has('pickup_store_id') ? 'pickup_store_id' : 'store_id', 0, 0),
    deviceId: input.integer('pickup_device_id', 0, 0),
  }
}

/** What the checkout page chose; nothing of it sets a price. */
function wishOf({ input }: Call): OrderWish {
  const number = (name: string) => (input.has(name) ? input.integer(name, undefined, 0) || undefined : undefined)
  return {
    mode: input.oneOf('payment_mode', PAYMENT_MODES, 'full_points_cash'),
    usePoints: input.has('use_points') ? input.integer('use_points', undefined, 0) : undefined,
    shownCash: input.has('cash_amount') ? fen(input.number('cash_amount')) : undefined,
    couponId: number('coupon_id'),
    addressId: number('address_id'),
    receiver:
      input.has('receiver_name') && input.has('receiver_phone') && input.has('receiver_address')
        ? {
            consignee: input.text('receiver_name', undefined, 30),
            phone: input.text('receiver_phone', undefined, 20),
            full_address: input.text('receiver_address', undefined, 200),
          }
        : undefined,
    templateId: number('shipping_template_id'),
    remark: input.text('remark', '', 200),
  }
}

/** From the cart, whose lines go with the order, or of one product. A line that was ordered already is gone. */
function order(call: Call, together = false) {
  const { db, memberId, input, body, now } = call
  const cartIds = idsOf(input.raw('cart_ids'))
  return db.transaction(() => {
    const lines = cartIds.map((id) => {
      const line =
        db.one<CartLine>('SELECT * FROM cart_line WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
        refuse(REFUSED.notNow, '购物车已变化，请刷新后再试')
      db.run('DELETE FROM cart_line WHERE id = :id', { id })
      return { productId: line.product_id, quantity: line.quantity, skuKey: line.sku_key }
    })
    const direct = lines.length
      ? []
      : input.has('items')
        ? input.list('items').map((item) => lineOf(Object(item) as Record<string, unknown>))
        : [lineOf({ ...body, product_id: input.id('product_id') })]
    const orders = placeOrders(db, memberId, [...lines, ...direct], { ...wishOf(call), together }, now)
    const first = orders.find(({ status }) => status === ORDER.unpaid) ?? orders[0]!
    return {
      orders: orders.filter((placed) => wholeOrder(db, placed)[0].id === placed.id).map((placed) => orderRecord(db, placed, now)),
      order_id: first.id,
      id: first.id,
      need_pay: orders.some(({ status }) => status === ORDER.unpaid),
      remaining_integral: balanceOf(db, memberId),
      message: '下单成功',
    }
  })
}

/** From its cart a brand's shop sends single things to the checkout too: what was ordered there must not wait to be ordered again. */
function orderFromShop(call: Call) {
  const { db } = call
  return db.transaction(() => {
    const answer = order(call)
    db.run(
      `DELETE FROM cart_line WHERE EXISTS (SELECT 1 FROM purchase p WHERE p.id = :id AND p.member_id = cart_line.member_id
      AND p.product_id = cart_line.product_id AND p.sku_key = cart_line.sku_key AND p.quantity >= cart_line.quantity)`,
      { id: answer.id },
    )
    return answer
  })
}

/** What is sent to be tried can be followed like an order. Its reports and reviews take the place of returns and goods. */
function trialDetail({ db, input, memberId, now }: Call) {
  const application = ownApplication(db, input.id(), memberId)
  const { product, shipping_fee, pay_until } = applicationRecord(db, application, now)
  return {
    ...trialOrderRecord(db, application, now),
    product_id: 0,
    product_name: product.name,
    product_image: product.image,
    sku_name: product.spec,
    shipping_fee,
    expire_at: pay_until,
    can_return: false,
    ...deliveryOf(application, now),
  }
}

function detail(call: Call) {
  const { db, input, memberId, now } = call
  const meal = mealOf(db, input.id(), memberId)
  if (meal) return mealRecord(db, meal)
  const dish = ownDishOrder(db, input.id(), memberId)
  if (dish) return dishOrderRecord(db, dish)
  const combo = boughtCombo(db, input.id(), memberId)
  if (combo) return comboAsOrder(db, combo)
  // Orders too come to such numbers one day.
  const isOrder = db.has('SELECT 1 FROM purchase WHERE id = :id AND member_id = :memberId', { id: input.id(), memberId })
  if (!isOrder && input.id() >= FIRST_APPLICATION) return trialDetail(call)
  const order = ownOrder(db, input.id(), memberId)
  // Whoever has paid for a gift goes on to its card.
  const gift =
    order.gift === GIFT.waiting ? db.one<{ token: string }>('SELECT token FROM gift WHERE order_id = :id', { id: order.id }) : undefined
  const parcel = parcelOf(order, now)
  return {
    ...orderDetail(db, order, now),
    ...afterSaleFields(db, order, now),
    ...reviewFields(db, order),
    ...digitalFields(db, order, now),
    tracking_number: parcel?.tracking_number ?? '',
    ...deliveryFields(order, JSON.parse(order.address) as object, now),
    ...(parcel && { logistics: { company: parcel.company, latest_status: parcel.latest_status } }),
    gift_token: gift?.token ?? '',
  }
}
const cancel = ({ db, input, memberId, now }: Call) => {
  const meal = mealOf(db, input.id(), memberId)
  if (meal) cancelMeal(db, meal, now)
  else if (ownDishOrder(db, input.id(), memberId)) cancelDishOrder(db, input.id(), memberId, now)
  else cancelOrder(db, input.id(), memberId, now)
  return { message: '订单已取消' }
}

/** The tab of refunds holds both of their statuses. */
const STATUSES: Record<string, string> = { 5: '5, 6', pending: '0', paid: '1', shipped: '2', completed: '3', cancelled: '4' }

export default defineFamily({
  spoken: {
    '/exchanges/brand-orders':
      'products.name payment_method statusDesc kept_text type_name usage_method notice delivery_info.label logistics.company logistics.latest_status express.company tracks.status',
    '/exchanges/orders': 'list.name products.name kept_text',
    '/orders/': 'express.company tracks.status',
  },
  routes: {
    'POST /exchanges/orders': answers<typeof exchangeApi.exchangeProduct>((call) => orderOnce(call, () => order(call))),
    'POST /exchanges/brand-orders': answers<typeof exchangeApi.createBrandOrder>((call) => orderOnce(call, () => orderFromShop(call))),
    'POST /exchanges/brand-orders/batch': answers<typeof exchangeApi.createBrandOrderBatch>((call) =>
      orderOnce(call, () => order(call, true)),
    ),
    'GET /exchanges/orders': answers<typeof exchangeApi.getMyOrders>(({ db, input, memberId, now }) => {
      const statuses =
        input.pick('status', STATUSES) ?? (/^[0-6]$/.test(input.text('status', '')) ? input.text('status') : '0, 1, 2, 3, 4, 5, 6')
      return listPage(
        db,
        `SELECT * FROM purchase WHERE ${LISTED} AND ${LOOKED_FOR} IN (${statuses}) ORDER BY id DESC`,
        { memberId },
        input.page(20),
        (row: Order) => ({
          ...orderRecord(db, row, now),
          ...afterSaleFields(db, row, now),
          ...reviewFields(db, row),
          kept_text: keptText(db, row, now),
        }),
      )
    }),
    'GET /exchanges/available-coupons': answers<typeof exchangeApi.getAvailableCoupons>(({ db, input, memberId, now }) => ({
      list: usableCoupons(db, memberId, productById(db, input.id('product_id')), fen(input.number('amount')), now).map(
        ({ ownCoupon, coupon, discount }) => ({
          id: ownCoupon.id,
          coupon_id: coupon.id,
          name: coupon.name,
          description: coupon.description,
          min_amount: yuan(coupon.min_purchase),
          discount_preview: yuan(discount),
          discount_value: yuan(discount),
          expire_at: timeText(ownCoupon.expires_at),
        }),
      ),
    })),
    'GET /exchanges/brand-orders/:id': answers<typeof exchangeApi.getBrandOrderDetail>(detail),
    'GET /orders/:id': answers<typeof orderApi.getOrderDetail>(detail),
    'POST /exchanges/orders/:id/confirm': answers<typeof exchangeApi.confirmReceipt>(({ db, input, memberId, now }) => {
      confirmReceipt(db, input.id(), memberId, now)
      return { message: '已确认收货' }
    }),
    'POST /orders/:id/address': answers<typeof orderApi.changeAddress>(({ db, input, memberId }) => {
      sendTo(db, input.id(), memberId, input.id('address_id'))
      return { message: '地址已修改' }
    }),
    'POST /exchanges/merchant-orders/:id/cancel': answers<typeof exchangeApi.cancelMerchantOrder>(cancel),
    'POST /orders/:id/cancel': answers<typeof orderApi.cancelOrder>(cancel),
  },
})
