/**
 * Ordering at the table. The guest pays at the counter, so an order waits there until the staff has the money. Its ids are
 * of the same range as those of all other orders.
 */
import { randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { ORDER, type OrderStatus } from '@/api/codes/order'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { yuan } from '@/utils/money'
import { SAMPLE_MEALS } from '../samples/meals'
import { productImage } from '../samples/products'
import { SAMPLE_STORES } from '../samples/brands'
import { DAY, dayText, HOUR, startOfDay, timeText } from '../time'
import { brandById, isOpen, brandTag, mustTake, type Store, storeAddress } from '../brands/brands'
import { isLeftAlone } from '../brands/left-alone'
import { AWAY } from '../members/sample-members'
import { couponDiscount, returnUsedCoupon, unspentCoupons, type HeldCoupon } from '../coupons/coupon-use'
import { couponById } from '../coupons/coupons'
import { returnCharges } from '../memberships/stored-value'
import { notify } from '../messages/notifications'
import { worksFor } from '../staff/staff'
import { addedToday } from '../members/actions'
import { returnDishes, takeDishes } from './dishes'
import { menuRows } from './menus'
import { sitDown, standUp } from './tables'
import { MEAL } from '@/api/codes/dining'
const TEXTS = ['到柜台付款', '等待制作', '制作中', '已上菜', '已完成', '已取消']

/** What brands do where one sits down and eats or drinks. */
export const SEATED = ['咖啡', '烘焙', '茶', '饮品', '小吃']
/** Nobody sends a kitchen more than a table can hold. */
const MOST_UNPAID = 5
/** A day, at one shop, whose phone tells of each meal. */
const MOST_CANCELLED = 5
/** How long the kitchen keeps what nobody has paid for: others want to eat too. */
const KEPT = HOUR
/** Nobody stands at the counter of a shop that nobody looks after: it cooks and serves by the clock. Nothing is booked as paid there. */
const PACE = 3 * 60_000
/** In SQL: somebody who works there has lately been here, and takes the money in the owner's place. */
const HAS_STAFF = `EXISTS (SELECT 1 FROM brand_staff s WHERE s.brand_id = b.id AND s.role <> 'analyst' AND s.member_id NOT IN ${AWAY})`

export interface Meal extends RowOf<typeof TABLES, 'meal'> {
  /** The dishes in one text. */
  name: string
  /** When the counter had the money. */
  paid_at: number | null
  /** The charge of stored value that paid for it, as an entry of its book; 0 for money. */
  charge_id: number
  /** What stored value has paid of it while the rest is paid in money, in fen. */
  charged: number
  /** What a coupon took off at the counter, in fen; `final_amount` is what is left to pay. */
  discount: number
  coupon_id: number
}

/** What a coupon did, in fen. */
export interface CheaperBill {
  name: string
  discount: number
  due: number
  /** The guest had paid already, and gets the discount back out of the till. */
  isPaid?: boolean
}

/** Whether the counter has money for it to give back. */
export const isPaidInMoney = ({ paid_at, charge_id, final_amount }: Meal) => !!paid_at && !charge_id && final_amount > 0

export type MealItem = RowOf<typeof TABLES, 'meal_item'>

export const mealOf = (db: Database, id: number, memberId: number) =>
  db.one<Meal>('SELECT * FROM meal WHERE id = :id AND member_id = :memberId', { id, memberId })

export function nextOrderId(db: Database): number {
  db.run("UPDATE sqlite_sequence SET seq = seq + 1 WHERE name = 'purchase'")
  return db.value<number>("SELECT seq FROM sqlite_sequence WHERE name = 'purchase'")!
}

const isMemberOf = (db: Database, brandId: number, memberId = 0) =>
  db.has('SELECT 1 FROM brand_member WHERE brand_id = :brandId AND member_id = :memberId', { brandId, memberId })

/** What the shop's kitchen has now: members of the brand pay their own price, where a dish has one. */
export function tableMenu(db: Database, store: Store, memberId: number | undefined) {
  const isMember = isMemberOf(db, store.brand_id, memberId)
  return menuRows(db, store.brand_id, store.id).map((dish) => ({
    ...dish,
    price: isMember && dish.member_price ? Math.min(dish.price, dish.member_price) : dish.price,
    member_gift: isMember ? dish.member_gift : 0,
  }))
}

export function orderMeal(
  db: Database,
  memberId: number,
  store: Store,
  tableNo: string,
  wishes: { id: number; quantity: number }[],
  now: number,
): Meal {
  if (!wishes.length) refuse(REFUSED.badRequest, '还没有选菜')
  if (!SEATED.includes(brandById(db, store.brand_id).category)) refuse(REFUSED.notOpen, '这家店不能在桌边点餐')
  mustTake(store)
  if (!isOpen(store, now)) refuse(REFUSED.notOpen, '厨房休息了，开门以后再点')
  const tables = db.all<{ table_no: string; table_name: string }>('SELECT table_no, table_name FROM dining_table WHERE store_id = :id', {
    id: store.id,
  })
  const table = tables.find(({ table_no, table_name }) => table_no === tableNo || table_name === tableNo)
  if (tables.length && !table) refuse(REFUSED.badRequest, '店里没有这张桌，请扫桌上的码')
  const menu = new Map(tableMenu(db, store, memberId).map((dish) => [dish.id, dish]))
  return db.transaction(() => {
    const open = db.value<number>('SELECT COUNT(*) FROM meal WHERE member_id = :memberId AND status = :unpaid', {
      memberId,
      unpaid: MEAL.unpaid,
    })!
    if (open >= MOST_UNPAID) refuse(REFUSED.notNow, '先到柜台付清前面几单，再接着点')
    const cancelled = `brand_id = ${store.brand_id} AND status = ${MEAL.cancelled} AND merchant_remark = ''`
    if (addedToday(db, 'meal', memberId, now, cancelled) >= MOST_CANCELLED) refuse(REFUSED.notNow, '今天在这家店取消得够多了，请找店员点餐')
    const quantities = new Map<number, number>()
    for (const { id, quantity } of wishes) quantities.set(id, (quantities.get(id) ?? 0) + quantity)
    const items = [...quantities].map(([id, quantity]) => ({
      dish: menu.get(id) ?? refuse(REFUSED.productGone, '这道菜刚刚撤下了，请重新选'),
      quantity,
    }))
    takeDishes(
      db,
      store.id,
      items.map(({ dish: { id, name }, quantity }) => ({ id, name, quantity })),
    )
    // Members get one piece of some dishes with whatever else they order.
    const isWithOthers = items.some(({ dish }) => !dish.member_gift)
    const costOf = ({ dish, quantity }: (typeof items)[number]) => dish.price * (quantity - Number(isWithOthers && !!dish.member_gift))
    const id = nextOrderId(db)
    db.insert('meal', {
      id,
      order_no: `${dayText(now).replaceAll('-', '')}${randomInt(1e9).toString().padStart(9, '0')}`,
      member_id: memberId,
      brand_id: store.brand_id,
      store_id: store.id,
      table_no: table?.table_name ?? tableNo,
      name: items.map(({ dish }) => dish.name).join('、'),
      final_amount: items.reduce((sum, item) => sum + costOf(item), 0),
      status: MEAL.unpaid,
      created_at: now,
      changed_at: now,
    })
    for (const item of items) {
      const { id: dish_id, name: item_name, image } = item.dish
      db.insert('meal_item', { meal_id: id, dish_id, item_name, image, quantity: item.quantity, total_price: costOf(item) })
    }
    unspentCoupons(db, memberId, store.brand_id, now).find((ownCoupon) => takeOffMeal(db, ownCoupon.id, store.id, now))
    return mealOf(db, id, memberId)!
  })
}

/** The guest hears what becomes of a meal. */
export function tellEater(db: Database, { id, member_id, brand_id }: Meal, title: string, content: string, now: number): void {
  const about = { category: 'order', bizType: 'meal', bizId: id, route: `/pages/trade/order/detail?id=${id}` } as const
  notify(db, member_id, { ...about, title: `${brandById(db, brand_id).name}：${title}`, content }, now)
}

const OPEN = `status = ${MEAL.unpaid}`
/** Today, in money alone or with some stored value. Nobody takes money out of the till for a day that is counted already. */
const JUST_PAID = `status IN (${MEAL.waiting}, ${MEAL.making}) AND paid_at >= :today AND NOT charge_id`

/**
 * A coupon that the counter takes makes the guest's open meal there cheaper: the one where it does most, or the latest. Nothing without
 * such a meal. With `isPaid` it is one that the guest has just paid for.
 */
export function takeOffMeal(db: Database, heldId: number, storeId: number, now: number, isPaid = false): CheaperBill | undefined {
  const ownCoupon = db.one<HeldCoupon>('SELECT * FROM held_coupon WHERE id = :heldId', { heldId })!
  const coupon = couponById(db, ownCoupon.coupon_id)
  const [best] = db
    .all<Meal>(
      `SELECT * FROM meal WHERE member_id = :member_id AND brand_id = :brand_id AND :storeId IN (0, store_id) AND ${isPaid ? JUST_PAID : OPEN} AND NOT coupon_id ORDER BY id DESC`,
      { member_id: ownCoupon.member_id, brand_id: coupon.brand_id, storeId, ...(isPaid && { today: startOfDay(now) }) },
    )
    .map((meal) => {
      const whole = meal.final_amount + meal.charged
      const worth = couponDiscount(coupon, meal, whole)
      // Where it pays for all of the meal, what stored value has paid of it goes back.
      const isInstead = !isPaid && worth >= whole
      return { meal, discount: Math.min(isInstead ? whole : meal.final_amount, worth), isInstead }
    })
    .filter(({ discount }) => discount > 0)
    .sort((a, b) => b.discount - a.discount)
  if (!best) return undefined
  const { meal, discount, isInstead } = best
  if (isInstead) returnCharges(db, meal, `meal:${meal.id}`, now)
  const [final_amount, charged] = isInstead ? [0, 0] : [meal.final_amount - discount, meal.charged]
  const cheaper = { discount, coupon_id: heldId, final_amount, charged }
  // Nobody waits for money that isn't due.
  const isFree = !isPaid && !cheaper.final_amount
  if (isFree) sitDown(db, meal.store_id, meal.table_no, now)
  db.update('meal', meal.id, { ...cheaper, ...(isFree && { status: MEAL.waiting, paid_at: now, changed_at: now }) })
  return { name: `${meal.table_no} 的点单`, discount, due: isPaid ? 0 : cheaper.final_amount, isPaid }
}

export const hasOpenMeal = (db: Database, memberId: number, brandId: number, storeId: number) =>
  db.has(
    `SELECT 1 FROM meal WHERE member_id = :memberId AND brand_id = :brandId AND :storeId IN (0, store_id) AND status = ${MEAL.unpaid}`,
    {
      memberId,
      brandId,
      storeId,
    },
  )

/** The kitchen has its dishes back, and the guest the coupon and the stored value. */
export function giveBack(db: Database, meal: Meal, now: number, isCooked = false): void {
  const { id, store_id, coupon_id } = meal
  // What the kitchen has begun is gone.
  if (!isCooked) returnDishes(db, store_id, id)
  if (coupon_id) returnUsedCoupon(db, coupon_id, now)
  returnCharges(db, meal, `meal:${id}`, now, meal.charge_id)
}

/** Before it was paid for. */
export function cancelMeal(db: Database, meal: Meal, now: number): void {
  if (meal.status === MEAL.cancelled) refuse(REFUSED.notNow, '订单已经取消')
  if (meal.status === MEAL.done) refuse(REFUSED.notNow, '这一单已经吃完了')
  if (meal.status !== MEAL.unpaid) refuse(REFUSED.notNow, meal.paid_at ? '已经付款，要取消请找店员' : '厨房已经开始做了，不能取消')
  if (meal.charged) refuse(REFUSED.notNow, '储值已经付了一部分，要取消请找店员')
  callOff(db, meal, now)
}

const callOff = (db: Database, meal: Meal, now: number) =>
  db.transaction(() => {
    db.update('meal', meal.id, { status: MEAL.cancelled, changed_at: now })
    giveBack(db, meal, now)
    standUp(db, meal)
  })

/**
 * What was paid for, or a part of it, comes back only while both the guest and the shop are there, so neither leaves before it is
 * served. After a day the staff has forgotten to say that it was, and what wasn't paid in full is called off.
 */
function mustBeServed(db: Database, memberId: number, now: number): void {
  const isHalfPaid = `status = ${MEAL.unpaid} AND charged`
  const isCooking = `status IN (${MEAL.waiting}, ${MEAL.making}) AND changed_at > :since AND paid_at IS NOT NULL`
  const isOwn = 'member_id = :memberId'
  const isGuests = 'brand_id IN (SELECT id FROM brand WHERE owner_id = :memberId)'
  const has = (meal: string) => db.has(`SELECT 1 FROM meal WHERE ${meal}`, { memberId, since: now - DAY })
  if (has(`${isOwn} AND ${isHalfPaid}`)) refuse(REFUSED.badRequest, '你有一单只付了一部分，先付清或请店员取消，再注销账号')
  if (has(`${isOwn} AND ${isCooking}`)) refuse(REFUSED.badRequest, '你付过的菜还没上桌，上菜后再注销账号')
  if (has(`${isGuests} AND ${isHalfPaid}`)) refuse(REFUSED.badRequest, '顾客有一单只付了一部分，先收齐或取消，再注销账号')
  if (has(`${isGuests} AND ${isCooking}`)) refuse(REFUSED.badRequest, '顾客付过的菜还没上桌，上菜后再注销账号')
}

/** The staff has forgotten to say that they were served. Called off later, their money would go to nobody. */
const endMeals = (db: Database, whose: 'brand_id' | 'member_id', id: number, now: number) =>
  void db.run(
    `UPDATE meal SET status = ${MEAL.done}, changed_at = :now WHERE ${whose} = :id AND status BETWEEN ${MEAL.waiting} AND ${MEAL.served}`,
    { id, now },
  )

/** What the guest may expect now. */
function noteFor(meal: Meal): string {
  const { status, table_no, merchant_remark, charge_id, charged, final_amount } = meal
  if (status === MEAL.cancelled) {
    const reason = merchant_remark && `店家说：${merchant_remark}`
    const back = [(charge_id || charged) && '储值已退回', isPaidInMoney(meal) && '付过的钱请到柜台取回'].filter(Boolean)
    return [reason, ...back].filter(Boolean).join('，') || '没有付款，已取消'
  }
  if (status === MEAL.unpaid && charged) return `储值付了 ${yuan(charged)} 元，再付 ${yuan(final_amount)} 元，厨房就开工`
  return ['付好了，厨房就开工', '厨房收到了，马上开始做', `做好了就送到 ${table_no}`, '慢慢享用', ''][status]!
}

const STATUS: Record<number, OrderStatus> = { [MEAL.unpaid]: ORDER.unpaid, [MEAL.done]: ORDER.completed, [MEAL.cancelled]: ORDER.cancelled }
const statusOf = ({ status }: Meal) => STATUS[status] ?? ORDER.paid

/** The member's meals as rows beside their other orders. */
export const MEAL_ROWS = `SELECT id, brand_id, name, order_no, created_at, CASE status WHEN ${MEAL.unpaid} THEN ${ORDER.unpaid} WHEN ${MEAL.done} THEN ${ORDER.completed}
  WHEN ${MEAL.cancelled} THEN ${ORDER.cancelled} ELSE ${ORDER.paid} END AS status FROM meal WHERE member_id = :memberId`

/** The same fields as those of other orders, for the pages that show both. */
export function mealRecord(db: Database, meal: Meal) {
  const brand = brandById(db, meal.brand_id)
  const store = db.one<Store>('SELECT * FROM store WHERE id = :id', { id: meal.store_id })
  const items = db.all<MealItem>('SELECT * FROM meal_item WHERE meal_id = :id ORDER BY id', { id: meal.id })
  const products = items.map(({ item_name, image, quantity, total_price }) => ({
    id: 0,
    name: item_name,
    title: item_name,
    image,
    quantity,
    price: 0,
    points: 0,
    cash: yuan(total_price),
  }))
  const total = yuan(meal.final_amount)
  return {
    id: meal.id,
    order_id: meal.id,
    order_no: meal.order_no,
    type: 'food',
    order_type: 'food',
    is_own: worksFor(db, meal.member_id, meal.brand_id),
    status: statusOf(meal),
    status_text: TEXTS[meal.status]!,
    statusDesc: noteFor(meal),
    ...brandTag(brand),
    product_id: 0,
    product_name: meal.name,
    product_image: products[0]?.image ?? '',
    quantity: products.reduce((sum, { quantity }) => sum + quantity, 0),
    products,
    items: products,
    total_price: 0,
    total_cash: total,
    integral_amount: 0,
    cash_amount: total,
    coupon_discount: yuan(meal.discount),
    stored_value_paid: yuan(meal.charged),
    shipping_fee: 0,
    payment_method: meal.charge_id ? '储值付款' : meal.charged ? `到店付款，储值付了 ${yuan(meal.charged)} 元` : '到店付款',
    fulfillment_type: 'store_consume',
    pickup_store_id: meal.store_id,
    pickup_store_name: `${brand.name}（${store?.name ?? ''}） ${meal.table_no}`,
    pickup_store_address: store ? storeAddress(store) : '',
    can_return: false,
    can_review: false,
    after_sale_id: 0,
    review_id: 0,
    created_at: timeText(meal.created_at),
  }
}

const TABLES = `
  CREATE TABLE meal (
    id INTEGER PRIMARY KEY, order_no TEXT NOT NULL UNIQUE, member_id INTEGER NOT NULL, brand_id INTEGER NOT NULL, store_id INTEGER NOT NULL, table_no TEXT NOT NULL,
    people_count INTEGER NOT NULL DEFAULT 0, name TEXT NOT NULL, final_amount INTEGER NOT NULL, status INTEGER NOT NULL, remark TEXT NOT NULL DEFAULT '',
    merchant_remark TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL, paid_at INTEGER,
    charge_id INTEGER NOT NULL DEFAULT 0, charged INTEGER NOT NULL DEFAULT 0, discount INTEGER NOT NULL DEFAULT 0, coupon_id INTEGER NOT NULL DEFAULT 0, changed_at INTEGER NOT NULL);
  CREATE INDEX meal_brand ON meal (brand_id, created_at);
  CREATE INDEX meal_paid ON meal (brand_id, paid_at, status, final_amount, charge_id, store_id, member_id);
  CREATE INDEX meal_open ON meal (status, changed_at);
  CREATE INDEX meal_member ON meal (member_id, status);
  CREATE INDEX meal_store ON meal (store_id, status);
  CREATE INDEX meal_eaten ON meal (store_id, paid_at, status, final_amount, charged, people_count, member_id);
  CREATE TABLE meal_item (
    id INTEGER PRIMARY KEY, meal_id INTEGER NOT NULL, dish_id INTEGER NOT NULL, item_name TEXT NOT NULL, image TEXT NOT NULL, quantity INTEGER NOT NULL,
    total_price INTEGER NOT NULL, remark TEXT NOT NULL DEFAULT '');
  CREATE INDEX meal_item_meal ON meal_item (meal_id);
`

const IS_EATEN = (row: string) => `${row}.status BETWEEN 1 AND 4`
/** Adds the dishes of a meal, or takes them away. */
const count = (sign: '' | '-', row: string) => `
    INSERT INTO dish_sold (brand_id, dish_id, store_id, sold) SELECT ${row}.brand_id, dish_id, ${row}.store_id, ${sign}SUM(quantity) FROM meal_item WHERE meal_id = ${row}.id
      GROUP BY dish_id
      ON CONFLICT (brand_id, dish_id, store_id) DO UPDATE SET sold = sold + excluded.sold;`
/** How often each dish was ordered: a menu would else read every meal ever eaten. */
const DISHES_SOLD = `
  CREATE TABLE dish_sold (
    brand_id INTEGER NOT NULL, dish_id INTEGER NOT NULL, store_id INTEGER NOT NULL, sold INTEGER NOT NULL, PRIMARY KEY (brand_id, dish_id, store_id));
  CREATE TRIGGER meal_counts AFTER UPDATE OF status ON meal WHEN ${IS_EATEN('NEW')} AND NOT ${IS_EATEN('OLD')} BEGIN ${count('', 'NEW')} END;
  CREATE TRIGGER meal_counts_not AFTER UPDATE OF status ON meal WHEN ${IS_EATEN('OLD')} AND NOT ${IS_EATEN('NEW')} BEGIN ${count('-', 'NEW')} END;
  CREATE TRIGGER meal_gone BEFORE DELETE ON meal WHEN ${IS_EATEN('OLD')} BEGIN ${count('-', 'OLD')} END;
  CREATE TRIGGER meal_item_added AFTER INSERT ON meal_item BEGIN
    INSERT INTO dish_sold (brand_id, dish_id, store_id, sold) SELECT m.brand_id, NEW.dish_id, m.store_id, NEW.quantity FROM meal m WHERE m.id = NEW.meal_id AND ${IS_EATEN('m')}
      ON CONFLICT (brand_id, dish_id, store_id) DO UPDATE SET sold = sold + excluded.sold;
  END;
`

export default defineFamily({
  tables: TABLES + DISHES_SOLD,
  personal: {
    // The books of the shop.
    meal: { remark: '' },
  },
  beforeLeave: mustBeServed,
  onLeave: (db, memberId, now) => endMeals(db, 'member_id', memberId, now),
  onShopClosed: (db, brandId, now) => endMeals(db, 'brand_id', brandId, now),
  firstData(now) {
    // Shortly after midnight the guests of today came today too.
    const since = (minutes: number) => (minutes < DAY / 60_000 ? Math.max(now - minutes * 60_000, startOfDay(now)) : now - minutes * 60_000)
    return {
      meal: SAMPLE_MEALS.map(({ items, minutes, ...meal }) => ({
        ...meal,
        order_no: `${dayText(since(minutes)).replaceAll('-', '')}${String(meal.id).padStart(9, '0')}`,
        brand_id: SAMPLE_STORES.find(({ id }) => id === meal.store_id)!.brand_id,
        name: items.map(({ name }) => name).join('、'),
        final_amount: items.reduce((sum, { price, quantity }) => sum + price * quantity * 100, 0),
        created_at: since(minutes),
        paid_at: meal.status === MEAL.unpaid || meal.status === MEAL.cancelled ? null : since(minutes - 1),
        changed_at: since(minutes - 1),
      })),
      meal_item: SAMPLE_MEALS.flatMap(({ id: meal_id, items }) =>
        items.map(({ id: dish_id, name: item_name, price, picture, quantity }) => ({
          meal_id,
          dish_id,
          item_name,
          quantity,
          image: productImage(picture),
          total_price: price * quantity * 100,
        })),
      ),
    }
  },
  /** Whoever left without paying left the food too. */
  passTime(db, now) {
    for (const meal of db.all<Meal>(
      `SELECT m.* FROM meal m JOIN brand b ON b.id = m.brand_id WHERE ${isLeftAlone('b')} AND NOT ${HAS_STAFF} AND m.status < ${MEAL.done} AND NOT (m.status = ${MEAL.unpaid} AND m.charged)
        AND m.changed_at <= :since`,
      { since: now - PACE },
    )) {
      db.update('meal', meal.id, { status: meal.status + 1, changed_at: now })
      if (meal.status + 1 === MEAL.done) standUp(db, meal)
    }
    // Whoever has paid a part may still be at the counter.
    const forgotten = `SELECT * FROM meal WHERE status = ${MEAL.unpaid} AND created_at <= IIF(charged, :yesterday, :since)`
    for (const meal of db.all<Meal>(forgotten, { since: now - KEPT, yesterday: now - DAY })) {
      callOff(db, meal, now)
      tellEater(db, meal, '点的菜取消了', meal.charged ? '一天没有付清，储值已退回' : '下单一小时没有付款', now)
    }
  },
})
