/**
 * A shop whose owner leaves for good closes. It stays under the owner's number: were it nobody's, the platform would play its
 * people and pay once more for what the shop had paid for. What ends with it each family names with `onShopClosed`.
 */
import { familiesToEnd, type Database } from '../family'
import { isRun } from './brands'

export const isClosed = (db: Database, brandId: number) =>
  db.has(`SELECT 1 FROM brand WHERE id = :brandId AND NOT (${isRun()})`, { brandId })

export function closeShops(db: Database, ownerId: number, now: number): void {
  for (const { id } of db.all<{ id: number }>('SELECT id FROM brand WHERE owner_id = :ownerId', { ownerId }))
    for (const { onShopClosed } of familiesToEnd()) onShopClosed?.(db, id, now)
}
