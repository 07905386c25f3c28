/**
 * Tables and rooms that a shop's guests use by the hour. A session begins with a scan and runs on the server's clock; the end
 * button stops it, and it is over once paid, in the app or at the counter. One that nobody ends stops by itself when the shop
 * closes. Whether a venue is in use follows from its sessions.
 */
import type { VenueOrderRecord, VenueRecord, VenueSessionSummary } from '@/api/modules/venue'
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { fen, yuan } from '@/utils/money'
import { SAMPLE_SESSIONS, SAMPLE_VENUES } from '../samples/venues'
import { DAY, dayText, HOUR, MINUTE, momentOf, startOfDay, timeText } from '../time'
import { brandById, isOpen, onlyStore, type Store } from '../brands/brands'
import { couponDiscount, returnUsedCoupon, unspentCoupons, type HeldCoupon } from '../coupons/coupon-use'
import { couponById } from '../coupons/coupons'
import { memberById } from '../members/members'
import { tellOwner } from '../messages/shop-notices'
import { notify } from '../messages/notifications'
import { definePayable } from '../eggs/payments'
import { merchantOf, worksFor } from '../staff/staff'
import { logStaff, STAFF_ACT } from '../staff/staff-log'
import { giveAtCounter, returnCharges } from '../memberships/stored-value'
import { eggRule, eggsFor, FIRST_EGGS } from './venue-eggs'
import { SESSION } from '@/api/codes/venue'

export const VENUE_SESSION = 'venue_session'
export const AT_COUNTER = '到店付款'
const BY_STORED_VALUE = '储值付款'
const BY_COUPON = '用券付款'
/** No table costs more in an hour; in yuan. */
const HIGHEST_RATE = 1000
/** Where no closing time is known. */
const LONGEST = 8 * HOUR

export const VENUE_TYPES = [
  { id: 9, type_name: '台球' },
  { id: 8, type_name: '棋牌桌游' },
  { id: 5, type_name: '餐饮' },
]
/** Those that are paid by the hour. */
const BY_THE_HOUR = [8, 9]

export interface Venue extends RowOf<typeof TABLES, 'venue'> {
  /** In fen; 0 is free. */
  hourly_rate: number
}

export interface Session extends RowOf<typeof TABLES, 'venue_session'> {
  status: (typeof SESSION)[keyof typeof SESSION]
  /** As it was when the session began. */
  hourly_rate: number
  /** When the shop closes, as it was when the session began; 0 in older data. */
  closes_at: number
  /** 0 while it runs. What has ended and is still open waits for its money. */
  ended_at: number
  /** 0 unless it was paid, or cost nothing. */
  closed_at: number
  /** What stored value has paid of `amount`, in fen: that was income when it was paid in. */
  charged: number
  /** What a coupon took off, in fen; `amount` is without it. */
  discount: number
  coupon_id: number
}

const typeName = (id: number) => VENUE_TYPES.find((type) => type.id === id)?.type_name ?? ''

/** In SQL: somebody sits there. */
export const IN_USE = `EXISTS (SELECT 1 FROM venue_session s WHERE s.venue_id = venue.id AND s.status = ${SESSION.open} AND s.ended_at = 0)`

export const venueRecord = (venue: Venue & { in_use: number }): VenueRecord => ({
  id: venue.id,
  venue_type_id: venue.type_id,
  venue_type_name: typeName(venue.type_id),
  venue_name: venue.name,
  venue_no: venue.no,
  capacity: venue.capacity,
  hourly_rate: venue.hourly_rate ? yuan(venue.hourly_rate) : null,
  description: venue.description,
  status: venue.in_use ? 2 : venue.is_enabled,
  is_enabled: venue.is_enabled,
})

/** What a merchant typed. A rate that the form does not show for this type is nobody's price. */
export function checkedVenue(type_id: number, rate: number) {
  if (!typeName(type_id)) refuse(REFUSED.badRequest, '请选择场地类型')
  if (!BY_THE_HOUR.includes(type_id)) return { type_id, hourly_rate: 0 }
  if (!(rate > 0)) refuse(REFUSED.badRequest, '请填写每小时的价格')
  return rate > HIGHEST_RATE ? refuse(REFUSED.badRequest, `每小时最多 ${HIGHEST_RATE} 元`) : { type_id, hourly_rate: fen(rate) }
}

/** Closed shops have no venues, and one that is disabled takes nobody new. */
export const venueById = (db: Database, id: number): Venue =>
  db.one<Venue>('SELECT * FROM venue WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '没有找到这个场地')

const sessionById = (db: Database, id: number) => db.one<Session>('SELECT * FROM venue_session WHERE id = :id', { id })

const manages = (db: Database, { brand_id }: Pick<Session, 'brand_id'>, memberId: number) => merchantOf(db, memberId)?.id === brand_id

/** One's own, or one at a venue of one's shop; all others are answered like one that does not exist. */
export function sessionFor(db: Database, id: number, memberId: number): Session {
  const session = sessionById(db, id)
  return session && (session.member_id === memberId || manages(db, session, memberId))
    ? session
    : refuse(REFUSED.orderMissing, '订单不存在')
}

const openSession = (db: Database, memberId: number) =>
  db.one<Session>(`SELECT * FROM venue_session WHERE member_id = :memberId AND status = ${SESSION.open}`, { memberId })

const isFirst = (db: Database, { id: venueId }: Pick<Venue, 'id'>, memberId: number) =>
  !db.has(`SELECT 1 FROM venue_session WHERE venue_id = :venueId AND member_id = :memberId AND status = ${SESSION.completed}`, {
    venueId,
    memberId,
  })

/** Why this member can't begin here now; nothing where they can. */
function obstacleAt(db: Database, venue: Venue, memberId: number, now: number): string {
  const ownSession = openSession(db, memberId)
  if (ownSession) return ownSession.ended_at ? '上一场还没有付款，付完再开始' : '你在别处还有一场没结束，先去结束'
  if (!venue.is_enabled) return '这个场地暂时不开放'
  const stores = db.all<Store>('SELECT * FROM store WHERE brand_id = :brand_id', { brand_id: venue.brand_id })
  if (stores.length && stores.every(({ is_paused }) => is_paused)) return '店家暂停营业，过些时候再来'
  if (stores.length && !stores.some((store) => isOpen(store, now))) return '店打烊了，开门以后再来'
  return db.has(`SELECT 1 FROM venue WHERE id = :id AND ${IN_USE}`, { id: venue.id }) ? '这里刚刚有人在用了，换一个吧' : ''
}

/** What a scan shows before anything begins. */
export function scanInfo(db: Database, venue: Venue, memberId: number, now: number) {
  const session = openSession(db, memberId)
  // One that has ended and isn't paid for is in the way here as anywhere.
  const isHere = session?.venue_id === venue.id && !session.ended_at
  const isNew = isFirst(db, venue, memberId)
  const { first, perYuan, most } = eggRule(db, { brand: brandById(db, venue.brand_id), memberId, isFirst: isNew }, now)
  const { name, no, capacity, type_id, hourly_rate } = venue
  return {
    venue: {
      name,
      no,
      capacity,
      type: typeName(type_id),
      venue_type_id: type_id,
      hourly_rate: hourly_rate ? yuan(hourly_rate) : null,
      is_free: !hourly_rate,
    },
    points_rule: { first_scan_points: first, consume_points_per_yuan: hourly_rate ? perYuan : 0, most_points: most },
    is_first_scan: isNew,
    order: isHere ? { id: session.id, order_no: session.order_no } : null,
    obstacle: isHere ? '' : obstacleAt(db, venue, memberId, now),
    open_order: session ? { id: session.id, order_no: session.order_no } : null,
  }
}

/**
 * A venue holds one session, and a member has one: a second start answers the first. It never costs more by the hour than the member
 * was shown, in fen.
 */
export function startSession(db: Database, venueId: number, memberId: number, now: number, shownRate = Infinity): number {
  return db.transaction(() => {
    const venue = venueById(db, venueId)
    const ownSession = openSession(db, memberId)
    if (ownSession && !ownSession.ended_at && ownSession.venue_id === venueId) return ownSession.id
    const obstacle = obstacleAt(db, venue, memberId, now)
    if (obstacle) refuse(REFUSED.conflict, obstacle)
    const { brand_id, hourly_rate } = venue
    if (hourly_rate > shownRate) refuse(REFUSED.priceChanged, '价格刚刚变了，看看新的价格再下单')
    const id = db.insert('venue_session', {
      order_no: '',
      venue_id: venueId,
      brand_id,
      member_id: memberId,
      hourly_rate,
      started_at: now,
      closes_at: lastClosing(db, brand_id, now),
    })
    db.update('venue_session', id, { order_no: orderNo(id, now) })
    return id
  })
}
const orderNo = (id: number, now: number) => `V${dayText(now).replaceAll('-', '')}${String(id).padStart(5, '0')}`

/** Each minute that has begun counts. */
function priceOf(hourlyRate: number, from: number, to: number) {
  const minutes = Math.max(1, Math.ceil((to - from) / MINUTE))
  return { minutes, amount: Math.round((hourlyRate * minutes) / 60) }
}

/** When the last of the shop's stores closes that are open at this time; 0 where none is. */
function lastClosing(db: Database, brandId: number, start: number): number {
  const closings = db
    .all<Store>('SELECT * FROM store WHERE brand_id = :brandId', { brandId })
    // A pause keeps new guests out; who sits there still goes at the usual hour.
    .filter((store) => isOpen({ ...store, is_paused: 0 }, start))
    .map(({ closes }) => momentOf(`${dayText(start)} ${closes}:00`))
    .map((closing) => (closing > start ? closing : closing + DAY))
  return Math.max(0, ...closings)
}

/** When a session ends at the latest, or nobody would notice how long it runs. Later hours count at once, shorter ones for the next guests. */
const endsBy = (db: Database, { brand_id, started_at, closes_at }: Session): number =>
  Math.min(started_at + LONGEST, Math.max(closes_at, lastClosing(db, brand_id, started_at)) || Infinity)

const dueOf = ({ amount, charged }: Session) => amount - charged

/** What a guest owes at a shop for a table or room; `due` still grows while its clock runs. */
export function owedSession(db: Database, brandId: number, memberId: number, now: number) {
  const session = openSession(db, memberId)
  if (!session?.hourly_rate || session.brand_id !== brandId) return undefined
  return { ...session, due: amountBy(db, session, now) - session.charged, name: venueById(db, session.venue_id).name }
}

/** Stored value has paid for a session, or for a part of it; its own eggs came with it. */
export function chargeSession(db: Database, session: Session, amount: number, now: number): void {
  if (!session.ended_at) refuse(REFUSED.notNow, '场地还在计时，结束后再扣')
  const charged = session.charged + amount
  db.update('venue_session', session.id, { charged })
  if (charged === session.amount) complete(db, { ...session, charged }, BY_STORED_VALUE, now)
}

/** A coupon that is used up makes cheaper what the guest has ended there and not paid for, or is kept for it. Nothing where they owe nothing. */
export function takeOffSession(db: Database, heldId: number, now: number) {
  const { coupon_id, member_id } = db.one<HeldCoupon>('SELECT * FROM held_coupon WHERE id = :heldId', { heldId })!
  const coupon = couponById(db, coupon_id)
  const session = owedSession(db, coupon.brand_id, member_id, now)
  if (!session) return undefined
  if (!session.ended_at) refuse(REFUSED.notNow, '场地还在计时，结束后再用这张券')
  const discount = session.coupon_id ? 0 : Math.min(session.due, couponDiscount(coupon, session, session.amount))
  if (!discount) refuse(REFUSED.notNow, '现在这一单用不上这张券，付清这一单再用')
  const cheaper = { discount, coupon_id: heldId, amount: session.amount - discount }
  db.update('venue_session', session.id, cheaper)
  const due = session.due - discount
  if (!due) complete(db, { ...session, ...cheaper }, BY_COUPON, now)
  return { name: `${session.name} 的场地费`, discount, due }
}

/** What a session comes to that ends now, or ended when the shop closed: with the first coupon kept for it that takes something off. */
function billAt(db: Database, session: Session, now: number) {
  const ended_at = Math.min(now, endsBy(db, session))
  const { minutes, amount } = priceOf(session.hourly_rate, session.started_at, ended_at)
  const discountOf = ({ coupon_id }: HeldCoupon) => Math.min(amount, couponDiscount(couponById(db, coupon_id), session, amount))
  // Some sessions end after midnight.
  const coupon = unspentCoupons(db, session.member_id, session.brand_id, session.started_at).find((ownCoupon) => discountOf(ownCoupon) > 0)
  const discount = coupon ? discountOf(coupon) : 0
  return { ended_at, minutes, discount, amount: amount - discount, coupon_id: coupon?.id ?? 0 }
}

/** Stops the clock, once. */
function stop(db: Database, session: Session, now: number): Session {
  if (session.ended_at) return session
  const stopped = billAt(db, session, now)
  db.update('venue_session', session.id, stopped)
  return { ...session, ...stopped }
}

/** The eggs come out of the merchant's account, as at the counter. Returns how many; `staffId` has taken the money there. */
function complete(db: Database, session: Session, payType: string, now: number, staffId = 0): number {
  const { id, venue_id, brand_id, member_id } = session
  const brand = brandById(db, brand_id)
  const visit = { brand, memberId: member_id, isFirst: isFirst(db, { id: venue_id }, member_id) }
  const { first, most } = eggRule(db, visit, now, staffId)
  const spent = Math.min(eggsFor(dueOf(session)), most - first)
  const eggs = first + spent
  db.update('venue_session', id, { status: SESSION.completed, closed_at: now, pay_type: payType, first_points: first, spent_points: spent })
  if (eggs) giveAtCounter(db, visit, eggs, 'venue', `venue-session:${id}`, now, 'transfer')
  if (eggs && staffId) {
    const place = { brand_id, store_id: onlyStore(db, brand_id), staff_id: staffId }
    logStaff(db, { ...place, member_id, action_type: STAFF_ACT.gift, title: '场地使用送的金蛋', amount: 0, points: eggs }, now)
  }
  return eggs
}

const mustBeOpen = ({ status }: Session) => {
  if (status === SESSION.cancelled) refuse(REFUSED.orderCancelled, '这一场已经取消了')
}

/** The member's end button. What costs nothing is over at once; false while money is due. */
export const endSession = (db: Database, id: number, memberId: number, now: number): boolean =>
  db.transaction(() => {
    const session = sessionById(db, id)
    if (session?.member_id !== memberId) return refuse(REFUSED.orderMissing, '订单不存在')
    mustBeOpen(session)
    if (session.status === SESSION.completed) return true
    const stopped = stop(db, session, now)
    if (stopped.amount) return false
    complete(db, stopped, '', now)
    return true
  })

/** The merchant's word that it was paid at the counter, or that it costs nothing. */
export const closeAtCounter = (db: Database, id: number, memberId: number, isPaid: boolean, now: number): void =>
  db.transaction(() => {
    const session = sessionFor(db, id, memberId)
    if (!manages(db, session, memberId)) refuse(REFUSED.barred, '这要请店里的人来做')
    if (session.status !== SESSION.open) refuse(REFUSED.conflict, '这一场已经结束了')
    const { name } = venueById(db, session.venue_id)
    const due = amountBy(db, session, now)
    const isOwner = brandById(db, session.brand_id).owner_id === memberId
    if (!isPaid && due && !isOwner && session.member_id === memberId) refuse(REFUSED.barred, '自己的账要请老板来取消')
    if (isPaid) {
      const stopped = stop(db, session, now)
      tellTaken(db, stopped, memberId, name, complete(db, stopped, AT_COUNTER, now, memberId), now)
    } else {
      cancel(db, session, now)
      const content = `${memberById(db, memberId).nickname}取消了「${name}」的 ${yuan(due)} 元，客人不用付。`
      if (due && !isOwner) tellShop(db, session, '有一场不收费了', content, now, memberId)
    }
    if (isPaid) tell(db, session, '场地已结账', `「${name}」已在店里结账。`, now)
    else tellCancelled(db, session, now)
  })

const PAGE = '/pages/venue/order-detail'
const tell = (db: Database, { id, member_id }: Session, title: string, content: string, now: number) =>
  notify(db, member_id, { category: 'order', title, content, route: `${PAGE}?id=${id}`, bizType: VENUE_SESSION, bizId: id }, now)

const tellCancelled = (db: Database, session: Session, now: number) =>
  tell(db, session, '场地订单已取消', `「${venueById(db, session.venue_id).name}」的这一场取消了，不收费。`, now)

function tellShop(db: Database, { id, brand_id }: Session, title: string, content: string, now: number, from = 0): void {
  const route = `${PAGE}?id=${id}&from=merchant`
  tellOwner(db, brand_id, { category: 'order', title, content, route, from }, now)
}

/** Money that others took, and eggs that they gave away. */
function tellTaken(db: Database, session: Session, staffId: number, name: string, eggs: number, now: number): void {
  if (brandById(db, session.brand_id).owner_id === staffId) return
  const [who, sum] = [memberById(db, staffId).nickname, yuan(dueOf(session))]
  const content = eggs
    ? `${who}在店里收了「${name}」的 ${sum} 元，送出 ${eggs} 枚金蛋。`
    : `${who}在店里收了「${name}」的 ${sum} 元，没有送金蛋。`
  tellShop(db, session, '场地在店里收款了', content, now, staffId)
}

/** The shop takes nobody new: whoever still sits there isn't thrown out. */
export function tellRunning(db: Database, { id: brandId }: { id: number }, title: string, now: number): void {
  const running = `SELECT * FROM venue_session WHERE brand_id = :brandId AND status = ${SESSION.open} AND ended_at = 0`
  for (const session of db.all<Session>(running, { brandId }))
    tell(db, session, title, `「${venueById(db, session.venue_id).name}」还在计时，用完记得点结束，最晚打烊时自动停。`, now)
}

/** Whoever forgot to end a session pays until the shop closed, and the table is free. */
function endForgotten(db: Database, now: number): void {
  for (const session of db.all<Session>(`SELECT * FROM venue_session WHERE status = ${SESSION.open} AND ended_at = 0`)) {
    if (endsBy(db, session) > now) continue
    db.transaction(() => {
      const stopped = stop(db, session, now)
      const { name } = venueById(db, session.venue_id)
      if (!stopped.amount) complete(db, stopped, '', now)
      const content = stopped.amount
        ? `「${name}」的计时已经停了，要付 ${yuan(stopped.amount)} 元。`
        : `「${name}」的计时已经停了，不收费。`
      tell(db, session, '这一场自动结束了', content, now)
      if (!stopped.amount) return
      const owed = `「${name}」的计时自动停了，客人要付 ${yuan(stopped.amount)} 元。`
      // The money is taken there.
      const route = '/pages/venue/orders'
      tellOwner(db, session.brand_id, { category: 'order', title: '有一场还没付款', content: owed, route }, now)
    })
  }
}

function cancel(db: Database, session: Session, now: number): void {
  const { id, ended_at } = session
  returnCharges(db, session, `${VENUE_SESSION}:${id}`, now)
  if (session.coupon_id) returnUsedCoupon(db, session.coupon_id, now)
  const over = { status: SESSION.cancelled, ended_at: ended_at || now, closed_at: now }
  db.update('venue_session', id, { ...over, minutes: 0, amount: 0, charged: 0, discount: 0 })
}

/** What runs by the hour or has ended unpaid is the shop's money. */
function mustBePaid(db: Database, memberId: number): void {
  if (openSession(db, memberId)?.hourly_rate) refuse(REFUSED.badRequest, '你有一场场地费还没付，先结束并付款，再注销账号')
  const owed = `SELECT 1 FROM venue_session s JOIN brand b ON b.id = s.brand_id WHERE b.owner_id = :memberId AND s.status = ${SESSION.open} AND s.hourly_rate`
  if (db.has(owed, { memberId })) refuse(REFUSED.badRequest, '客人还有场地费没付，先结账或取消，再注销账号')
}

/** Whoever leaves for good, or a shop that closes, leaves no table taken. */
export function endVenueSessions(db: Database, of: { memberId: number } | { brandId: number }, now: number): void {
  const condition = 'memberId' in of ? 'member_id = :memberId' : 'brand_id = :brandId'
  if ('brandId' in of) db.run('UPDATE venue SET is_enabled = 0 WHERE brand_id = :brandId', of)
  for (const session of db.all<Session>(`SELECT * FROM venue_session WHERE status = ${SESSION.open} AND ${condition}`, of)) {
    cancel(db, session, now)
    if ('brandId' in of) tellCancelled(db, session, now)
  }
}

export function summaryOf(db: Database, session: Session): VenueSessionSummary {
  const { minutes, amount, first_points, spent_points, brand_id, member_id } = session
  const earns = session.status === SESSION.completed && !worksFor(db, member_id, brand_id)
  const { name, type_id } = venueById(db, session.venue_id)
  return {
    venue_name: name,
    venue_type_id: type_id,
    duration_minutes: minutes,
    amount: yuan(amount),
    actual_amount: session.closed_at ? yuan(amount) : 0,
    points_deducted: 0,
    points_earned: first_points + spent_points,
    first_scan_points: first_points,
    consume_points: spent_points,
    points_missed: earns ? eggsFor(dueOf(session)) - spent_points : 0,
  }
}

function payText({ pay_type, amount, charged, discount }: Session): string {
  const part = charged && charged < amount && `储值付了 ${yuan(charged)} 元`
  return [pay_type, pay_type !== BY_COUPON && discount && `用券减了 ${yuan(discount)} 元`, part].filter(Boolean).join('，')
}

/** What it comes to so far, while its clock runs, stored value included. */
const amountBy = (db: Database, session: Session, now: number): number =>
  session.status === SESSION.open && !session.ended_at ? billAt(db, session, now).amount : session.amount

export const sessionRecord = (db: Database, session: Session, memberId: number, now: number): VenueOrderRecord => ({
  ...summaryOf(db, session),
  // What is still to pay: whoever takes the money reads it here.
  amount: yuan(amountBy(db, session, now) - (session.status === SESSION.open ? session.charged : 0)),
  id: session.id,
  order_no: session.order_no,
  user_name: memberById(db, session.member_id).nickname,
  order_status: session.status,
  pay_status: Number(session.status === SESSION.completed),
  pay_type: payText(session),
  start_time: timeText(session.started_at),
  end_time: session.ended_at ? timeText(session.ended_at) : '',
  created_at: timeText(session.started_at),
  is_free: !session.hourly_rate,
  can_manage: manages(db, session, memberId),
})

/** What has been paid today. */
export function statsOf(db: Database, venueId: number, now: number) {
  const sums = db.one<Record<'sessions' | 'amount' | 'minutes' | 'points', number>>(
    `SELECT COUNT(*) AS sessions, COALESCE(SUM(amount - charged), 0) AS amount, COALESCE(ROUND(AVG(minutes)), 0) AS minutes,
      COALESCE(SUM(first_points + spent_points), 0) AS points
    FROM venue_session WHERE venue_id = :venueId AND status = ${SESSION.completed} AND closed_at >= :since`,
    { venueId, since: startOfDay(now) },
  )!
  return { order_count: sums.sessions, total_amount: yuan(sums.amount), avg_duration: sums.minutes, points_earned: sums.points }
}

definePayable(VENUE_SESSION, {
  due: (db, id, memberId) => {
    const session = sessionById(db, id)
    if (session?.member_id !== memberId) return refuse(REFUSED.orderMissing, '订单不存在')
    mustBeOpen(session)
    if (session.status === SESSION.completed) return refuse(REFUSED.notNow, '订单已经支付')
    return session.ended_at ? dueOf(session) : refuse(REFUSED.notNow, '先结束使用，再付款')
  },
  paid: (db, id, now) => {
    const session = sessionById(db, id)!
    const eggs = complete(db, session, '微信支付', now)
    const content = `「${venueById(db, session.venue_id).name}」收到 ${yuan(dueOf(session))} 元${eggs ? `，送出 ${eggs} 枚金蛋` : ''}。`
    tellShop(db, session, '客人付了场地的钱', content, now)
  },
})

const TABLES = `
  CREATE TABLE venue (
    id INTEGER PRIMARY KEY AUTOINCREMENT, brand_id INTEGER NOT NULL, type_id INTEGER NOT NULL, name TEXT NOT NULL, no TEXT NOT NULL,
    capacity INTEGER NOT NULL, hourly_rate INTEGER NOT NULL, description TEXT NOT NULL, is_enabled INTEGER NOT NULL);
  CREATE INDEX venue_brand ON venue (brand_id);
  CREATE TABLE venue_session (
    id INTEGER PRIMARY KEY AUTOINCREMENT, order_no TEXT NOT NULL, venue_id INTEGER NOT NULL, brand_id INTEGER NOT NULL, member_id INTEGER NOT NULL,
    status INTEGER NOT NULL DEFAULT 0, hourly_rate INTEGER NOT NULL, started_at INTEGER NOT NULL, closes_at INTEGER NOT NULL DEFAULT 0, ended_at INTEGER NOT NULL DEFAULT 0,
    minutes INTEGER NOT NULL DEFAULT 0, amount INTEGER NOT NULL DEFAULT 0, charged INTEGER NOT NULL DEFAULT 0, discount INTEGER NOT NULL DEFAULT 0,
    coupon_id INTEGER NOT NULL DEFAULT 0, closed_at INTEGER NOT NULL DEFAULT 0, pay_type TEXT NOT NULL DEFAULT '',
    first_points INTEGER NOT NULL DEFAULT 0, spent_points INTEGER NOT NULL DEFAULT 0);
  CREATE UNIQUE INDEX venue_session_running ON venue_session (venue_id) WHERE status = 0 AND ended_at = 0;
  CREATE UNIQUE INDEX venue_session_open ON venue_session (member_id) WHERE status = 0;
  CREATE INDEX venue_session_brand ON venue_session (brand_id);
  CREATE INDEX venue_session_member ON venue_session (member_id);
`

export default defineFamily({
  notices: { [VENUE_SESSION]: { kind: 'visit' } },
  passTime: endForgotten,
  pays: `SELECT s.member_id, s.first_points + s.spent_points AS eggs FROM venue_session s JOIN brand b ON b.id = s.brand_id
    WHERE b.owner_id = :memberId AND s.closed_at >= :since`,
  tables: TABLES,
  personal: {
    // The books of the shop.
    venue_session: 'keep',
  },
  beforeLeave: mustBePaid,
  onLeave: (db, memberId, now) => endVenueSessions(db, { memberId }, now),
  onShopClosed: (db, brandId, now) => endVenueSessions(db, { brandId }, now),
  firstData: (now) => ({
    venue: SAMPLE_VENUES,
    venue_session: SAMPLE_SESSIONS.map(({ venue, member, ago, minutes = 0, status, isFirst = false }, index) => {
      const { brand_id, hourly_rate } = SAMPLE_VENUES.find(({ id }) => id === venue)!
      const started_at = now - ago
      const ended_at = minutes ? started_at + minutes * MINUTE : 0
      const isPaid = status === SESSION.completed
      const amount = ended_at && status !== SESSION.cancelled ? priceOf(hourly_rate, started_at, ended_at).amount : 0
      return {
        brand_id,
        hourly_rate,
        status,
        started_at,
        ended_at,
        amount,
        id: index + 1,
        order_no: orderNo(index + 1, started_at),
        venue_id: venue,
        member_id: member,
        minutes: amount ? minutes : 0,
        closed_at: status ? ended_at : 0,
        pay_type: isPaid ? '微信支付' : '',
        first_points: isPaid && isFirst ? FIRST_EGGS : 0,
        spent_points: isPaid ? Math.floor(yuan(amount)) : 0,
      }
    }),
  }),
})
