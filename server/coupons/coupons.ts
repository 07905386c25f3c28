/** Coupons of the brands: who may still have one, and who holds one. */
import { randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { fen } from '@/utils/money'
import { SAMPLE_COUPONS, STUDENT_COUPONS } from '../samples/coupons'
import { DAY, lastMoment } from '../time'
import { hadBefore } from '../members/former-logins'

export interface Coupon extends RowOf<typeof TABLES, 'coupon'> {
  /** 1 money off from a least sum on, 2 a share of the price, 3 money off, 4 the money part of a small thing. */
  type: 1 | 2 | 3 | 4
  /** In fen, or hundredths of a tenth: 850 is 85 per cent of the price. */
  value: number
  /** In fen. */
  min_purchase: number
}

/** In SQL, those that everybody may claim. */
export const OPEN_COUPONS = '(SELECT * FROM coupon WHERE for_students = 0)'

export const couponById = (db: Database, id: number): Coupon =>
  db.one<Coupon>('SELECT * FROM coupon WHERE id = :id', { id }) ?? refuse(COUPON_REFUSED.missing, '优惠券不存在')

export const claimedCount = (db: Database, id: number) =>
  db.value<number>('SELECT COUNT(*) FROM held_coupon WHERE coupon_id = :id', { id })!

export const holdsCoupon = (db: Database, id: number, memberId: number | undefined) =>
  memberId !== undefined && db.has('SELECT 1 FROM held_coupon WHERE coupon_id = :id AND member_id = :memberId', { id, memberId })

/** Each member has one of a kind, with whatever account. */
export const hasHadCoupon = (db: Database, id: number, memberId: number | undefined): boolean =>
  !!memberId && (holdsCoupon(db, id, memberId) || hadBefore(db, memberId, 'coupon', id))

/** Short enough to be typed in a shop. */
function newCode(db: Database): string {
  const code = String(randomInt(10_000_000, 100_000_000))
  return db.has('SELECT 1 FROM held_coupon WHERE code = :code', { code }) ? newCode(db) : code
}

/** Refuses where the member, or a visitor, cannot have one now. Nobody gets one more than there are. */
export function checkClaim(db: Database, { id, total, for_students }: Coupon, memberId: number | undefined): void {
  if (for_students) refuse(REFUSED.notClaimable, '这张券只给认证过的学生，认证通过就到账')
  if (holdsCoupon(db, id, memberId)) refuse(COUPON_REFUSED.held, '已领取过这张优惠券')
  if (memberId && hasHadCoupon(db, id, memberId)) refuse(REFUSED.notClaimable, '每人一份，你以前的账号已经领过')
  if (claimedCount(db, id) >= total) refuse(REFUSED.notClaimable, '优惠券已抢光')
}

const give = (db: Database, { id, valid_days }: Coupon, memberId: number, now: number) =>
  db.insert('held_coupon', {
    coupon_id: id,
    member_id: memberId,
    code: newCode(db),
    received_at: now,
    expires_at: lastMoment(now, valid_days),
  })

export function claimCoupon(db: Database, id: number, memberId: number, now: number): void {
  db.transaction(() => {
    const coupon = couponById(db, id)
    checkClaim(db, coupon, memberId)
    give(db, coupon, memberId, now)
  })
}

/** For whoever has just proven to study: one of each brand that has something for students. */
export function giveStudentCoupons(db: Database, memberId: number, now: number): void {
  for (const coupon of db.all<Coupon>('SELECT * FROM coupon WHERE for_students = 1 ORDER BY id'))
    if (!hasHadCoupon(db, coupon.id, memberId) && claimedCount(db, coupon.id) < coupon.total) give(db, coupon, memberId, now)
}

const TABLES = `
  CREATE TABLE coupon (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, name TEXT NOT NULL, description TEXT NOT NULL, type INTEGER NOT NULL, value INTEGER NOT NULL,
    min_purchase INTEGER NOT NULL, total INTEGER NOT NULL, valid_days INTEGER NOT NULL, for_students INTEGER NOT NULL DEFAULT 0);
  CREATE TABLE held_coupon (
    id INTEGER PRIMARY KEY AUTOINCREMENT, coupon_id INTEGER NOT NULL, member_id INTEGER NOT NULL, code TEXT UNIQUE, received_at INTEGER NOT NULL, expires_at INTEGER NOT NULL,
    used_at INTEGER, order_id INTEGER NOT NULL DEFAULT 0, UNIQUE (coupon_id, member_id));
  CREATE INDEX held_coupon_member ON held_coupon (member_id);
`

export default defineFamily({
  spoken: { '/': 'use_condition applicable_type_text btnText kind_tag' },
  tables: TABLES,
  personal: { held_coupon: 'delete' },
  once: { coupon: 'SELECT coupon_id AS id FROM held_coupon WHERE member_id = :memberId' },
  // What was promised stays good where somebody else pays for it; nobody new gets any of it.
  onShopClosed: (db, brandId) =>
    void db.run('UPDATE coupon SET total = (SELECT COUNT(*) FROM held_coupon h WHERE h.coupon_id = coupon.id) WHERE brand_id = :brandId', {
      brandId,
    }),
  firstData: (now) => ({
    coupon: [...SAMPLE_COUPONS, ...STUDENT_COUPONS].map(({ brand, least, value, days, ...coupon }) => ({
      ...coupon,
      brand_id: brand,
      value: fen(value),
      min_purchase: fen(least),
      valid_days: days,
    })),
    held_coupon: [
      { coupon_id: 5, member_id: 1, code: '53001286', received_at: now - 3 * DAY, expires_at: lastMoment(now, 27) },
      { coupon_id: 1, member_id: 1, code: '53004711', received_at: now - 2 * DAY, expires_at: lastMoment(now, 28) },
      { coupon_id: 4, member_id: 1, code: '53007365', received_at: now - 12 * DAY, expires_at: lastMoment(now, 2) },
      { coupon_id: 6, member_id: 1, code: '53009920', received_at: now - 20 * DAY, expires_at: lastMoment(now, -13) },
      // A student since then.
      ...STUDENT_COUPONS.map(({ id, days }) => ({
        coupon_id: id,
        member_id: 9,
        code: String(53_010_000 + id * 37),
        received_at: now - 30 * DAY,
        expires_at: lastMoment(now, days - 30),
      })),
    ],
  }),
})
