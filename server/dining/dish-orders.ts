/**
 * Dishes for gold eggs: exchanged here, eaten in the shop that was chosen, where the member shows a code. They stand among the
 * member's orders, with ids of the same range.
 */
import { randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { ORDER, type OrderStatus } from '@/api/codes/order'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { FEN_PER_EGG } from '@/utils/money'
import { DAY, dayText, lastMoment, timeText } from '../time'
import { brandById, brandTag, hoursOf, mustTake, storeAddress, storeById } from '../brands/brands'
import { defineCounterCode, newCounterCode } from '../coupons/counter-codes'
import { nextOrderId, SEATED } from './dining'
import { returnDish, takeDishes } from './dishes'
import { balanceOf, book } from '../eggs/ledger'
import { checkPause } from '../members/pauses'
import { notify } from '../messages/notifications'
import { distance } from '../places/distance'

/** Eggs that bought a dish which nobody ate come back after this time. */
const GOOD_FOR_DAYS = 30
/** Of one dish that a member keeps from others meanwhile. */
const MOST_KEPT = 3

export interface DishOrder extends RowOf<typeof TABLES, 'dish_order'> {
  /** The dish as that store has it. */
  store_dish_id: number
  /** Gold eggs that were paid. */
  points: number
  status: OrderStatus
}

interface Offer {
  id: number
  store_id: number
  brand_id: number
  dish_id: number
  name: string
  image: string
  price: number
  latitude: number
  longitude: number
  is_guess: number
  brand_name: string
  store_name: string
}

const OFFERS = `SELECT s.id, s.store_id, t.brand_id, s.dish_id, d.name, d.image, s.price, t.latitude, t.longitude, t.is_guess, b.name AS brand_name, t.name AS store_name
  FROM store_dish s JOIN store t ON t.id = s.store_id JOIN brand b ON b.id = t.brand_id JOIN dish d ON d.id = s.dish_id
  WHERE s.status = 1 AND s.stock > 0 AND t.is_paused = 0 AND b.category IN ('${SEATED.join("', '")}')`

const eggsFor = ({ price }: Pick<Offer, 'price'>) => Math.ceil(price / FEN_PER_EGG)
const placeOf = ({ brand_name, store_name }: Pick<Offer, 'brand_name' | 'store_name'>) => `${brand_name}（${store_name}）`

/** What can be had for eggs now: the nearest first where the place is known, the cheapest of each shop before the others. */
export function dishesForEggs(db: Database, brandId: number, from?: { latitude: number; longitude: number }) {
  return db
    .all<Offer>(`${OFFERS} AND :brandId IN (0, t.brand_id) ORDER BY t.brand_id, t.id, s.price, s.id`, { brandId })
    .map((offer) => ({
      id: offer.id,
      name: offer.name,
      image: offer.image,
      store_id: offer.store_id,
      merchant_id: offer.brand_id,
      points: eggsFor(offer),
      cash_price: 0,
      store_name: placeOf(offer),
      ...(from && !offer.is_guess && { distance_m: distance(from, offer) }),
    }))
    .sort((one, other) => (from ? (one.distance_m ?? Infinity) - (other.distance_m ?? Infinity) || 0 : 0))
}

export const ownDishOrder = (db: Database, id: number, memberId: number) =>
  db.one<DishOrder>('SELECT * FROM dish_order WHERE id = :id AND member_id = :memberId', { id, memberId })

/** One visit may take several, and come to nothing: those of one day count once. */
const GIVEN_UP = `SELECT MIN(created_at) AS since, MAX(COALESCE(used_at, expires_at)) AS until, MAX(used_at IS NOT NULL) AS used
  FROM dish_order WHERE member_id = :memberId AND store_dish_id = :storeDishId AND status <> ${ORDER.paid} GROUP BY created_at / ${DAY}`

/** Never for more eggs than the member was shown. */
export function exchangeDish(db: Database, memberId: number, storeDishId: number, shownPoints: number, now: number): DishOrder {
  return db.transaction(() => {
    const offer = db.one<Offer>(`${OFFERS} AND s.id = :storeDishId`, { storeDishId }) ?? refuse(REFUSED.productGone, '这道菜刚刚换完了')
    if (eggsFor(offer) > shownPoints) refuse(REFUSED.priceChanged, '价格刚刚变了，看看新的价格再下单')
    mustTake(storeById(db, offer.store_id))
    const uneatenCount = db.value<number>(
      `SELECT COUNT(*) FROM dish_order WHERE member_id = :memberId AND store_dish_id = :storeDishId AND status = ${ORDER.paid}`,
      { memberId, storeDishId },
    )!
    if (uneatenCount >= MOST_KEPT) refuse(REFUSED.notNow, `「${offer.name}」你还有 ${uneatenCount} 份没吃，吃了再换`)
    checkPause(db, offer.name, GIVEN_UP, { memberId, storeDishId }, now)
    takeDishes(db, offer.store_id, [{ id: offer.dish_id, name: offer.name, quantity: 1 }])
    const [id, points] = [nextOrderId(db), eggsFor(offer)]
    const { brand_id, store_id, name, image } = offer
    const source = `dish-order:${id}`
    book(db, { memberId, amount: -points, kind: 'exchange', title: name, source, brandId: brand_id }, now)
    db.insert('dish_order', {
      id,
      brand_id,
      store_id,
      name,
      image,
      points,
      order_no: `${dayText(now).replaceAll('-', '')}${randomInt(1e9).toString().padStart(9, '0')}`,
      member_id: memberId,
      store_dish_id: storeDishId,
      code: newCounterCode(db, now),
      status: ORDER.paid,
      created_at: now,
      expires_at: lastMoment(now, GOOD_FOR_DAYS),
    })
    return ownDishOrder(db, id, memberId)!
  })
}

/** The eggs go back, and somebody else may have the dish. */
function endDishOrder(db: Database, { id, member_id, points, name, brand_id, store_dish_id }: DishOrder, now: number): void {
  db.update('dish_order', id, { status: ORDER.cancelled, expires_at: now })
  returnDish(db, store_dish_id)
  const source = `dish-order:${id}`
  const refund = { memberId: member_id, amount: points, kind: 'refund', title: name, brandId: brand_id } as const
  book(db, { ...refund, source: `${source}:refund`, returns: source }, now)
}

export const cancelDishOrder = (db: Database, id: number, memberId: number, now: number): void =>
  db.transaction(() => {
    const order = ownDishOrder(db, id, memberId) ?? refuse(REFUSED.orderMissing, '订单不存在')
    if (order.status !== ORDER.paid) refuse(REFUSED.notNow, order.used_at ? '这道菜已经用掉了，不能取消' : '订单已经取消')
    endDishOrder(db, order, now)
  })

/** For an account that closes, or a shop that does. */
export function endDishOrders(db: Database, of: { memberId: number } | { brandId: number }, now: number): void {
  const [column, id] = 'memberId' in of ? ['member_id', of.memberId] : ['brand_id', of.brandId]
  const orders = db.all<DishOrder>(`SELECT * FROM dish_order WHERE ${column} = :id AND status = ${ORDER.paid}`, { id })
  for (const order of orders) {
    endDishOrder(db, order, now)
    if (column === 'brand_id') tellReturned(db, order, `「${order.name}」的店铺关了，金蛋已退回。`, now)
  }
}

const tellReturned = (db: Database, { id, member_id }: DishOrder, content: string, now: number) =>
  notify(
    db,
    member_id,
    { category: 'order', title: '金蛋已退回', content, route: `/pages/trade/order/detail?id=${id}`, bizType: 'order', bizId: id },
    now,
  )

/** As rows beside the member's other orders. */
export const DISH_ORDER_ROWS = 'SELECT id, brand_id, name, order_no, created_at, status, code FROM dish_order WHERE member_id = :memberId'

/** The same fields as those of other orders, for the pages that show both. */
export function dishOrderRecord(db: Database, order: DishOrder) {
  const [brand, store] = [brandById(db, order.brand_id), storeById(db, order.store_id)]
  const { id, name, image, points, status } = order
  const items = [{ id: 0, name, title: name, image, quantity: 1, price: points, points, cash: 0 }]
  return {
    id,
    order_id: id,
    order_no: order.order_no,
    status,
    status_text: '',
    type: 'exchange',
    order_type: 'exchange',
    ...brandTag(brand),
    merchant_id: 0,
    product_id: 0,
    product_name: name,
    product_image: image,
    quantity: 1,
    products: items,
    items,
    total_price: points,
    total_points: points,
    total_cash: 0,
    integral_amount: points,
    cash_amount: 0,
    shipping_fee: 0,
    cancel_fee: 0,
    payment_method: 'integral',
    remaining_integral: balanceOf(db, order.member_id),
    fulfillment_type: 'store_consume',
    pickup_store_id: store.id,
    pickup_store_name: `${brand.name}（${store.name}）`,
    pickup_store_address: storeAddress(store),
    business_hours: hoursOf(store),
    pickup_expire_time: status === ORDER.paid ? timeText(order.expires_at) : '',
    verify_code: status === ORDER.cancelled ? '' : order.code,
    verify_status: order.used_at ? 1 : 0,
    can_return: false,
    can_review: false,
    after_sale_id: 0,
    review_id: 0,
    created_at: timeText(order.created_at),
    paid_at: timeText(order.created_at),
  }
}

defineCounterCode((db, code) => {
  const order = db.one<DishOrder>('SELECT * FROM dish_order WHERE code = :code', { code })
  if (!order) return undefined
  const { id, brand_id, store_id, member_id, name, status, points, used_at } = order
  return {
    type: 'redeem',
    action: 'redeem_verify',
    brand_id,
    store_id,
    member_id,
    title: name,
    by_member: true,
    status: used_at ? 'used' : status === ORDER.paid ? 'available' : 'blocked',
    worth: points * FEN_PER_EGG,
    reason: used_at ? '这个码已经用过了' : '这个码现在不能用',
    use: (now) => db.update('dish_order', id, { status: ORDER.completed, used_at: now }),
  }
})

const TABLES = `
  CREATE TABLE dish_order (
    id INTEGER PRIMARY KEY, order_no TEXT NOT NULL UNIQUE, member_id INTEGER NOT NULL, brand_id INTEGER NOT NULL, store_id INTEGER NOT NULL,
    store_dish_id INTEGER NOT NULL, name TEXT NOT NULL, image TEXT NOT NULL, points INTEGER NOT NULL, code TEXT NOT NULL UNIQUE,
    status INTEGER NOT NULL, created_at INTEGER NOT NULL, expires_at INTEGER NOT NULL, used_at INTEGER);
  CREATE INDEX dish_order_brand ON dish_order (brand_id, created_at);
  CREATE INDEX dish_order_member ON dish_order (member_id, status);
  CREATE INDEX dish_order_open ON dish_order (expires_at) WHERE status = ${ORDER.paid};
` as const

export default defineFamily({
  notices: { meal: { kind: 'visit' } },
  tables: TABLES,
  personal: {
    // The books of the shop.
    dish_order: 'keep',
  },
  onLeave: (db, memberId, now) => endDishOrders(db, { memberId }, now),
  onShopClosed: (db, brandId, now) => endDishOrders(db, { brandId }, now),
  passTime(db, now) {
    const forgotten = `SELECT * FROM dish_order WHERE status = ${ORDER.paid} AND expires_at <= :now`
    for (const order of db.all<DishOrder>(forgotten, { now }))
      db.transaction(() => {
        endDishOrder(db, order, now)
        tellReturned(db, order, `「${order.name}」30 天没有用，${order.points} 枚金蛋退回来了。`, now)
      })
  },
})
