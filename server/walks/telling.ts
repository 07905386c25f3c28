/** Who lets others see where they walk. Nobody is shown anywhere unasked. */
import { defineFamily, type Database } from '../family'

/** In SQL, for a column with a member's id. */
export const tells = (column: string) => `${column} IN (SELECT member_id FROM walk_telling)`
export const tellsOthers = (db: Database, memberId: number): boolean =>
  db.has('SELECT 1 FROM walk_telling WHERE member_id = :memberId', { memberId })

export const setTelling = (db: Database, memberId: number, isOn: boolean): void =>
  void db.run(isOn ? 'INSERT OR IGNORE INTO walk_telling VALUES (:memberId)' : 'DELETE FROM walk_telling WHERE member_id = :memberId', {
    memberId,
  })

export default defineFamily({
  tables: 'CREATE TABLE walk_telling (member_id INTEGER PRIMARY KEY)',
  personal: { walk_telling: 'delete' },
  firstData: () => ({ walk_telling: [2, 3, 4, 5, 6, 7, 8].map((member_id) => ({ member_id })) }),
})
