/**
 * Money that members pay a brand in advance, apart from the book of gold eggs. It arrives when the provider says so, once, or
 * when staff took it at the counter, where it is spent too. The eggs that come with it are the owner's: they are set aside
 * while the payment is open.
 */
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { FEN_PER_EGG, PAY_WITHIN, shortAmount, yuan, yuanText } from '@/utils/money'
import { SAMPLE_COUNTER_MONEY } from '../samples/staff-log'
import { DAY, timeText } from '../time'
import { brandById, isPaused, isRun, mustBeOpen, type Brand } from '../brands/brands'
import { eggsToGive, tellGuest, watchTopUp } from './counter-watch'
import { balanceOf, book, takeBack } from '../eggs/ledger'
import { definePayable, payBack } from '../eggs/payments'
import { notify } from '../messages/notifications'
import { checkPause } from '../members/pauses'
import { worksFor } from '../staff/staff'
import { logReturn, logStaff, STAFF_ACT } from '../staff/staff-log'

/** How long a payment of which nothing was heard counts as on its way. */
const ON_ITS_WAY = 2 * 60_000
export const STORED_VALUE = 'stored_value'

/** Amounts in fen. */
export type Package = RowOf<typeof TABLES, 'stored_value_package'>

interface TopUp extends Omit<Package, 'recommended'> {
  member_id: number
  /** Who gives the eggs; 0 where the platform does. */
  owner_id: number
  /** Where it was paid at the counter, and who took it; 0 for what was paid in the app. */
  store_id: number
  staff_id: number
  created_at: number
  paid_at: number | null
  ended_at: number | null
}

interface Entry {
  id: number
  title: string
  principal: number
  bonus: number
  created_at: number
}

const balanceAt = (db: Database, brandId: number, memberId: number) =>
  db.one<{ principal: number; bonus: number }>(
    `SELECT COALESCE(SUM(principal), 0) AS principal, COALESCE(SUM(bonus), 0) AS bonus FROM stored_value_entry
    WHERE brand_id = :brandId AND member_id = :memberId`,
    { brandId, memberId },
  )!

export function accountAt(db: Database, brandId: number, memberId: number) {
  const { principal, bonus } = balanceAt(db, brandId, memberId)
  return { available_amount: yuan(principal + bonus), principal_balance: yuan(principal), bonus_balance: yuan(bonus), frozen_amount: 0 }
}

export const ENTRIES =
  'SELECT * FROM stored_value_entry WHERE brand_id = :brandId AND member_id = :memberId ORDER BY created_at DESC, id DESC'
export const entryRecord = ({ id, title, principal, bonus, created_at }: Entry) => ({
  id,
  title,
  created_at: timeText(created_at),
  principal_change: yuan(principal),
  bonus_change: yuan(bonus),
})

/** How the member's latest payment stands: nobody is asked to pay twice while it may still arrive. */
export function latestPayment(db: Database, brandId: number, memberId: number, now: number) {
  const found = db.one<{ status: string; order_id: number; created_at: number }>(
    `SELECT p.status, p.order_id, p.created_at FROM payment p JOIN stored_value_order o ON o.id = p.order_id
    WHERE p.order_type = '${STORED_VALUE}' AND p.member_id = :memberId AND o.brand_id = :brandId ORDER BY p.id DESC LIMIT 1`,
    { brandId, memberId },
  )
  const isOver = !found || (found.status === 'open' && found.created_at + ON_ITS_WAY <= now)
  return { latest_payment: isOver ? '' : found.status, latest_order_id: found?.order_id ?? 0 }
}

/** Only where somebody works who can charge it, and who stays. */
const allPackages = (db: Database, { id }: Brand) =>
  db.all<Package>(
    `SELECT p.* FROM stored_value_package p JOIN brand b ON b.id = p.brand_id WHERE b.id = :id AND ${isRun('b')}
      AND (b.owner_id > 0 OR EXISTS (SELECT 1 FROM brand_staff WHERE brand_id = b.id))
      AND NOT EXISTS (SELECT 1 FROM account_deletion d WHERE d.member_id = b.owner_id AND d.ended_at = 0) ORDER BY p.amount`,
    { id },
  )
/** What the brand can keep its word on now. What is set aside for this member already is there for the next choice in the app, which ends the last one. */
export function packagesOf(db: Database, brand: Brand, memberId = 0, isAtCounter = false): Package[] {
  if (isPaused(db, brand.id)) return []
  const openTopUps = isAtCounter ? [] : openOrders(db, 'member_id = :memberId AND brand_id = :brandId', { memberId, brandId: brand.id })
  const ownersEggs = balanceOf(db, brand.owner_id) + openTopUps.reduce((sum, { eggs }) => sum + eggs, 0)
  // The owner's eggs are for guests.
  const isColleague = memberId && worksFor(db, memberId, brand.id)
  return allPackages(db, brand)
    .map((each) => (isColleague ? { ...each, eggs: 0 } : each))
    .filter(({ eggs }) => !eggs || !brand.owner_id || ownersEggs >= eggs)
}
/** It has packages, but not the eggs for any of them, or takes nobody for now. */
export const isSoldOut = (db: Database, brand: Brand, memberId = 0) =>
  allPackages(db, brand).length > 0 && !packagesOf(db, brand, memberId).length

/** How many of them guests can't buy until the owner has more eggs. */
export const countStopped = (db: Database, brand: Brand): number =>
  isPaused(db, brand.id) ? 0 : allPackages(db, brand).length - packagesOf(db, brand, 0, true).length

/** Those that the staff can sell; where there are some, but none now, they hear why. */
export function packagesAtCounter(db: Database, brand: Brand, memberId?: number): Package[] {
  const packages = packagesOf(db, brand, memberId, true)
  if (packages.length || !allPackages(db, brand).length) return packages
  mustBeOpen(db, brand.id)
  return refuse(REFUSED.notNow, '店里的金蛋不够送了，请老板先充金蛋')
}

/** All of a member, or all at a brand. */
type Whose = { memberId: number } | { brandId: number }
const isOf = (whose: Whose) => ('memberId' in whose ? 'member_id = :memberId' : 'brand_id = :brandId')

/** What was paid in and not spent, by payment; the oldest is spent first. */
function unspentOf(db: Database, whose: Whose): (TopUp & { unspent: number; principal: number })[] {
  const topUps = db.all<TopUp & { later: number; principal: number }>(
    `SELECT o.*, SUM(amount) OVER (PARTITION BY member_id, brand_id ORDER BY paid_at DESC, id DESC) - amount AS later,
      (SELECT SUM(principal) FROM stored_value_entry e WHERE e.member_id = o.member_id AND e.brand_id = o.brand_id) AS principal
    FROM stored_value_order o WHERE ${isOf(whose)} AND paid_at IS NOT NULL
      AND NOT EXISTS (SELECT 1 FROM refund WHERE kind = '${STORED_VALUE}' AND order_id = o.id)`,
    whose,
  )
  return topUps
    .map((order) => ({ ...order, unspent: Math.min(order.amount, order.principal - order.later) }))
    .filter(({ unspent }) => unspent > 0)
}

/** Only the shop knows that money came over the counter, so it can't go back from here: neither the member's nor that of guests at the member's shops. */
function mustBeSpent(db: Database, memberId: number): void {
  const isHeld = (whose: Whose) => unspentOf(db, whose).some(({ staff_id }) => staff_id)
  if (isHeld({ memberId })) refuse(REFUSED.badRequest, '你到店充的储值还没用完，先到店花完，再注销账号')
  const shops = db.all<{ id: number }>('SELECT id FROM brand WHERE owner_id = :memberId', { memberId })
  if (shops.some(({ id }) => isHeld({ brandId: id }))) refuse(REFUSED.badRequest, '顾客到店充的储值还没用完，等他们花完再注销账号')
}

const topUpById = (db: Database, id: number) => db.one<TopUp>('SELECT * FROM stored_value_order WHERE id = :id', { id })!

/** The owner's eggs leave what was set aside: back to the owner, or on to the member. */
function release(db: Database, { id, owner_id, eggs }: TopUp, now: number): void {
  if (!owner_id || !eggs) return
  const row = { memberId: owner_id, kind: 'recharge', title: '会员储值送出的金蛋' } as const
  book(db, { ...row, amount: -eggs, account: 'frozen', source: `stored-value:${id}:released` }, now)
}

function end(db: Database, order: TopUp, now: number): void {
  db.update('stored_value_order', order.id, { ended_at: now })
  release(db, order, now)
  if (!order.owner_id || !order.eggs) return
  const source = `stored-value:${order.id}`
  book(
    db,
    {
      memberId: order.owner_id,
      amount: order.eggs,
      kind: 'refund',
      title: '会员没有完成储值',
      source: `${source}:back`,
      returns: source,
      brandId: order.brand_id,
    },
    now,
  )
}

const openOrders = (db: Database, condition: string, values: Record<string, number>) =>
  db.all<TopUp>(`SELECT * FROM stored_value_order WHERE paid_at IS NULL AND ended_at IS NULL AND ${condition}`, values)

/** A member has one open order at a brand: the next one ends it, or anybody could tie up all the owner's eggs. */
export function orderTopUp(db: Database, brand: Brand, packageId: number, memberId: number, now: number): number {
  return db.transaction(() => {
    for (const order of openOrders(db, 'member_id = :memberId AND brand_id = :brandId', { memberId, brandId: brand.id }))
      end(db, order, now)
    mustBeOpen(db, brand.id)
    const { amount, bonus, eggs } =
      packagesOf(db, brand, memberId).find(({ id }) => id === packageId) ?? refuse(REFUSED.notThere, '这个储值套餐已经下架')
    const id = db.insert('stored_value_order', {
      member_id: memberId,
      brand_id: brand.id,
      owner_id: brand.owner_id,
      amount,
      bonus,
      eggs,
      created_at: now,
    })
    if (brand.owner_id && eggs) {
      checkPause(
        db,
        `${brand.name}储值`,
        `SELECT created_at AS since, COALESCE(ended_at, paid_at) AS until, paid_at IS NOT NULL AS used FROM stored_value_order
        WHERE member_id = :memberId AND brand_id = :brandId AND staff_id = 0 AND eggs > 0 AND COALESCE(ended_at, paid_at) IS NOT NULL`,
        { memberId, brandId: brand.id },
        now,
      )
      const row = { memberId: brand.owner_id, kind: 'recharge', title: '会员储值送出的金蛋', brandId: brand.id } as const
      book(db, { ...row, amount: -eggs, source: `stored-value:${id}` }, now)
      book(db, { ...row, amount: eggs, account: 'frozen', source: `stored-value:${id}:held` }, now)
    }
    return id
  })
}

/**
 * For an account that closes, or a shop that does: unspent money goes back the way it came. So do the eggs that came with it, but
 * not those for what was spent, to whoever gave them, unless it is the shop that ends.
 */
function endTopUps(db: Database, whose: Whose, now: number): void {
  for (const order of openOrders(db, isOf(whose), whose)) end(db, order, now)
  for (const { id, unspent, amount, eggs, principal, staff_id, member_id: memberId, brand_id } of unspentOf(db, whose)) {
    if (staff_id) continue
    if ('brandId' in whose) {
      payBack(db, memberId, id, unspent, now, STORED_VALUE)
      const content = `「${brandById(db, brand_id).name}」的店铺关了，¥${shortAmount(yuan(unspent))} 会原路退回。`
      const route = `/pages/venue/brand/stored-value?brand_id=${brand_id}`
      notify(db, memberId, { category: 'order', title: '付款已退回', content, route, bizType: STORED_VALUE, bizId: brand_id }, now)
      continue
    }
    const source = `stored-value:${id}`
    takeBack(db, `${source}:gift`, '储值退款', now, source, Math.round((eggs * unspent) / amount))
    // Or new accounts could top up again and again for the eggs, or for those of meals that are then called off.
    const missing = db.value<number>(
      `SELECT TOTAL(IIF(source = :gift, owed, owed * :unspent * 1.0 / :principal)) FROM egg_debt WHERE source = :gift OR source IN
        (SELECT 'stored-value:spent:' || id || ':gift' FROM stored_value_entry WHERE member_id = :memberId AND brand_id = :brand_id)`,
      { gift: `${source}:gift`, unspent, principal, memberId, brand_id },
    )!
    const rest = unspent - Math.round(missing * FEN_PER_EGG)
    if (rest > 0) payBack(db, memberId, id, rest, now, STORED_VALUE)
  }
  db.run(
    `INSERT INTO stored_value_entry (member_id, brand_id, title, principal, bonus, created_at)
    SELECT member_id, brand_id, '储值退款', -SUM(principal), -SUM(bonus), :now FROM stored_value_entry
    WHERE ${isOf(whose)} GROUP BY member_id, brand_id HAVING SUM(principal + bonus) > 0`,
    { ...whose, now },
  )
}

/** Who is at the counter: the guest, the one who serves, and where. */
export interface Counter {
  brand: Brand
  storeId: number
  staffId: number
  memberId: number
}

/** Why they got eggs, in the words of the guest and in those of the owner. */
const GIFTS = {
  topUp: ['储值送的金蛋', '会员储值送出的金蛋'],
  payment: ['到店付款送的金蛋', '会员付款送出的金蛋'],
  venue: ['场地使用送的金蛋', '场地使用送出的金蛋'],
} as const

/** Eggs of the owner's for the guest, who may spend them but send them to nobody. A "transfer" takes only those that the owner may give away. */
export function giveAtCounter(
  db: Database,
  { brand, memberId }: Pick<Counter, 'brand' | 'memberId'>,
  eggs: number,
  reason: keyof typeof GIFTS,
  source: string,
  now: number,
  kind: 'recharge' | 'transfer' = 'recharge',
): void {
  const row = { kind, brandId: brand.id } as const
  const [title, ownersTitle] = GIFTS[reason]
  if (brand.owner_id) book(db, { ...row, title: ownersTitle, memberId: brand.owner_id, amount: -eggs, source }, now)
  book(db, { ...row, title, memberId, amount: eggs, bound: true, source: `${source}:gift` }, now)
}

/** Money over the counter. Returns what was paid, in fen. */
export function topUpAtCounter(db: Database, counter: Counter, packageId: number, now: number): number {
  return db.transaction(() => {
    const { brand, storeId: store_id, staffId: staff_id, memberId: member_id } = counter
    mustBeOpen(db, brand.id)
    const chosen =
      packagesOf(db, brand, member_id, true).find(({ id }) => id === packageId) ?? refuse(REFUSED.notThere, '这个储值套餐已经下架')
    const { amount, bonus, eggs } = chosen
    const place = { member_id, brand_id: brand.id, store_id, staff_id }
    const id = db.insert('stored_value_order', { ...place, owner_id: brand.owner_id, amount, bonus, eggs, created_at: now, paid_at: now })
    db.insert('stored_value_entry', { member_id, brand_id: brand.id, title: '到店充值', principal: amount, bonus, created_at: now })
    if (staff_id !== brand.owner_id) watchTopUp(db, counter, chosen, now)
    if (eggs) giveAtCounter(db, counter, eggs, 'topUp', `stored-value:${id}`, now)
    logStaff(db, { ...place, action_type: STAFF_ACT.topUp, title: '到店充值', amount, points: eggs }, now)
    const { principal, bonus: bonusBalance } = balanceAt(db, brand.id, member_id)
    tellGuest(db, counter, `到店充值 ${yuanText(yuan(amount))}`, principal + bonusBalance, eggs, now)
    return amount
  })
}

/** One for each whole yuan, in eggs and in growth. */
const earnedBy = (db: Database, brandId: number, memberId: number, amount: number) =>
  worksFor(db, memberId, brandId) ? 0 : Math.floor(yuan(amount))
const growBy = (db: Database, brandId: number, memberId: number, growth: number) =>
  void db.run('UPDATE brand_member SET growth = MAX(0, growth + :growth) WHERE brand_id = :brandId AND member_id = :memberId', {
    growth,
    brandId,
    memberId,
  })

/** Returns what is there. */
export function mustHave(db: Database, { brand, memberId }: Counter, amount: number) {
  const balance = balanceAt(db, brand.id, memberId)
  const total = balance.principal + balance.bonus
  if (amount > total) refuse(COUPON_REFUSED.valueShort, total ? `储值余额不够，还有 ${yuan(total)} 元` : '会员还没有储值')
  return { ...balance, total }
}

/**
 * Takes principal and bonus in the proportion of what is there. The owner's eggs come with it. `paidFor` names the bill, such as
 * "meal:7", so that the money can come back with it.
 */
export function charge(db: Database, counter: Counter, amount: number, now: number, paidFor = ''): { id: number; points: number } {
  return db.transaction(() => {
    const { brand, storeId: store_id, staffId: staff_id, memberId: member_id } = counter
    const { total, ...balance } = mustHave(db, counter, amount)
    const bonus = Math.round((amount * balance.bonus) / total)
    const entry = { member_id, brand_id: brand.id, title: '到店付款', principal: bonus - amount, bonus: -bonus, paid_for: paidFor }
    const id = db.insert('stored_value_entry', { ...entry, created_at: now })
    const earned = earnedBy(db, brand.id, member_id, amount)
    const points = earned && eggsToGive(db, counter, earned, now)
    if (points) giveAtCounter(db, counter, points, 'payment', `stored-value:spent:${id}`, now)
    growBy(db, brand.id, member_id, earned)
    logStaff(
      db,
      { member_id, store_id, staff_id, brand_id: brand.id, action_type: STAFF_ACT.consume, title: '到店付款', amount, points },
      now,
    )
    tellGuest(db, counter, `到店付款 ${yuanText(yuan(amount))}`, total - amount, points, now)
    return { id, points }
  })
}

/** All that was charged for what is not had. Older charges don't say what they were for: there `chargeId` names the one. */
export function returnCharges(
  db: Database,
  { member_id, brand_id }: Record<'member_id' | 'brand_id', number>,
  paidFor: string,
  now: number,
  chargeId = 0,
): void {
  const charges = db.all<{ id: number }>(
    'SELECT id FROM stored_value_entry WHERE member_id = :member_id AND brand_id = :brand_id AND (paid_for = :paidFor OR id = :chargeId)',
    { member_id, brand_id, paidFor, chargeId },
  )
  for (const charge of charges) returnCharge(db, charge.id, now)
}

/** For what was charged and then not had: the money is there again, and the eggs go back to the owner. */
export function returnCharge(db: Database, id: number, now: number): void {
  const { member_id, brand_id, principal, bonus, created_at } = db.one<Entry & { member_id: number; brand_id: number }>(
    'SELECT * FROM stored_value_entry WHERE id = :id',
    { id },
  )!
  db.insert('stored_value_entry', { member_id, brand_id, title: '储值退回', principal: -principal, bonus: -bonus, created_at: now })
  // A bill can end twice: a coupon pays for it instead, and then the kitchen calls it off.
  db.run("UPDATE stored_value_entry SET paid_for = paid_for || ':returned' WHERE id = :id", { id })
  growBy(db, brand_id, member_id, -earnedBy(db, brand_id, member_id, -principal - bonus))
  const source = `stored-value:spent:${id}`
  const points = db.value<number>('SELECT amount FROM ledger WHERE source = :gift', { gift: `${source}:gift` }) ?? 0
  logReturn(db, { brand_id, member_id, created_at, amount: -principal - bonus, points }, now)
  takeBack(db, `${source}:gift`, '储值退回', now, source)
}

definePayable(STORED_VALUE, {
  due: (db, id, memberId, now) => {
    const order = topUpById(db, id)
    if (order?.member_id !== memberId) return refuse(REFUSED.orderMissing, '订单不存在')
    if (order.paid_at) return refuse(REFUSED.notNow, '订单已经支付')
    return order.ended_at || order.created_at + PAY_WITHIN <= now ? refuse(REFUSED.notNow, '订单已结束，请重新储值') : order.amount
  },
  paid: (db, id, now) => {
    const order = topUpById(db, id)
    const { member_id, brand_id, amount, bonus, eggs } = order
    db.update('stored_value_order', id, { paid_at: now })
    db.insert('stored_value_entry', { member_id, brand_id, title: '会员储值', principal: amount, bonus, created_at: now })
    release(db, order, now)
    const gift = { memberId: member_id, amount: eggs, kind: 'recharge', title: '储值送的金蛋', bound: true, brandId: brand_id } as const
    if (eggs) book(db, { ...gift, source: `stored-value:${id}:gift` }, now)
  },
})

const TABLES = `
  CREATE TABLE stored_value_package (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, amount INTEGER NOT NULL, bonus INTEGER NOT NULL, eggs INTEGER NOT NULL, recommended INTEGER NOT NULL);
  CREATE TABLE stored_value_order (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, brand_id INTEGER NOT NULL, owner_id INTEGER NOT NULL, amount INTEGER NOT NULL,
    bonus INTEGER NOT NULL, eggs INTEGER NOT NULL, store_id INTEGER NOT NULL DEFAULT 0, staff_id INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL, paid_at INTEGER, ended_at INTEGER);
  CREATE INDEX stored_value_open ON stored_value_order (created_at) WHERE paid_at IS NULL AND ended_at IS NULL;
  CREATE INDEX stored_value_payer ON stored_value_order (member_id);
  CREATE INDEX stored_value_shop ON stored_value_order (brand_id);
  CREATE TABLE stored_value_entry (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, brand_id INTEGER NOT NULL, title TEXT NOT NULL, principal INTEGER NOT NULL, bonus INTEGER NOT NULL,
    paid_for TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL);
  CREATE INDEX stored_value_member ON stored_value_entry (member_id, brand_id);
`

export default defineFamily({
  notices: { counter: { kind: 'shop' }, stored_value: { kind: 'visit' } },
  tables: TABLES,
  personal: {
    // The books of the shop.
    stored_value_order: 'keep',
    // Settled when all else has ended: eggs that came back with other things were not spent.
    stored_value_entry: (db, memberId, now) => endTopUps(db, { memberId }, now),
  },
  onShopClosed: (db, brandId, now) => endTopUps(db, { brandId }, now),
  beforeLeave: mustBeSpent,
  firstData: (now) => ({
    stored_value_package: [4, 7].flatMap((brand_id) =>
      [
        [10_000, 0, 100],
        [30_000, 1500, 300],
        [50_000, 4000, 500],
      ].map(([amount, bonus, eggs], i) => ({ id: brand_id * 10 + i, brand_id, amount, bonus, eggs, recommended: Number(i === 1) })),
    ),
    stored_value_order: [
      ...SAMPLE_COUNTER_MONEY.filter(({ principal }) => principal > 0).map(
        ({ member_id, staff_id, store_id, principal, bonus, points, ago }) => ({
          member_id,
          staff_id,
          store_id,
          bonus,
          brand_id: 7,
          owner_id: 7,
          amount: principal,
          eggs: points,
          created_at: now - ago,
          paid_at: now - ago,
        }),
      ),
      {
        member_id: 1,
        staff_id: 0,
        store_id: 0,
        bonus: 500,
        brand_id: 1,
        owner_id: 0,
        amount: 10_000,
        eggs: 0,
        created_at: now - 31 * DAY,
        paid_at: now - 31 * DAY,
      },
    ],
    stored_value_entry: [
      ...[['会员储值', 10_000, 500, 31] as const, ['到店付款', -3800, -190, 12] as const, ['到店付款', -2600, -130, 3] as const].map(
        ([title, principal, bonus, days]) => ({ member_id: 1, brand_id: 1, title, principal, bonus, created_at: now - days * DAY }),
      ),
      ...SAMPLE_COUNTER_MONEY.map(({ member_id, principal, bonus, ago }) => ({
        member_id,
        principal,
        bonus,
        brand_id: 7,
        title: principal > 0 ? '到店充值' : '到店付款',
        created_at: now - ago,
      })),
    ],
  }),
  passTime: (db, now) =>
    db.transaction(() => openOrders(db, 'created_at <= :since', { since: now - PAY_WITHIN }).forEach((order) => end(db, order, now))),
})
