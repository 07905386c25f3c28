/**
 * Work for brands that nobody runs: the clock accepts it in place of a person, and an invented proof looks like any other. So it
 * brings eggs that only buy things, and no more of them than each brand has for a day.
 */
import { defineFamily, type Database, type RowOf } from '../family'
import { dayText } from '../time'
import { book } from './ledger'

/** In eggs, for members who do its tasks and as much for creators. */
export const BRAND_DAY = 1000
type For = 'tasks' | 'creators'

const leftToday = (db: Database, brandId: number, purpose: For, now: number): number =>
  BRAND_DAY -
  (db.value<number>('SELECT eggs FROM unseen_day WHERE brand_id = :brandId AND purpose = :purpose AND day = :day', {
    brandId,
    purpose,
    day: dayText(now),
  }) ?? 0)

/** In SQL, for a task `t`: its brand still has the eggs for it on `:day`. */
export const HAS_EGGS = `MIN(t.reward, ${BRAND_DAY}) + COALESCE(
  (SELECT eggs FROM unseen_day d WHERE d.brand_id = t.brand_id AND d.purpose = 'tasks' AND d.day = :day), 0) <= ${BRAND_DAY}`

const spend = (db: Database, brandId: number, purpose: For, eggs: number, now: number) =>
  db.run('INSERT INTO unseen_day VALUES (:brandId, :purpose, :day, :eggs) ON CONFLICT DO UPDATE SET eggs = eggs + excluded.eggs', {
    brandId,
    purpose,
    day: dayText(now),
    eggs,
  })

/** Whether the brand still has the eggs for a task today; else its work waits for tomorrow. Belongs into the transaction that accepts it. */
export function takeForTask(db: Database, brandId: number, eggs: number, now: number): boolean {
  if (leftToday(db, brandId, 'tasks', now) < Math.min(eggs, BRAND_DAY)) return false
  spend(db, brandId, 'tasks', eggs, now)
  return true
}

type Owed = RowOf<typeof TABLES, 'unseen_work'>

/**
 * What a creator gets in place of money, an egg for each fen: at once as far as the brand has them today, then day by day.
 * Returns how they are told.
 */
export function oweCreator(db: Database, work: Pick<Owed, 'source' | 'member_id' | 'brand_id' | 'title' | 'eggs'>, now: number): string {
  db.insert('unseen_work', { ...work, rest: work.eggs, created_at: now })
  payCreators(db, now)
  return `「${work.title}」得了 ${work.eggs} 枚金蛋，${owedFor(db, work.source)!.rest ? '分几天到账，' : ''}只能用来兑换。`
}

/** How many works of theirs were accepted so: the book of commission knows only those that a person has seen. */
export const unseenWorksOf = (db: Database, memberId: number): number =>
  db.value<number>('SELECT COUNT(*) FROM unseen_work WHERE member_id = :memberId', { memberId })!

/** How much an accepted work brings in all, and what of it is still to come. */
export const owedFor = (db: Database, source: string) =>
  db.one<Pick<Owed, 'eggs' | 'rest'>>('SELECT eggs, rest FROM unseen_work WHERE source = :source', { source })

function payCreators(db: Database, now: number): void {
  for (const { id, source, member_id: memberId, brand_id: brandId, title, rest } of db.all<Owed>(
    'SELECT * FROM unseen_work WHERE rest > 0 ORDER BY id',
  )) {
    const amount = Math.min(rest, leftToday(db, brandId, 'creators', now))
    if (!amount) continue
    db.transaction(() => {
      spend(db, brandId, 'creators', amount, now)
      db.update('unseen_work', id, { rest: rest - amount })
      book(db, { memberId, amount, kind: 'announcement', title, source: `${source}:rest:${rest}`, brandId, bound: true }, now)
    })
  }
}

const TABLES = `
  CREATE TABLE unseen_day (brand_id INTEGER NOT NULL, purpose TEXT NOT NULL, day TEXT NOT NULL, eggs INTEGER NOT NULL, PRIMARY KEY (brand_id, purpose, day));
  CREATE TABLE unseen_work (
    id INTEGER PRIMARY KEY, source TEXT NOT NULL UNIQUE, member_id INTEGER NOT NULL, brand_id INTEGER NOT NULL, title TEXT NOT NULL,
    eggs INTEGER NOT NULL, rest INTEGER NOT NULL CHECK (rest >= 0), created_at INTEGER NOT NULL DEFAULT 0);
  CREATE INDEX unseen_work_member ON unseen_work (member_id);
  CREATE INDEX unseen_work_rest ON unseen_work (id) WHERE rest > 0;
`

export default defineFamily({
  tables: TABLES,
  personal: { unseen_work: 'delete' },
  passTime: payCreators,
})
