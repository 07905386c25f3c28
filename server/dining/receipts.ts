/**
 * Gold eggs for a meal: the guest sends the slip. Each picture and each order number counts once, whoever sends it. Pictures are
 * easily forged. Where an owner pays, a person looks at what can't be read well, is large, is the second of a day or comes from a
 * guest whom the shop hasn't seen. Nobody looks where the shop is left alone: there one slip a day is paid, up to a limit.
 */
import { createHash } from 'node:crypto'
import { setImmediate as nextRound } from 'node:timers/promises'
import { REFUSED } from '@/api/codes'
import { UPLOAD_REFUSED } from '@/api/codes/upload'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { shortAmount, yuan } from '@/utils/money'
import { DAY, dayText, HOUR, startOfDay, timeText } from '../time'
import { addedToday, countActions, recordAction } from '../members/actions'
import { brandById, type Brand, isClosed } from '../brands/brands'
import { isLeftAlone, isTended, keeperOf } from '../brands/left-alone'
import type { Meal } from './dining'
import { noteFirstOrder } from './dining-referral'
import { isReturning } from '../members/former-logins'
import { isBelowLeastLevel, leftToPay, mostToPay, NEW_TIPS } from '../eggs/given-eggs'
import { balanceOf, book } from '../eggs/ledger'
import { bookReward } from '../eggs/reward-news'
import { bookUnseenReward, takeBackUnseen } from '../eggs/unseen-work'
import { memberById } from '../members/members'
import { notify } from '../messages/notifications'
import { isNamed, receiptFacts, type ReceiptText } from './receipt-reader'
import { tellOwner } from '../messages/shop-notices'
import { worksFor } from '../staff/staff'
import { piecesOf, type FileText } from '../uploads'
import { STAFF_ACT } from '../staff/staff-log'
import { MEAL, RECEIPT } from '@/api/codes/dining'

export interface Receipt extends RowOf<typeof TABLES, 'receipt'> {
  /** In fen. */
  amount: number
}

const MOST_AGE = 7 * DAY
const LARGE = 100_000
/** The same for guests whom the shop hasn't seen, and for what an owner pays. */
const LARGE_UNSEEN = 20_000
/** Eggs that slips may take from one owner in a day before somebody looks. */
const MOST_FROM_OWNER = 2000
const SURE = 0.6
/** The till's clock and ours. */
const CLOCKS_DIFFER = 10 * 60_000
/** Reading them takes the machine seconds. */
const MOST_A_DAY = 10
/** How long a slip waits for the people of its shop, and for the platform where nobody looks after the shop. */
const SHOP_PATIENCE = 7 * DAY
const LOOKING = HOUR

/** Of a picture that came as text. */
export async function hashOf(picture: FileText): Promise<string> {
  const hash = createHash('sha256')
  for (const piece of piecesOf(picture)) {
    hash.update(piece, 'base64')
    await nextRound()
  }
  return hash.digest('hex')
}

/** In SQL: a slip that is paid for, or may be. */
const COUNTS = `order_no <> '' AND status <> ${RECEIPT.rejected}` as const
const TWICE = '这张小票已提交过'
function checkDay(db: Database, memberId: number, now: number): void {
  if (countActions(db, memberId, 'receipt', startOfDay(now)) >= MOST_A_DAY) refuse(REFUSED.notNow, '今天上传的小票够多了，明天再来')
}

/** Each one that is read counts, also where nothing can be made out, and before the next one is. */
export function noteReading(db: Database, memberId: number, { id }: Pick<Brand, 'id'>, now: number): void {
  checkDay(db, memberId, now)
  recordAction(db, memberId, 'receipt', `brand:${id}`, now)
}

/** Asked before the picture is read. */
export function mustBeNew(db: Database, memberId: number, brand: Brand, hash: string, now: number): void {
  if (isClosed(db, brand.id)) refuse(REFUSED.notNow, '这家店已经关了，不再收小票')
  if (worksFor(db, memberId, brand.id)) refuse(REFUSED.barred, '在店里工作的人不能用自家的小票领金蛋')
  if (db.has('SELECT 1 FROM receipt WHERE image_hash = :hash', { hash })) refuse(REFUSED.notNow, TWICE)
  checkDay(db, memberId, now)
}

/** What was ordered at a table stands in the shop's books: its sum counts, whatever the picture says. */
const mealOn = (db: Database, brandId: number, orderNo: string) =>
  db.one<Meal>('SELECT * FROM meal WHERE brand_id = :brandId AND order_no = :orderNo', { brandId, orderNo })

/**
 * Whether the shop has lately seen this guest: something was used there, or its people led them to a seat. A phone can say that
 * it is anywhere, and a cup of tea at a table says nothing of a larger slip.
 */
const hasSeen = (db: Database, brandId: number, memberId: number, since: number) =>
  db.has(
    `SELECT 1 FROM staff_act a WHERE member_id = :memberId AND brand_id = :brandId AND action_type NOT IN ('${STAFF_ACT.gift}', '${STAFF_ACT.reception}', '${STAFF_ACT.returned}') AND created_at >= :since
      AND NOT EXISTS (SELECT 1 FROM stored_value_entry e WHERE e.member_id = a.member_id AND e.brand_id = a.brand_id AND e.paid_for GLOB 'meal:*' AND e.created_at = a.created_at)
    UNION ALL SELECT 1 FROM queue_ticket q JOIN store s ON s.id = q.store_id WHERE q.member_id = :memberId AND s.brand_id = :brandId AND q.seated_at >= :since
    LIMIT 1`,
    { brandId, memberId, since },
  )

/** Whether nobody needs to look at a slip that was read well. */
function paysItself(db: Database, receipt: Pick<Receipt, 'member_id' | 'brand_id' | 'amount' | 'order_no'>, now: number): boolean {
  const { member_id, brand_id, amount, order_no } = receipt
  const ownerId = keeperOf(db, brand_id)
  const isKnown = !!mealOn(db, brand_id, order_no)?.paid_at || hasSeen(db, brand_id, member_id, now - MOST_AGE)
  if (!ownerId) return true
  return isKnown && amount <= LARGE_UNSEEN && worthOf(db, receipt).eggs <= leftToPay(db, ownerId, member_id, now)
}

export function addReceipt(
  db: Database,
  sent: Pick<Receipt, 'member_id' | 'brand_id' | 'store_id' | 'image' | 'image_hash'>,
  read: ReceiptText,
  now: number,
): Receipt {
  const facts = receiptFacts(read.text)
  const { orderNo } = facts
  const meal = orderNo && mealOn(db, sent.brand_id, orderNo)
  if (meal && meal.member_id !== sent.member_id) refuse(REFUSED.barred, '这一单是别人点的，请点单的人来领')
  // Nobody notes at the counter of a shop that is left alone who has paid.
  const isStaffed = isTended(db, sent.brand_id)
  if (meal && (meal.status === MEAL.cancelled || (isStaffed && !meal.paid_at))) refuse(REFUSED.notNow, '这一单没有付款，不能领金蛋')
  const amount = meal ? meal.final_amount + meal.charged : facts.amount
  const consumedAt = (meal && meal.paid_at) || facts.consumedAt
  if (consumedAt && consumedAt < now - MOST_AGE) refuse(REFUSED.notNow, '小票超过 7 天，不能再领金蛋了')
  return db.transaction(() => {
    // Others may have come while this one was read. One that was declined may come again, on a better photo: a person looks at that, too.
    const { image_hash, brand_id, member_id } = sent
    const before = `SELECT 1 FROM receipt WHERE image_hash = :image_hash OR (brand_id = :brand_id AND order_no = :orderNo AND ${COUNTS})`
    if (db.has(before, { image_hash, brand_id, orderNo })) refuse(REFUSED.notNow, TWICE)
    const isSecond = addedToday(db, 'receipt', member_id, now) > 0 || wasPaidToday(db, member_id, now)
    const brand = brandById(db, brand_id)
    const isRead = amount > 0 && !!orderNo && consumedAt > 0 && consumedAt <= now + CLOCKS_DIFFER
    const isClear = !!(meal && meal.paid_at) || (isRead && read.confidence >= SURE && isNamed(read.text, brand.name))
    // There nobody would look at it: a better photo helps the guest more than waiting.
    if (!isClear && !isStaffed) refuse(UPLOAD_REFUSED.unreadable, '看不清店名、时间、金额或订单号，换一张清楚的照片再传')
    const row = { ...sent, order_no: orderNo, amount, consumed_at: consumedAt, created_at: now }
    const id = db.insert('receipt', {
      ...row,
      status: isClear && !isSecond && !cameBefore(db, row, now) && paysItself(db, row, now) ? RECEIPT.accepted : RECEIPT.review,
    })
    const receipt = receiptById(db, id)
    if (receipt.status === RECEIPT.accepted) return pay(db, receipt, now)
    const route = `/pages/staff/dining-orders?brand_id=${brand_id}&store_id=${sent.store_id}`
    const content = `顾客传了「${brand.name}」的小票，核对后金蛋才会到账。`
    tellOwner(db, brand_id, { category: 'order', title: '有一张小票等你核对', content, route }, now)
    return receipt
  })
}

/**
 * Whether this may be a slip that was sent before, by whomever: of number, time and amount two agree, and of a number a part is enough,
 * as its end is easily cut off. One whose number couldn't be read may be any of the same guest.
 */
function cameBefore(
  db: Database,
  slip: Pick<Receipt, 'brand_id' | 'member_id' | 'order_no' | 'amount' | 'consumed_at'>,
  now: number,
): boolean {
  const { brand_id, member_id, order_no, amount, consumed_at } = slip
  return db.has(
    `SELECT 1 FROM receipt WHERE brand_id = :brand_id AND created_at >= :since
      AND (order_no = :order_no OR (order_no = '' AND member_id = :member_id) OR (consumed_at = :consumed_at) + (amount = :amount)
        + (order_no <> '' AND instr(order_no, :order_no) + instr(:order_no, order_no) > 0) > 1)`,
    { brand_id, member_id, order_no, amount, consumed_at, since: now - MOST_AGE },
  )
}

/** Also for one of an earlier day. */
const wasPaidToday = (db: Database, memberId: number, now: number) =>
  db.has("SELECT 1 FROM ledger WHERE member_id = :memberId AND source GLOB 'receipt:*:in' AND created_at >= :today", {
    memberId,
    today: startOfDay(now),
  })

export const receiptById = (db: Database, id: number): Receipt =>
  db.one<Receipt>('SELECT * FROM receipt WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '没有找到这张小票')

/** What slips that nobody looked at may still take from an owner today. */
const leftFromOwner = (db: Database, ownerId: number, now: number): number =>
  MOST_FROM_OWNER -
  db.value<number>(
    "SELECT COALESCE(-SUM(amount), 0) FROM ledger WHERE member_id = :ownerId AND account = 'eggs' AND amount < 0 AND source GLOB 'receipt:*' AND created_at >= :today",
    { ownerId, today: startOfDay(now) },
  )!

/** One egg for each whole yuan, and twice as many for the first receipt. */
export function worthOf(
  db: Database,
  { member_id: memberId, brand_id: brandId, amount }: Pick<Receipt, 'member_id' | 'brand_id' | 'amount'>,
) {
  const isFirst =
    !isReturning(db, memberId) &&
    !db.has('SELECT 1 FROM receipt WHERE member_id = :memberId AND brand_id = :brandId AND status = :granted', {
      memberId,
      brandId,
      granted: RECEIPT.granted,
    })
  return { isFirst, eggs: Math.floor(yuan(amount)) * (isFirst ? 2 : 1) }
}

/** The most that a slip brings: what the owner may pay one guest in a day, and where the platform pays, less for whom nobody has seen there. */
export function mostFor(db: Database, { id }: Pick<Brand, 'id'>, memberId: number, now: number): number {
  const ownerId = keeperOf(db, id)
  if (ownerId) return mostToPay(db, ownerId)
  if (hasSeen(db, id, memberId, now - MOST_AGE)) return yuan(LARGE)
  return isBelowLeastLevel(db, memberId) ? NEW_TIPS : yuan(LARGE_UNSEEN)
}

/** The merchant's eggs; the platform's where nobody looks after the brand. Whatever the guest got there today, the whole of it comes, if need be tomorrow. */
function pay(db: Database, receipt: Receipt, now: number, isLookedAt = false): Receipt {
  const { id, member_id: memberId, brand_id: brandId, amount } = receipt
  const brand = brandById(db, brandId)
  const ownerId = keeperOf(db, brandId)
  const { isFirst, eggs: worth } = worthOf(db, receipt)
  const eggs = Math.min(worth, mostFor(db, brand, memberId, now))
  if (ownerId && Math.min(balanceOf(db, ownerId), leftToPay(db, ownerId, memberId, now)) < eggs) return receipt
  if (ownerId && !isLookedAt && eggs > leftFromOwner(db, ownerId, now)) return receipt
  // What a new owner says of a large sum is no proof either.
  const isSure = eggs === worth && (isLookedAt || hasSeen(db, brandId, memberId, now - MOST_AGE))
  noteFirstOrder(db, { memberId, merchantId: brandId, fen: amount, orderNo: receipt.order_no, source: 'receipt', isSure }, now)
  const row = { kind: 'activity', title: `${brand.name}消费返蛋`, brandId } as const
  if (eggs) {
    if (ownerId) {
      book(db, { ...row, memberId: ownerId, amount: -eggs, source: `receipt:${id}` }, now)
      const content = `顾客用一张 ¥${shortAmount(yuan(amount))} 的小票，领了「${brand.name}」的金蛋。`
      const title = `小票返蛋，付出 ${eggs} 枚金蛋`
      tellOwner(db, brandId, { category: 'activity', title, content, route: '/pages/user/integral' }, now)
    }
    const give = ownerId ? bookReward : bookUnseenReward
    give(db, { ...row, memberId, amount: eggs, bound: true, source: `receipt:${id}:in` }, now)
  }
  db.update('receipt', id, { status: RECEIPT.granted, eggs, first_order: isFirst })
  return receiptById(db, id)
}

/** The meal was refunded, and the owner gets the eggs back. */
export function takeBackReceipt(db: Database, brandId: number, orderNo: string, now: number): void {
  const receipt = db.one<Receipt>(`SELECT * FROM receipt WHERE brand_id = :brandId AND order_no = :orderNo AND ${COUNTS}`, {
    brandId,
    orderNo,
  })
  if (!receipt) return
  db.update('receipt', receipt.id, { status: RECEIPT.rejected })
  if (receipt.status !== RECEIPT.granted || !receipt.eggs) return
  const title = `${brandById(db, brandId).name}退款，收回小票的金蛋`
  takeBackUnseen(db, `receipt:${receipt.id}:in`, title, now, `receipt:${receipt.id}`)
}

function tell(db: Database, { member_id, brand_id, store_id, eggs, status, reason }: Receipt, now: number): void {
  const brand = brandById(db, brand_id)
  const isGranted = status === RECEIPT.granted
  const route = `/pages/dining/voucher/index?merchant_id=${brand_id}&store_id=${store_id}`
  const title = isGranted ? `小票通过，返 ${eggs} 枚金蛋` : '小票没有通过'
  const isCapped = isGranted && eggs === mostFor(db, brand, member_id, now)
  const words = isCapped ? `${brand.name}一张小票最多返 ${eggs} 枚金蛋。` : `你在${brand.name}的小票已经看过了。`
  const content = reason ? `「${brand.name}」：${reason}。` : words
  notify(db, member_id, { category: 'activity', title, content, route, bizType: 'receipt' }, now)
}

/** Ends the waiting where no person does. */
function lookThrough(db: Database, now: number): void {
  db.run(
    `UPDATE receipt SET status = :rejected WHERE status = :review AND member_id IN (SELECT id FROM member WHERE disabled_at IS NOT NULL)`,
    { rejected: RECEIPT.rejected, review: RECEIPT.review },
  )
  const waiting = db.all<Receipt & { is_staffed: number }>(
    `SELECT r.*, NOT ${isLeftAlone('b')} AS is_staffed FROM receipt r JOIN brand b ON b.id = r.brand_id
    WHERE r.status = :review AND r.created_at <= IIF(${isLeftAlone('b')}, :forPlatform, :forShop) ORDER BY r.id`,
    { review: RECEIPT.review, forShop: now - SHOP_PATIENCE, forPlatform: now - LOOKING },
  )
  for (const { is_staffed, ...receipt } of waiting)
    db.transaction(() => {
      // One a day, also of those that were sent together.
      if (!is_staffed && wasPaidToday(db, receipt.member_id, now)) return
      const decision = is_staffed
        ? { status: RECEIPT.rejected, reason: '店里一直没有核对这张小票，可以到柜台问问' }
        : { status: RECEIPT.accepted }
      db.update('receipt', receipt.id, decision)
      const decided = receiptById(db, receipt.id)
      tell(db, is_staffed ? decided : pay(db, decided, now), now)
    })
}

/** What a person decides who has looked at it; the amount is the one on the slip, in fen. Only the owner gives away as much as that says. */
export function reviewReceipt(
  db: Database,
  id: number,
  { isApproved, amount = 0, reason = '', isOwner = true }: { isApproved: boolean; amount?: number; reason?: string; isOwner?: boolean },
  now: number,
): Receipt {
  return db.transaction(() => {
    const receipt = receiptById(db, id)
    if (receipt.status !== RECEIPT.review) refuse(REFUSED.notNow, '这张小票已经看过了')
    if (isApproved && !amount && !receipt.amount) refuse(REFUSED.badRequest, '请填写小票上的金额')
    const status = isApproved ? RECEIPT.accepted : RECEIPT.rejected
    const ownerId = keeperOf(db, receipt.brand_id)
    if (isApproved && !isOwner && worthOf(db, { ...receipt, amount: amount || receipt.amount }).eggs > leftFromOwner(db, ownerId, now))
      refuse(REFUSED.barred, '返的金蛋比较多，这一张请老板来核对')
    db.update('receipt', id, { status, amount: amount || receipt.amount, reason: isApproved ? '' : reason })
    const decided = isApproved ? pay(db, receiptById(db, id), now, true) : receiptById(db, id)
    if (decided.status !== RECEIPT.accepted) tell(db, decided, now)
    return decided
  })
}

const sample = (id: number, member_id: number, brand_id: number, store_id: number, amount: number, status: number, created_at: number) => ({
  id,
  member_id,
  brand_id,
  store_id,
  amount,
  status,
  created_at,
  image: `/static/images/covers/receipt-${brand_id}.png`,
  image_hash: `sample-${id}`,
  order_no: `${dayText(created_at).replaceAll('-', '')}${String(id).padStart(6, '0')}`,
  consumed_at: created_at - DAY / 24,
  eggs: status === RECEIPT.granted ? Math.floor(yuan(amount)) : 0,
})

const TABLES = `
  CREATE TABLE receipt (
    id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, brand_id INTEGER NOT NULL, store_id INTEGER NOT NULL, image TEXT NOT NULL,
    image_hash TEXT NOT NULL UNIQUE, order_no TEXT NOT NULL, amount INTEGER NOT NULL, consumed_at INTEGER NOT NULL, status INTEGER NOT NULL,
    eggs INTEGER NOT NULL DEFAULT 0, first_order INTEGER NOT NULL DEFAULT 0, reason TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL);
  CREATE INDEX receipt_member ON receipt (member_id, created_at);
  CREATE UNIQUE INDEX receipt_order ON receipt (brand_id, order_no) WHERE ${COUNTS};
` as const

export default defineFamily({
  pays: `SELECT r.member_id, -l.amount AS eggs FROM ledger l JOIN receipt r ON r.id = CAST(substr(l.source, 9) AS INTEGER)
    WHERE l.member_id = :memberId AND l.source GLOB 'receipt:*' AND l.amount < 0 AND l.created_at >= :since`,
  noticeKinds: [{ category: 'activity', type: 'receipt', name: '小票返蛋', note: '小票有没有通过', place: 20, push: 'activity' }],
  notices: { receipt: { kind: 'receipt' } },
  tables: TABLES,
  personal: { receipt: { image: '' } },
  firstData: (now) => ({
    receipt: [
      sample(1, 1, 7, 11, 12_800, RECEIPT.granted, now - 9 * DAY),
      sample(2, 1, 13, 18, 4_600, RECEIPT.rejected, now - 6 * DAY),
      sample(3, 1, 7, 11, 126_000, RECEIPT.review, now - 2 * DAY),
      sample(4, 2, 13, 18, 3_800, RECEIPT.granted, now - 3 * DAY),
    ],
  }),
  /** Nobody is there any more to look at them, or to pay. */
  onShopClosed(db, brandId, now) {
    const open = `SELECT * FROM receipt WHERE brand_id = :brandId AND status IN (${RECEIPT.review}, ${RECEIPT.accepted})`
    for (const receipt of db.all<Receipt>(open, { brandId })) {
      const decision = { status: RECEIPT.rejected, reason: '店铺关了' }
      db.update('receipt', receipt.id, decision)
      tell(db, { ...receipt, ...decision }, now)
    }
  },
  /** The shop may have eggs again. */
  passTime(db, now) {
    lookThrough(db, now)
    for (const receipt of db.all<Receipt>('SELECT * FROM receipt WHERE status = :accepted', { accepted: RECEIPT.accepted }))
      db.transaction(() => {
        const isOver = isClosed(db, receipt.brand_id) || !!memberById(db, receipt.member_id).disabled_at
        if (isOver) db.update('receipt', receipt.id, { status: RECEIPT.rejected })
        // So much was accepted by a person only.
        const isLookedAt = receipt.amount > LARGE_UNSEEN
        const paid = isOver ? receiptById(db, receipt.id) : pay(db, receipt, now, isLookedAt)
        if (paid.status !== RECEIPT.accepted) tell(db, paid, now)
      })
  },
})

export const receiptTime = (time: number) => (time ? timeText(time).slice(0, 16) : '')
