/** What the membership that can be bought gives beside the member's level, and how long it lasts. */
import type { Database } from '../family'
import { lastMoment } from '../time'

/** The purchase page promises exactly this. */
export const VIP_PERKS = {
  /** More eggs for each sign-in, beside those for the level. */
  signBonus: 5,
  /** How much faster growth comes, beside what the level does for it. */
  growthRate: 2,
  /** Eggs to claim each month. */
  monthlyGift: 100,
}
// Members-only products are open to VIP members of every level, and taking eggs out is free for them.

/** Days that are bought or given begin where the running membership ends. */
export function addVipDays(db: Database, id: number, days: number, now: number): { starts_at: number; ends_at: number } {
  const vip_ends_at = db.value<number>('SELECT vip_ends_at FROM member WHERE id = :id', { id })!
  const starts_at = Math.max(now, vip_ends_at)
  const ends_at = lastMoment(starts_at, days)
  db.update('member', id, { vip_level: 1, vip_ends_at: ends_at })
  return { starts_at, ends_at }
}
