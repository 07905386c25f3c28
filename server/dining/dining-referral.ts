/**
 * Inviting friends to eat. Who invited first stays the inviter, and the friend's first paid order at the merchant brings a
 * share of what was paid. It counts once it was seen: by its receipt, or by its code at the counter.
 */
import { REFUSED } from '@/api/codes'
import { COMMISSION } from '@/api/codes/dining-referral'
import { defineFamily, refuse, type Database } from '../family'
import { yuan } from '@/utils/money'
import { SAMPLE_REFERRAL_RATES, SAMPLE_REFERRALS, SAMPLE_REFERRED_MEALS } from '../samples/dining-referral'
import { DAY, dayText, momentOf } from '../time'
import { brandById } from '../brands/brands'
import { SEATED } from './dining'
import { isReturning } from '../members/former-logins'
import { memberById } from '../members/members'
import { worksFor } from '../staff/staff'
import { MEAL } from '@/api/codes/dining'

const FREEZE_DAYS = 7
const RATE = 5
/** In fen: the most for one order, for an inviter's day, and for one friend in a month. */
const CAPS = { single: 100_00, daily: 500_00, month: 3000_00 }
/** In fen: from this commission on, or above this order, somebody looks at it first. That takes them so long. */
const LOOKED_AT = { commission: 50_00, order: 1000_00 }
const LOOKING = 3 * DAY

/** 0 for the invite link, which names no merchant: it counts wherever the friend has no inviter of their own. */
export const ANYWHERE = 0

export const isReferring = (db: Database, merchantId: number) =>
  merchantId === ANYWHERE || SEATED.includes(brandById(db, merchantId).category)

const rateAt = (db: Database, merchantId: number) =>
  db.value<number>('SELECT rate FROM dining_referral_rate WHERE merchant_id = :merchantId', { merchantId }) ?? RATE

export const ruleAt = (db: Database, merchantId: number) => ({
  rate: rateAt(db, merchantId),
  max_single: yuan(CAPS.single),
  max_daily: yuan(CAPS.daily),
  max_month: yuan(CAPS.month),
  freeze_days: FREEZE_DAYS,
  trigger: 'first_order',
})

interface Binding {
  inviter_id: number
  created_at: number
}

const inviterAt = (db: Database, memberId: number, merchantId: number) =>
  db.one<Binding>(
    'SELECT * FROM dining_referral WHERE member_id = :memberId AND merchant_id IN (0, :merchantId) ORDER BY merchant_id DESC LIMIT 1',
    { memberId, merchantId },
  )

/** The first one holds, whoever invites later. Nobody invites themselves, nor whoever invited them there. */
export function bindInviter(db: Database, memberId: number, code: string, merchantId: number, now: number) {
  const inviter =
    db.one<{ id: number }>('SELECT id FROM member WHERE invite_code = :code AND disabled_at IS NULL', { code: code.toUpperCase() }) ??
    refuse(REFUSED.notThere, '没有找到这个邀请码')
  if (!isReferring(db, merchantId)) refuse(REFUSED.badRequest, '这家店没有邀请返佣')
  if (inviter.id === memberId) return { bound: false, changed: false }
  return db.transaction(() => {
    const former = inviterAt(db, memberId, merchantId)
    if (former) return { bound: former.inviter_id === inviter.id, changed: false }
    const isMutual = db.one(
      'SELECT 1 FROM dining_referral WHERE member_id = :inviterId AND inviter_id = :memberId AND (:merchantId = 0 OR merchant_id IN (0, :merchantId))',
      { inviterId: inviter.id, memberId, merchantId },
    )
    if (isMutual) return { bound: false, changed: false }
    db.insert('dining_referral', { member_id: memberId, merchant_id: merchantId, inviter_id: inviter.id, created_at: now })
    return { bound: true, changed: true }
  })
}

/** What the member has earned since, without what came to nothing. */
const earnedSince = (db: Database, column: 'inviter_id' | 'member_id', id: number, since: number) =>
  db.value<number>(
    `SELECT COALESCE(SUM(amount), 0) FROM dining_commission
    WHERE ${column} = :id AND created_at >= :since AND status <> ${COMMISSION.voided}`,
    { id, since },
  )!

export interface PaidMeal {
  memberId: number
  merchantId: number
  /** What was paid for it in money. */
  fen: number
  orderNo: string
  source: 'receipt' | 'code'
  /** Somebody at the shop, or whoever looks at slips, knows of it. */
  isSure?: boolean
}

/** A meal that was paid, a code that was used, or a receipt from before the invitation. */
const ateBefore = (db: Database, memberId: number, merchantId: number, invitedAt: number) =>
  db.has(
    `SELECT 1 FROM meal WHERE member_id = :memberId AND brand_id = :merchantId AND paid_at < :invitedAt AND status <> ${MEAL.cancelled}
    UNION ALL SELECT 1 FROM combo_order WHERE member_id = :memberId AND brand_id = :merchantId AND used_at < :invitedAt
    UNION ALL SELECT 1 FROM dish_order WHERE member_id = :memberId AND brand_id = :merchantId AND used_at < :invitedAt
    UNION ALL SELECT 1 FROM receipt WHERE member_id = :memberId AND brand_id = :merchantId AND created_at < :invitedAt AND status IN (0, 1)`,
    { memberId, merchantId, invitedAt },
  )

/**
 * For every paid order that was seen to be true; only the member's first at the merchant does anything. Who ate there before
 * they were invited brings nothing. Belongs into the transaction that confirms the order.
 */
export function noteFirstOrder(db: Database, { memberId, merchantId, fen, orderNo, source, isSure = true }: PaidMeal, now: number): void {
  if (fen <= 0) return
  const { changes } = db.run('INSERT OR IGNORE INTO dining_first_order VALUES (:memberId, :merchantId, :now)', {
    memberId,
    merchantId,
    now,
  })
  const inviter = changes && !isReturning(db, memberId) && isReferring(db, merchantId) && inviterAt(db, memberId, merchantId)
  if (!inviter || memberById(db, inviter.inviter_id).disabled_at || ateBefore(db, memberId, merchantId, inviter.created_at)) return
  const { inviter_id } = inviter
  // Its own people bring guests anyway.
  if (worksFor(db, inviter_id, merchantId) || worksFor(db, memberId, merchantId)) return
  const rate = rateAt(db, merchantId)
  const full = Math.floor((fen * rate) / 100)
  const today = dayText(now)
  const amount = Math.max(
    0,
    Math.min(
      full,
      CAPS.single,
      CAPS.daily - earnedSince(db, 'inviter_id', inviter_id, momentOf(today)),
      CAPS.month - earnedSince(db, 'member_id', memberId, momentOf(`${today.slice(0, 8)}01`)),
    ),
  )
  db.run(`DELETE FROM dining_commission WHERE member_id = :memberId AND merchant_id = :merchantId AND status = ${COMMISSION.voided}`, {
    memberId,
    merchantId,
  })
  db.insert('dining_commission', {
    inviter_id,
    member_id: memberId,
    merchant_id: merchantId,
    order_no: orderNo,
    source,
    rate,
    amount,
    order_amount: fen,
    cap_applied: amount < full,
    status: !isSure || amount >= LOOKED_AT.commission || fen > LOOKED_AT.order ? COMMISSION.manual : COMMISSION.frozen,
    available_at: now + FREEZE_DAYS * DAY,
    created_at: now,
  })
}

/** A commission that waits to be looked at goes on, or comes to nothing. So does any that is not yet paid when its order is called off. */
export function decideCommission(db: Database, id: number, isGranted: boolean): void {
  const from = isGranted ? [COMMISSION.manual] : [COMMISSION.manual, COMMISSION.frozen]
  const { changes } = db.run(`UPDATE dining_commission SET status = :status WHERE id = :id AND status IN (${from.join()})`, {
    id,
    status: isGranted ? COMMISSION.frozen : COMMISSION.voided,
  })
  if (!changes) refuse(REFUSED.notThere, '没有等待处理的佣金')
}

/** The meal was refunded: the next one is the friend's first. */
export function voidCommission(db: Database, memberId: number, merchantId: number, orderNo: string): void {
  const { changes } = db.run(
    `UPDATE dining_commission SET status = ${COMMISSION.voided} WHERE member_id = :memberId AND merchant_id = :merchantId AND order_no = :orderNo
      AND status IN (${COMMISSION.manual}, ${COMMISSION.frozen})`,
    { memberId, merchantId, orderNo },
  )
  if (changes) db.run('DELETE FROM dining_first_order WHERE member_id = :memberId AND merchant_id = :merchantId', { memberId, merchantId })
}

/** In SQL: what was frozen thaws by itself. */
export const COMMISSION_STATUS = `CASE WHEN status = ${COMMISSION.frozen} AND available_at <= :now THEN ${COMMISSION.available} ELSE status END`
export const AT_MERCHANT = ':merchantId IN (0, merchant_id)'

export interface Commission {
  id: number
  member_id: number
  order_no: string
  order_amount: number
  source: 'receipt' | 'code'
  rate: number
  amount: number
  /** As it is now, see `COMMISSION_STATUS`. */
  state: number
  cap_applied: number
  available_at: number
  created_at: number
}

/** In fen, by status. */
export function sumsOf(db: Database, memberId: number, merchantId: number, now: number) {
  const rows = db.all<{ state: number; sum: number }>(
    `SELECT ${COMMISSION_STATUS} AS state, SUM(amount) AS sum FROM dining_commission WHERE inviter_id = :memberId AND ${AT_MERCHANT} GROUP BY state`,
    { memberId, merchantId, now },
  )
  const sumOf = (status: number) => rows.find(({ state }) => state === status)?.sum ?? 0
  return { frozen: sumOf(COMMISSION.frozen), available: sumOf(COMMISSION.available), withdrawn: sumOf(COMMISSION.withdrawn) }
}

/** In SQL: whom the invite link brought counts at every merchant, save where somebody else invited them. */
const countsAt = (merchant: string) => `(r.merchant_id = ${merchant} OR (r.merchant_id = 0
    AND NOT EXISTS (SELECT 1 FROM dining_referral AS own WHERE own.member_id = r.member_id AND own.merchant_id = ${merchant})))`
/**
 * In SQL, for :memberId and :merchantId: each friend once. Where else they eat, and what they ate before they were invited, is nobody's
 * business.
 */
export const INVITED = `SELECT r.member_id, MAX(r.created_at) AS invited_at,
    MIN((SELECT MIN(o.created_at) FROM dining_first_order AS o WHERE o.member_id = r.member_id AND o.created_at >= r.created_at
      AND :merchantId IN (0, o.merchant_id) AND ${countsAt('o.merchant_id')})) AS ordered_at
  FROM dining_referral AS r WHERE r.inviter_id = :memberId AND (:merchantId = 0 OR ${countsAt(':merchantId')})
  GROUP BY r.member_id`

export default defineFamily({
  tables: `
    CREATE TABLE dining_referral (
      member_id INTEGER NOT NULL, merchant_id INTEGER NOT NULL, inviter_id INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, merchant_id));
    CREATE INDEX dining_referral_inviter ON dining_referral (inviter_id);
    CREATE TABLE dining_referral_rate (merchant_id INTEGER PRIMARY KEY, rate INTEGER NOT NULL);
    CREATE TABLE dining_first_order (
      member_id INTEGER NOT NULL, merchant_id INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, merchant_id));
    CREATE TABLE dining_commission (
      id INTEGER PRIMARY KEY, inviter_id INTEGER NOT NULL, member_id INTEGER NOT NULL, merchant_id INTEGER NOT NULL, order_no TEXT NOT NULL,
      order_amount INTEGER NOT NULL, source TEXT NOT NULL, rate INTEGER NOT NULL, amount INTEGER NOT NULL, cap_applied INTEGER NOT NULL,
      status INTEGER NOT NULL, available_at INTEGER NOT NULL, created_at INTEGER NOT NULL, UNIQUE (member_id, merchant_id));
    CREATE INDEX dining_commission_inviter ON dining_commission (inviter_id, created_at);
  `,
  personal: {
    // Whom somebody that has gone had invited, others may invite.
    dining_referral: (db, memberId) => void db.run('DELETE FROM dining_referral WHERE :memberId IN (member_id, inviter_id)', { memberId }),
    dining_first_order: 'delete',
    // The books of the shop.
    dining_commission: 'keep',
  },
  /** Whose meal was refunded meanwhile is no longer among them. */
  passTime: (db, now) =>
    void db.run(
      `UPDATE dining_commission SET status = ${COMMISSION.frozen} WHERE status = ${COMMISSION.manual} AND created_at <= :before`,
      { before: now - LOOKING },
    ),
  firstData: (now) => ({
    dining_referral: SAMPLE_REFERRALS.map(([member_id, merchant_id, daysAgo]) => ({
      member_id,
      merchant_id,
      inviter_id: 1,
      created_at: now - daysAgo * DAY,
    })),
    dining_referral_rate: Object.entries(SAMPLE_REFERRAL_RATES).map(([merchant_id, rate]) => ({ merchant_id: Number(merchant_id), rate })),
    dining_first_order: SAMPLE_REFERRED_MEALS.map(({ friend, merchant, daysAgo }) => ({
      member_id: friend,
      merchant_id: merchant,
      created_at: now - daysAgo * DAY,
    })),
    dining_commission: SAMPLE_REFERRED_MEALS.map(({ friend, merchant, yuan: paid, status, daysAgo, source }, index) => {
      const rate = SAMPLE_REFERRAL_RATES[merchant] ?? RATE
      const [full, created_at] = [paid * rate, now - daysAgo * DAY]
      return {
        inviter_id: 1,
        member_id: friend,
        merchant_id: merchant,
        source,
        rate,
        status,
        created_at,
        order_no: `${dayText(created_at).replaceAll('-', '')}${String(600_000_001 + index)}`,
        order_amount: paid * 100,
        amount: Math.min(full, CAPS.single),
        cap_applied: full > CAPS.single,
        available_at: created_at + FREEZE_DAYS * DAY,
      }
    }),
  }),
})
