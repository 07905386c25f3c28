/**
 * Nobody looks after a shop that has no owner, nor after that of a sample member as whom nobody has been here for two days: there,
 * and only there, the clock does what its people would do.
 */
import type { Database } from '../family'
import { AWAY, hasCome } from '../members/sample-members'
import { storeById } from './brands'

/** In SQL, for a brand. */
export const isLeftAlone = (brand = 'brand') => `(${brand}.owner_id = 0 OR ${brand}.owner_id IN ${AWAY})`

/** In SQL: shops whose owner somebody is, or once was. What happened there is their own. */
export const OWN_SHOPS = `(SELECT id FROM brand WHERE owner_id > 0 AND ${hasCome('owner_id')})`

/** The same for their places. */
export const OWN_STORES = `(SELECT id FROM store WHERE brand_id IN ${OWN_SHOPS})`

/** In SQL: the shops whose people decide themselves. */
export const TENDED = `(SELECT id FROM brand WHERE NOT ${isLeftAlone()})`

/** The owner who looks after a shop and pays for it; 0 where nobody does, and then the platform pays. */
export const keeperOf = (db: Database, brandId: number): number =>
  db.value<number>(`SELECT owner_id FROM brand WHERE id = :brandId AND NOT ${isLeftAlone()}`, { brandId }) ?? 0

export const isTended = (db: Database, brandId: number): boolean => keeperOf(db, brandId) > 0

/** Whether people of the brand stand at this door. */
export const isStaffed = (db: Database, storeId: number) => isTended(db, storeById(db, storeId).brand_id)
