/**
 * Whoever closed an account and comes back is no new friend of anybody's, and has had the welcome gifts: else the same person
 * could earn them again and again. The same holds for whoever begins anew with a login that another account gave up. Of phone
 * numbers, host accounts and student numbers only keyed traces are kept, for a year. What comes once for a person each family names
 * with `once`.
 */
import { allFamilies, defineFamily, type Database, type Values } from '../family'
import { DAY } from '../time'
import { traceOf } from './realname'

type Logins = Partial<Record<'phone' | 'wechat_id' | 'apple_id', string | null>>

const tracesOf = (db: Database, { phone, wechat_id, apple_id }: Logins) =>
  [phone, wechat_id, apple_id].filter((login) => typeof login === 'string').map((login) => traceOf(db, login))

const loginsOf = (db: Database, memberId: number) =>
  db.one<Logins>('SELECT phone, wechat_id, apple_id FROM member WHERE id = :memberId', { memberId }) ?? {}

/** For what else proves who somebody is, such as a student number. */
export const keepTrace = (db: Database, memberId: number, trace: string): void =>
  void db.run('INSERT OR IGNORE INTO past_login VALUES (:memberId, :trace)', { memberId, trace })

function keepLogins(db: Database, memberId: number): void {
  for (const trace of tracesOf(db, loginsOf(db, memberId))) keepTrace(db, memberId, trace)
}

const allTracesOf = (db: Database, memberId: number): string[] => [
  ...tracesOf(db, loginsOf(db, memberId)),
  ...db.all<{ trace: string }>('SELECT trace FROM past_login WHERE member_id = :memberId', { memberId }).map(({ trace }) => trace),
]

/** What is booked once for a member has their number in its name. Without it the name is the same for all accounts of a person. */
const nameOf = (source: string, memberId: number) => `${source}:`.replace(`:${memberId}:`, ':me:')

function rewardsOf(db: Database, memberId: number): string[] {
  const booked = "SELECT source FROM ledger WHERE member_id = :memberId AND amount > 0 AND kind IN ('activity', 'system')"
  return [
    ...db.all<{ source: string }>(booked, { memberId }).map(({ source }) => nameOf(source, memberId)),
    ...allTracesOf(db, memberId).flatMap((trace) =>
      db.all<{ name: string }>('SELECT name FROM former_reward WHERE trace = :trace', { trace }).map(({ name }) => name),
    ),
  ].filter((name) => name.includes(':me:'))
}

const allOnce = () => allFamilies().flatMap(({ once }) => Object.entries(once ?? {}))

/**
 * Belongs before everything that empties an account or changes its logins. `heir` is the account that goes on, often the same one:
 * to it alone nothing of this is a former account's.
 */
export function rememberMember(db: Database, memberId: number, now: number, heir = 0): void {
  keepLogins(db, memberId)
  const had = [
    ...allOnce().flatMap(([kind, sql]) =>
      db.all<{ id: number }>(sql, { memberId, goesOn: heir === memberId }).map(({ id }) => ({ kind, id })),
    ),
    // With accounts before this one.
    ...db.all<{ kind: string; id: number }>(
      'SELECT kind, thing_id AS id FROM former_claim WHERE trace IN (SELECT trace FROM past_login WHERE member_id = :memberId)',
      { memberId },
    ),
  ]
  const rewards = rewardsOf(db, memberId)
  for (const trace of allTracesOf(db, memberId)) {
    const keep = (table: string, names: Values) => {
      const values = { trace, ...names, closed_at: now, member_id: heir }
      const fields = Object.keys(values)
      // What an account before this one has left stays that one's.
      const sql = `INSERT INTO ${table} (${fields.join()}) VALUES (:${fields.join(', :')}) ON CONFLICT DO UPDATE SET closed_at = :closed_at`
      db.run(sql, values)
    }
    keep('former_login', {})
    for (const name of rewards) keep('former_reward', { name })
    for (const { kind, id } of had) keep('former_claim', { kind, thing_id: id })
  }
}

/** Nobody has the number 0. */
const isFormer = (db: Database, trace: string, memberId = -1) =>
  db.has('SELECT 1 FROM former_login WHERE trace = :trace AND member_id <> :memberId', { trace, memberId })
export const wasHere = (db: Database, logins: Logins): boolean => tracesOf(db, logins).some((trace) => isFormer(db, trace))
/** Whoever had an account before gets no welcome gift again. */
export const isReturning = (db: Database, memberId: number): boolean =>
  allTracesOf(db, memberId).some((trace) => isFormer(db, trace, memberId))

/** What came to this person, of a kind that some family names with `once`, with accounts that are closed by now. */
export function allBefore(db: Database, memberId: number, kind: string): number[] {
  if (!allOnce().some(([name]) => name === kind)) throw new Error(`No family says what "${kind}" is`)
  return allTracesOf(db, memberId).flatMap((trace) =>
    db
      .all<{ thing_id: number }>('SELECT thing_id FROM former_claim WHERE trace = :trace AND kind = :kind AND member_id <> :memberId', {
        trace,
        kind,
        memberId,
      })
      .map(({ thing_id }) => thing_id),
  )
}

/** Most things have come to nobody who left: then nothing needs to be known of the member. */
export const hadBefore = (db: Database, memberId: number, kind: string, id: number): boolean =>
  db.has('SELECT 1 FROM former_claim WHERE kind = :kind AND thing_id = :id', { kind, id }) && allBefore(db, memberId, kind).includes(id)

/** Whether a reward that is booked once came to this person with an account that is closed by now: `hadReward` asks for both. */
export const hadFormerReward = (db: Database, memberId: number, source: string): boolean =>
  allTracesOf(db, memberId).some((trace) =>
    db.has('SELECT 1 FROM former_reward WHERE trace = :trace AND name = :name AND member_id <> :memberId', {
      trace,
      name: nameOf(source, memberId),
      memberId,
    }),
  )

export default defineFamily({
  tables: `
    CREATE TABLE past_login (member_id INTEGER NOT NULL, trace TEXT NOT NULL, PRIMARY KEY (member_id, trace));
    CREATE TABLE former_login (trace TEXT PRIMARY KEY, closed_at INTEGER NOT NULL, member_id INTEGER NOT NULL DEFAULT 0);
    CREATE TABLE former_claim (
      trace TEXT NOT NULL, kind TEXT NOT NULL, thing_id INTEGER NOT NULL, closed_at INTEGER NOT NULL, member_id INTEGER NOT NULL DEFAULT 0,
      PRIMARY KEY (trace, kind, thing_id));
    CREATE INDEX former_claim_thing ON former_claim (kind, thing_id);
    CREATE TABLE former_reward (
      trace TEXT NOT NULL, name TEXT NOT NULL, closed_at INTEGER NOT NULL, member_id INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (trace, name));
  `,
  // Traces never say which closed account they come from.
  personal: { past_login: 'delete', former_login: { member_id: 0 }, former_claim: { member_id: 0 }, former_reward: { member_id: 0 } },
  passTime: (db, now) => {
    for (const table of ['former_login', 'former_claim', 'former_reward'])
      db.run(`DELETE FROM ${table} WHERE closed_at < :since`, { since: now - 365 * DAY })
  },
})
