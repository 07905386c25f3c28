/** Set meals that members have bought. The code for the counter exists from the moment the provider says that the money came. */
import { randomInt } from 'node:crypto'
import type { ComboOrder } from '@/api/modules/brand-combo'
import { REFUSED } from '@/api/codes'
import { COMBO_ORDER } from '@/api/codes/dining'
import { ORDER, type OrderStatus } from '@/api/codes/order'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { PAY_WITHIN, shortAmount, yuan } from '@/utils/money'
import { DAY, dayText, timeText } from '../time'
import { brandById, brandTag, mustBeOpen } from '../brands/brands'
import { comboById } from './combos'
import { defineCounterCode, newCounterCode } from '../coupons/counter-codes'
import { noteFirstOrder } from './dining-referral'
import { notify } from '../messages/notifications'
import { definePayable, payBack } from '../eggs/payments'

/**
 * An order row goes from unpaid to paid, and from there to used or refunded. `orderCombo` writes
 * it unpaid; the payable registered under this name says what is due and, on payment, stores a
 * counter code; the counter then finds the row by that code and marks it used. `endCombos` is the
 * other way out: it deletes unpaid rows and pays paid ones back. Members read their orders as set
 * meals or in the shape of other orders, where ids are shifted by `BESIDE_ORDERS`.
 */
export const COMBO = 'combo'

interface Bought extends RowOf<typeof TABLES, 'combo_order'> {
  /** What was paid, in fen. */
  amount: number
}

/** At the price of now, whatever the page has shown. */
export function orderCombo(db: Database, memberId: number, comboId: number, now: number) {
  const { id: combo_id, brand_id, name, combo_price, status } = comboById(db, comboId)
  if (!status) refuse(REFUSED.notNow, '这份套餐已经下架')
  mustBeOpen(db, brand_id)
  // A price of 0 is one agreed upon by phone or at the counter. The table's CHECK rejects such an
  // amount too, so this has to come before the insert.
  if (!combo_price) refuse(REFUSED.notNow, '这份套餐请打电话或到店订')
  // Eight digits of the day and nine random ones: 4821 drawn on 2031-03-07 gives
  // 20310307000004821. Should a number be drawn twice in a day, the UNIQUE column makes the insert
  // fail.
  const order_no = `${dayText(now).replaceAll('-', '')}${randomInt(1e9).toString().padStart(9, '0')}`
  // Name and price are copied, so the order keeps them when the set meal changes later.
  const fields = {
    order_no,
    member_id: memberId,
    combo_id,
    brand_id,
    name,
    amount: combo_price,
    status: COMBO_ORDER.unpaid,
    created_at: now,
  }
  // This is the bare row id, as `due` looks it up, without the offset of `BESIDE_ORDERS`.
  return { id: db.insert('combo_order', fields), order_no }
}

/** What waits for its money is no set meal yet. */
export const BOUGHT_COMBOS = `SELECT * FROM combo_order WHERE member_id = :memberId AND status IN (${COMBO_ORDER.paid}, ${COMBO_ORDER.used}) ORDER BY id DESC`

export const comboOrderRecord = ({ id, order_no, name, amount, status, code, created_at, used_at }: Bought): ComboOrder => ({
  id,
  order_no,
  status,
  combo_name: name,
  combo_price: yuan(amount),
  verify_code: code ?? '',
  created_at: timeText(created_at),
  verified_at: used_at ? timeText(used_at) : '',
})

/** Orders of other kinds have smaller ids: there a set meal's begins here. */
const BESIDE_ORDERS = 1_000_000_000
/**
 * Both the SQL below and `comboAsOrder` translate by this table. Unpaid has no entry and the CASE
 * would give NULL for it, so `COMBO_ROWS` and `boughtCombo` leave unpaid rows out.
 */
const ORDER_STATUS: Record<number, OrderStatus> = {
  [COMBO_ORDER.paid]: ORDER.paid,
  [COMBO_ORDER.used]: ORDER.completed,
  [COMBO_ORDER.refunded]: ORDER.refunded,
}
/** As rows beside the member's other orders. */
export const COMBO_ROWS = `SELECT id + ${BESIDE_ORDERS} AS id, brand_id, name, order_no, created_at, code, CASE status ${Object.entries(
  ORDER_STATUS,
)
  .map(([status, shown]) => `WHEN ${status} THEN ${shown}`)
  .join(' ')} END AS status
  FROM combo_order WHERE member_id = :memberId AND status <> ${COMBO_ORDER.unpaid}`

/**
 * Takes the shifted id: 1000000012 finds row 12. A smaller id, of another kind of order, turns
 * negative and finds nothing.
 */
export const boughtCombo = (db: Database, id: number, memberId: number) =>
  db.one<Bought>(`SELECT * FROM combo_order WHERE id = :id AND member_id = :memberId AND status <> ${COMBO_ORDER.unpaid}`, {
    id: id - BESIDE_ORDERS,
    memberId,
  })

/** The same fields as those of other orders, for the pages that show both. */
export function comboAsOrder(db: Database, { id: ownId, order_no, brand_id, combo_id, name, amount, code, status, created_at }: Bought) {
  const [id, brand, total] = [ownId + BESIDE_ORDERS, brandById(db, brand_id), yuan(amount)]
  // The picture comes from the set meal as it is now, unlike the name and the amount, which the
  // order holds itself.
  const image = db.value<string>('SELECT cover_image FROM combo WHERE id = :combo_id', { combo_id }) ?? ''
  const items = [{ id: 0, name, title: name, image, quantity: 1, price: 0, points: 0, cash: total }]
  return {
    id,
    order_id: id,
    order_no,
    status: ORDER_STATUS[status]!,
    status_text: '',
    kept_text: status === COMBO_ORDER.paid ? '买好的套餐不能在这里取消' : '',
    type: 'exchange',
    order_type: 'exchange',
    ...brandTag(brand),
    product_id: 0,
    product_name: name,
    product_image: image,
    quantity: 1,
    products: items,
    items,
    total_price: 0,
    total_cash: total,
    integral_amount: 0,
    cash_amount: total,
    shipping_fee: 0,
    payment_method: 'wechat',
    fulfillment_type: 'store_consume',
    pickup_store_name: brand.name,
    verify_code: (status !== COMBO_ORDER.refunded && code) || '',
    verify_status: Number(status === COMBO_ORDER.used),
    can_return: false,
    can_review: false,
    after_sale_id: 0,
    review_id: 0,
    created_at: timeText(created_at),
  }
}

definePayable(COMBO, {
  due: (db, id, memberId, now) => {
    // The member is part of the query, so somebody else's order is answered like one that is gone.
    const order =
      db.one<Bought>('SELECT * FROM combo_order WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
      // What nobody has paid for in time is kept nowhere.
      refuse(REFUSED.orderMissing, '订单已结束，请重新购买')
    if (order.status !== COMBO_ORDER.unpaid) return refuse(REFUSED.notNow, '订单已经支付')
    mustBeOpen(db, order.brand_id)
    // The last moment is already too late, just as in `passTime`, so an order that has run out but
    // is not yet deleted can't be paid for.
    return order.created_at + PAY_WITHIN <= now ? refuse(REFUSED.notNow, '订单已结束，请重新购买') : order.amount
  },
  paid: (db, id, now) => db.update('combo_order', id, { status: COMBO_ORDER.paid, code: newCounterCode(db, now), paid_at: now }),
})

/** For an account that closes, or a shop that does: what was paid and not eaten goes back. */
export function endCombos(db: Database, of: { memberId: number } | { brandId: number }, now: number): void {
  // A column name can't be bound as a parameter, so it is one of two fixed words; the id is bound.
  const [column, id] = 'memberId' in of ? ['member_id', of.memberId] : ['brand_id', of.brandId]
  db.run(`DELETE FROM combo_order WHERE ${column} = :id AND status = ${COMBO_ORDER.unpaid}`, { id })
  for (const order of db.all<Bought>(`SELECT * FROM combo_order WHERE ${column} = :id AND status = ${COMBO_ORDER.paid}`, { id })) {
    // Once marked, the row no longer matches the query above, so a later call doesn't pay it back
    // again. At the counter its code now reads as blocked.
    db.update('combo_order', order.id, { status: COMBO_ORDER.refunded })
    payBack(db, order.member_id, order.id, order.amount, now, COMBO)
    const words = { title: '付款已退回', content: `「${order.name}」的店铺关了，¥${shortAmount(yuan(order.amount))} 会原路退回。` }
    if (column === 'brand_id') notify(db, order.member_id, { category: 'order', ...words, bizType: COMBO, bizId: order.id }, now)
  }
}

defineCounterCode((db, code) => {
  const order = db.one<Bought>('SELECT * FROM combo_order WHERE code = :code', { code })
  if (!order) return undefined
  const { id, brand_id, member_id, name, amount, status } = order
  return {
    type: 'combo',
    action: 'combo_verify',
    brand_id,
    store_id: 0,
    member_id,
    title: name,
    worth: amount,
    by_member: true,
    status: status === COMBO_ORDER.used ? 'used' : status === COMBO_ORDER.paid ? 'available' : 'blocked',
    reason: status === COMBO_ORDER.used ? '这个码已经用过了' : '这个码现在不能用',
    use: (now) => {
      // `ateBefore` in the referrals goes by `used_at`, so a set meal counts as eaten from here
      // and not from its payment.
      db.update('combo_order', id, { status: COMBO_ORDER.used, used_at: now })
      noteFirstOrder(db, { memberId: member_id, merchantId: brand_id, fen: amount, orderNo: order.order_no, source: 'code' }, now)
    },
  }
})

/**
 * `as const` keeps this text a literal type in spite of the inserted status; as a plain string it
 * would tell `RowOf` nothing about the columns. `code` may be UNIQUE although unpaid orders have
 * none, since SQLite lets NULL repeat.
 */
const TABLES = `
  CREATE TABLE combo_order (
    id INTEGER PRIMARY KEY AUTOINCREMENT, order_no TEXT NOT NULL UNIQUE, member_id INTEGER NOT NULL, combo_id INTEGER NOT NULL, brand_id INTEGER NOT NULL,
    name TEXT NOT NULL, amount INTEGER NOT NULL CHECK (amount > 0), code TEXT UNIQUE, status INTEGER NOT NULL, created_at INTEGER NOT NULL,
    paid_at INTEGER, used_at INTEGER);
  CREATE INDEX combo_order_member ON combo_order (member_id, status);
  CREATE INDEX combo_order_brand ON combo_order (brand_id, paid_at);
  CREATE INDEX combo_order_open ON combo_order (created_at) WHERE status = ${COMBO_ORDER.unpaid};
` as const

export default defineFamily({
  tables: TABLES,
  personal: {
    // The books of the shop.
    combo_order: 'keep',
  },
  onLeave: (db, memberId, now) => endCombos(db, { memberId }, now),
  onShopClosed: (db, brandId, now) => endCombos(db, { brandId }, now),
  firstData(now) {
    // `days` and `used` count back from now, and a `used` of 0 leaves the order paid. The first
    // sample was bought 12 days ago and used 11 days ago, and its 68.5 yuan are stored as 6850
    // fen.
    const bought = (id: number, combo_id: number, brand_id: number, name: string, yuans: number, code: string, days: number, used = 0) => ({
      id,
      combo_id,
      brand_id,
      name,
      code,
      member_id: 1,
      amount: yuans * 100,
      order_no: `${dayText(now - days * DAY).replaceAll('-', '')}${String(700_000_000 + id)}`,
      status: used ? COMBO_ORDER.used : COMBO_ORDER.paid,
      created_at: now - days * DAY,
      paid_at: now - days * DAY + 20_000,
      used_at: used ? now - used * DAY : null,
    })
    return {
      combo_order: [bought(1, 5, 13, '双人汤圆套餐', 68.5, '530070000131', 12, 11), bought(2, 1, 7, '双人午后茶点', 98, '530070000072', 2)],
    }
  },
  passTime: (db, now) =>
    void db.run(`DELETE FROM combo_order WHERE status = ${COMBO_ORDER.unpaid} AND created_at <= :since`, { since: now - PAY_WITHIN }),
})
