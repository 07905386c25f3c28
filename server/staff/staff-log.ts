/** What staff did for whom: one row for each code, charge, top-up, gift and reception, with the place and the amount. */
import { maskPhone } from '@/utils/phone'
import { defineFamily, type Database, type RowOf } from '../family'
import { SAMPLE_COUNTER_MONEY, SAMPLE_RECEIVED, SAMPLE_VERIFIED } from '../samples/staff-log'
import { renameBookings } from '../eggs/ledger'
import type { CounterCode } from '../coupons/counter-codes'
import { memberById } from '../members/members'

export const STAFF_ACT = {
  consume: 'stored_value_consume',
  topUp: 'stored_value_topup',
  /** Of what was charged: amount and eggs are below 0. */
  returned: 'stored_value_return',
  gift: 'coin_gift',
  reception: 'reception',
} as const

export interface StaffAct extends RowOf<typeof TABLES, 'staff_act'> {
  /** 0 where a brand has several and nobody said which. */
  store_id: number
  /** The member who did it, and the one it was done for. */
  staff_id: number
  /** One of `STAFF_ACT`, or what was done with a code, such as "coupon_verify". */
  action_type: string
  /** Money that was paid or spent, or what the code was worth; in fen. */
  amount: number
  /** Gold eggs for the member. */
  points: number
  /** The brand didn't know this guest before. */
  is_new: number
  /** A charge that has gone back to the guest. */
  is_returned: number
}

/** In SQL: what was neither undone nor undoes something, so that sums tell of the day on which it was done. */
export const STANDS = `NOT is_returned AND action_type <> '${STAFF_ACT.returned}'`

/** In SQL: used codes. */
export const IS_VERIFIED = "action_type GLOB '*_verify'"

/** Belongs into the transaction of what it tells. */
export const logStaff = (
  db: Database,
  act: Omit<StaffAct, 'id' | 'is_new' | 'is_returned' | 'created_at'> & { is_new?: number },
  now: number,
): number => db.insert('staff_act', { is_new: 0, ...act, created_at: now })

/** Stands under the name of who had charged it: it no longer counts for what they may give. */
export function logReturn(
  db: Database,
  charged: Pick<StaffAct, 'brand_id' | 'member_id' | 'amount' | 'points' | 'created_at'>,
  now: number,
): void {
  const act = db.one<StaffAct>(
    `SELECT * FROM staff_act WHERE brand_id = :brand_id AND member_id = :member_id AND amount = :amount AND points = :points
      AND created_at = :created_at AND action_type = '${STAFF_ACT.consume}' AND NOT is_returned`,
    charged,
  )
  if (!act) return
  db.update('staff_act', act.id, { is_returned: 1 })
  const { brand_id, member_id, store_id, staff_id, amount, points } = act
  const place = { brand_id, member_id, store_id, staff_id }
  logStaff(db, { ...place, action_type: STAFF_ACT.returned, title: '储值退回', amount: -amount, points: -points }, now)
}

/**
 * Data may be older than the mark of returned charges: then returns are left over, and each most likely undid the last charge
 * before it that looks the same.
 */
export function recallReturns(db: Database): void {
  const isCharge = `action_type = '${STAFF_ACT.consume}'`
  const leftOver = db.all<StaffAct>(
    `SELECT * FROM (
      SELECT *, SUM(is_returned) OVER alike AS marked, SUM(NOT ${isCharge}) OVER (alike ORDER BY id DESC) AS place
      FROM staff_act WHERE ${isCharge} OR action_type = '${STAFF_ACT.returned}'
      WINDOW alike AS (PARTITION BY brand_id, store_id, staff_id, member_id, ABS(amount), ABS(points)))
    WHERE NOT ${isCharge} AND place > marked ORDER BY id`,
  )
  for (const { id, brand_id, store_id, staff_id, member_id, amount, points } of leftOver)
    db.run(
      `UPDATE staff_act SET is_returned = 1 WHERE id = (SELECT MAX(id) FROM staff_act WHERE ${isCharge} AND NOT is_returned AND id < :id
        AND brand_id = :brand_id AND store_id = :store_id AND staff_id = :staff_id AND member_id = :member_id AND amount = -:amount AND points = -:points)`,
      { id, brand_id, store_id, staff_id, member_id, amount, points },
    )
}

/** As staff find the guest among the members. It stands within a sentence. */
export function guestName(db: Database, memberId: number): string {
  const { nickname, phone } = memberById(db, memberId)
  return phone ? `${nickname} ${maskPhone(phone)} ` : nickname
}

const JUST_NOW = 10 * 60_000

/** In SQL: money of guests, paid in, spent or returned. */
export const IS_STORED_VALUE = `action_type IN ('${STAFF_ACT.consume}', '${STAFF_ACT.topUp}', '${STAFF_ACT.returned}')`

/** A charge or a top-up whose answer got lost must not be made again: whoever reads the guest's next code sees the last one. */
export function lastCharge(db: Database, brand_id: number, member_id: number, now: number) {
  const last = db.one<Pick<StaffAct, 'action_type' | 'amount' | 'created_at'>>(
    // One for several bills stands in as many rows.
    `SELECT action_type, SUM(amount) AS amount, created_at FROM staff_act WHERE brand_id = :brand_id AND member_id = :member_id
      AND ${IS_STORED_VALUE} AND created_at > :since GROUP BY created_at, action_type ORDER BY MAX(id) DESC LIMIT 1`,
    { brand_id, member_id, since: now - JUST_NOW },
  )
  // What was returned may be charged again.
  return last?.action_type === STAFF_ACT.returned ? undefined : last
}

/** In the words of the log. */
export const verifiedAct = ({ action, title, worth, member_id }: CounterCode, points: number) => ({
  action_type: action,
  title,
  member_id,
  points,
  amount: worth,
})

const TABLES = `
  CREATE TABLE staff_act (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, store_id INTEGER NOT NULL, staff_id INTEGER NOT NULL, member_id INTEGER NOT NULL,
    action_type TEXT NOT NULL, title TEXT NOT NULL, amount INTEGER NOT NULL, points INTEGER NOT NULL, is_new INTEGER NOT NULL,
    is_returned INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL);
  CREATE INDEX staff_act_brand ON staff_act (brand_id, created_at);
  CREATE INDEX staff_act_staff ON staff_act (staff_id, created_at);
  CREATE INDEX staff_act_member ON staff_act (member_id, brand_id);
`

export default defineFamily({
  gives: `SELECT -amount AS amount FROM ledger
    WHERE member_id = :memberId AND source GLOB 'staff-gift:*' AND amount < 0 AND created_at >= :since`,
  tables: TABLES,
  personal: {
    staff_act: (db, memberId) =>
      renameBookings(
        db,
        memberId,
        "'店里送给已注销用户'",
        `'staff-gift:' || id FROM staff_act WHERE member_id = :memberId AND action_type = '${STAFF_ACT.gift}'`,
      ),
  },
  firstData(now) {
    const place = { brand_id: 7, store_id: 11 }
    const met = new Set<number>()
    return {
      staff_act: [
        ...SAMPLE_COUNTER_MONEY.map(({ member_id, staff_id, principal, bonus, points, ago }) => ({
          member_id,
          staff_id,
          points,
          ago,
          action_type: principal > 0 ? STAFF_ACT.topUp : STAFF_ACT.consume,
          title: principal > 0 ? '到店充值' : '到店付款',
          // A top-up counts what was paid, a charge what was spent.
          amount: principal > 0 ? principal : -principal - bonus,
          is_new: 0,
        })),
        ...SAMPLE_VERIFIED.map(([member_id, staff_id, action_type, title, amount, ago]) => ({
          member_id,
          staff_id,
          action_type,
          title,
          amount,
          ago,
          points: action_type === 'benefit_verify' ? 0 : 10,
          is_new: 0,
        })),
        ...SAMPLE_RECEIVED.map(([member_id, staff_id, ago]) => {
          const is_new = Number(!met.has(member_id))
          met.add(member_id)
          return { member_id, staff_id, ago, is_new, action_type: STAFF_ACT.reception, title: '到店接待', amount: 0, points: 0 }
        }),
      ].map(({ ago, ...act }) => ({ ...act, ...place, created_at: now - ago })),
    }
  },
})
