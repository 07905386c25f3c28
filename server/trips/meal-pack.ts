/** Whoever has eaten on a trip gets coupons of cafés and bakeries, once. */
import { REFUSED } from '@/api/codes'
import type { TripMealOffer } from '@/api/modules/trip-review'
import { checkClaim, claimCoupon, type Coupon } from '../coupons/coupons'
import { termsOf } from '../coupons/coupon-record'
import { defineFamily, refuse, type Database } from '../family'
import { hadBefore } from '../members/former-logins'
import { obstacle } from '../refusal'
import { stopsOf, type Trip } from './trips'

type PackCoupon = Coupon & { merchant: string }
/**
 * The id under which a pack counts in `once` and in hadBefore; both must use the same one.
 */
const ONLY = 1

/**
 * A row in the table or a record from a former login is enough, so a pack stays a single one
 * beyond the current rows.
 */
const hadPack = (db: Database, memberId: number) =>
  db.has('SELECT 1 FROM trip_meal_pack WHERE member_id = :memberId', { memberId }) || hadBefore(db, memberId, 'mealPack', ONLY)

/** Those that the member can still have. */
const packFor = (db: Database, memberId: number) =>
  db
    .all<PackCoupon>(
      "SELECT c.*, b.name AS merchant FROM coupon c JOIN brand b ON b.id = c.brand_id WHERE b.category IN ('咖啡', '烘焙', '茶', '饮品') ORDER BY c.id",
    )
    .filter((coupon) => !obstacle(() => checkClaim(db, coupon, memberId)))

/**
 * `more` overrides the two flags, but the coupons come after it and can't be replaced by it.
 */
const offerOf = (item_id: number, coupons: PackCoupon[], more: Partial<TripMealOffer> = {}): TripMealOffer => ({
  item_id,
  granted: false,
  skipped: false,
  ...more,
  coupons: coupons.map((coupon) => ({
    id: coupon.id,
    name: coupon.name,
    merchant_name: coupon.merchant,
    use_condition: termsOf(coupon),
  })),
})

/** At the first meal that the member came to. */
export function mealOffer(db: Database, trip: Trip): TripMealOffer | null {
  // `arrived_at` is 0 until a stop is reached, so meals still ahead don't count.
  const stop = stopsOf(db, trip.id).find(({ kind, arrived_at }) => kind === 'food' && arrived_at)
  const coupons = stop && !hadPack(db, trip.member_id) ? packFor(db, trip.member_id) : []
  // Coupons are looked up only if there is a stop, so a filled list means that `stop` is set.
  return coupons.length ? offerOf(stop!.id, coupons) : null
}

/** Belongs into a transaction. */
export function claimPack(db: Database, { id, member_id }: Trip, stopId: number, now: number): TripMealOffer {
  const stop = stopsOf(db, id).find((one) => one.id === stopId) ?? refuse(REFUSED.notThere, '这一站已经不在行程里了')
  if (stop.kind !== 'food' || !stop.arrived_at) refuse(REFUSED.badRequest, '到了吃饭的那一站，才能领券')
  // Gathered before anything is written, while checkClaim still sees the member without these
  // coupons.
  const coupons = packFor(db, member_id)
  // With no coupons left nothing is recorded, so the member can still claim a pack later.
  if (hadPack(db, member_id) || !coupons.length) return offerOf(stopId, [], { skipped: true })
  // The member is the primary key, so a second row would fail. If a claim below is refused, the
  // transaction has to take this row back too.
  db.insert('trip_meal_pack', { member_id, given_at: now })
  for (const coupon of coupons) claimCoupon(db, coupon.id, member_id, now)
  return offerOf(stopId, coupons, { granted: true })
}

export default defineFamily({
  tables: 'CREATE TABLE trip_meal_pack (member_id INTEGER PRIMARY KEY, given_at INTEGER NOT NULL)',
  personal: { trip_meal_pack: 'delete' },
  once: { mealPack: `SELECT ${ONLY} AS id FROM trip_meal_pack WHERE member_id = :memberId` },
})
