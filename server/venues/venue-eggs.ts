/**
 * Gold eggs for guests who used a table: the owner's, so they stay within what a shop, and whoever works there, may give away.
 * A scan promises only what is there, and the end of a session gives no more.
 */
import type { Database } from '../family'
import { yuan } from '@/utils/money'
import { startOfDay } from '../time'
import type { Brand } from '../brands/brands'
import { leftToPay } from '../eggs/given-eggs'
import { freeBalanceOf } from '../eggs/ledger'
import { worksFor } from '../staff/staff'
import { promisedTo } from '../tasks/task-budgets'
import { jobFor } from '../staff/staff-duty'
import { giftOptions } from '../staff/staff-gifts'

/** For the first visit to a shop, and for each whole yuan. */
export const FIRST_EGGS = 10
const EGGS_PER_YUAN = 1
/** What one guest, and all of them, may get at a shop in a day. */
const GUEST_A_DAY = 500
const SHOP_A_DAY = 5000

export interface Visit {
  brand: Brand
  memberId: number
  /** The guest has not used this table before. */
  isFirst: boolean
}

function leftFor(db: Database, { brand, memberId }: Visit, now: number): number {
  const today = db.one<{ shop: number; guest: number }>(
    `SELECT COALESCE(SUM(first_points + spent_points), 0) AS shop,
      COALESCE(SUM((first_points + spent_points) * (member_id = :memberId)), 0) AS guest
    FROM venue_session WHERE brand_id = :brandId AND closed_at >= :since`,
    { brandId: brand.id, memberId, since: startOfDay(now) },
  )!
  const limit = Math.min(GUEST_A_DAY - today.guest, SHOP_A_DAY - today.shop)
  const { owner_id } = brand
  if (!owner_id) return limit
  // A task's reward was promised: eggs at the table leave room for it in what one guest may get in a day.
  const room = leftToPay(db, owner_id, memberId, now) - promisedTo(db, owner_id, memberId)
  return Math.min(limit, freeBalanceOf(db, owner_id), room)
}

/** Another table of the same shop is no first visit. */
const hadFirst = (db: Database, { brand, memberId }: Visit) =>
  db.has('SELECT 1 FROM venue_session WHERE brand_id = :brandId AND member_id = :memberId AND first_points > 0', {
    brandId: brand.id,
    memberId,
  })

/** Whoever works there earns nothing. `staffId` takes the money at the counter: then their own limits hold too. */
export function eggRule(db: Database, visit: Visit, now: number, staffId = 0) {
  const { brand, memberId, isFirst } = visit
  if (worksFor(db, memberId, brand.id)) return { first: 0, perYuan: 0, most: 0 }
  const staffLimits = staffId ? giftOptions(db, { brand, job: jobFor(db, staffId, brand.id) }, staffId, now) : undefined
  const most = Math.max(
    0,
    Math.min(leftFor(db, visit, now), staffLimits?.single_limit ?? Infinity, staffLimits?.remaining_daily ?? Infinity),
  )
  const first = isFirst && most >= FIRST_EGGS && !hadFirst(db, visit) ? FIRST_EGGS : 0
  return { first, perYuan: most > first ? EGGS_PER_YUAN : 0, most }
}

/** For an amount in fen. */
export const eggsFor = (amount: number) => Math.floor(yuan(amount)) * EGGS_PER_YUAN
