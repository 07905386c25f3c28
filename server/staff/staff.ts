/**
 * Who works for which brand and store, and in which role. `brand.owner_id` 0 means that nobody runs the brand. Where
 * nobody looks after it, see brands/left-alone, its side is played by the clock, and its eggs are the platform's.
 */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Call, type Database } from '../family'
import { SAMPLE_STAFF } from '../samples/brands'
import { brandById, type Brand } from '../brands/brands'

export type StaffRole = 'owner' | 'admin' | 'manager' | 'staff' | 'analyst'

export interface Job {
  brand_id: number
  /** 0 for the whole brand. */
  store_id: number
  role: StaffRole
}

/** What the member does for brands, the first one being the most important. */
export const jobsOf = (db: Database, memberId: number): Job[] =>
  db.all<Job>(
    `SELECT id AS brand_id, 0 AS store_id, 'owner' AS role, 0 AS place FROM brand WHERE owner_id = :memberId AND owner_id > 0
    UNION ALL SELECT brand_id, store_id, role, role <> 'admin' AS place FROM brand_staff WHERE member_id = :memberId ORDER BY place, brand_id`,
    { memberId },
  )

/** The brand that the member owns or administers: the only key to the rights of a merchant. */
export function merchantOf(db: Database, memberId: number): Brand | undefined {
  const job = jobsOf(db, memberId).find(({ role }) => role === 'owner' || role === 'admin')
  return job && brandById(db, job.brand_id)
}

/** The same for what only merchants may do. */
export const ownMerchant = ({ db, memberId }: Pick<Call, 'db' | 'memberId'>): Brand =>
  merchantOf(db, memberId) ?? refuse(REFUSED.notAllowed, '你还没有入驻的店铺')

/** Whoever works for a brand cannot earn by its tasks. */
export const worksFor = (db: Database, memberId: number, brandId: number): boolean =>
  jobsOf(db, memberId).some(({ brand_id }) => brand_id === brandId)

/** The same in SQL: the brands of `:memberId`. */
export const WORKPLACES =
  'SELECT id FROM brand WHERE owner_id = :memberId UNION SELECT brand_id FROM brand_staff WHERE member_id = :memberId'

/** What is said about a shop is said by its guests. */
export function leaveToGuests(db: Database, memberId: number, brandId: number): void {
  if (worksFor(db, memberId, brandId)) refuse(REFUSED.barred, '自己的店，留给客人来评价')
}

/** In SQL, for an order: a shop's own people say nothing about its goods, and lift neither its stars nor themselves. */
export const byOwnPeople = (
  order = 'purchase',
  buyer: 'member_id' | 'payer_id' = 'member_id',
) => `(EXISTS (SELECT 1 FROM brand b WHERE b.id = ${order}.brand_id AND b.owner_id = ${order}.${buyer})
  OR EXISTS (SELECT 1 FROM brand_staff s WHERE s.brand_id = ${order}.brand_id AND s.member_id = ${order}.${buyer}))`

export default defineFamily({
  tables: `
    CREATE TABLE brand_staff (
      id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, brand_id INTEGER NOT NULL, store_id INTEGER NOT NULL, role TEXT NOT NULL,
      UNIQUE (member_id, brand_id));`,
  personal: { brand_staff: 'delete' },
  onShopClosed: (db, brandId) => void db.run('DELETE FROM brand_staff WHERE brand_id = :brandId', { brandId }),
  firstData: () => ({
    brand_staff: SAMPLE_STAFF.map(([member_id, brand_id, store_id, role]) => ({ member_id, brand_id, store_id, role })),
  }),
})
