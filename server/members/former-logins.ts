/**
 * Whoever closed an account and comes back is no new friend of anybody's, and has had the welcome gifts: else the same person
 * could earn them again and again. Of phone numbers and host accounts, also of those given up before the account was closed,
 * only keyed traces are kept, for a year.
 */
import { ORDER } from '../../src/api/codes/order'
import { defineFamily, type Database } from '../family'
import { SAMPLES_CATEGORY } from '../samples/products'
import { DAY } from '../time'
import { traceOf } from './realname'

type Logins = Partial<Record<'phone' | 'wechat_id' | 'apple_id', string | null>>
/** What each member has once; of birthday eggs the day on which they came. */
type Once = 'benefit' | 'birthday' | 'coupon' | 'sample' | 'trial' | 'punch_card' | 'survey'

const tracesOf = (db: Database, { phone, wechat_id, apple_id }: Logins) =>
  [phone, wechat_id, apple_id].filter((login) => typeof login === 'string').map((login) => traceOf(db, login))

const loginsOf = (db: Database, memberId: number) =>
  db.one<Logins>('SELECT phone, wechat_id, apple_id FROM member WHERE id = :memberId', { memberId }) ?? {}

/** Belongs before every change of a login: what is given up stays known. */
export function keepLogins(db: Database, memberId: number): void {
  for (const trace of tracesOf(db, loginsOf(db, memberId)))
    db.run('INSERT OR IGNORE INTO past_login VALUES (:memberId, :trace)', { memberId, trace })
}

const allTracesOf = (db: Database, memberId: number): string[] => [
  ...tracesOf(db, loginsOf(db, memberId)),
  ...db.all<{ trace: string }>('SELECT trace FROM past_login WHERE member_id = :memberId', { memberId }).map(({ trace }) => trace),
]

/** Belongs before everything that empties an account. */
export function rememberMember(db: Database, memberId: number, now: number): void {
  keepLogins(db, memberId)
  const had = db.all<{ kind: Once; id: number }>(
    `SELECT 'benefit' AS kind, benefit_id AS id FROM held_benefit WHERE member_id = :memberId
    UNION SELECT 'coupon', coupon_id FROM held_coupon WHERE member_id = :memberId
    UNION SELECT 'sample', o.product_id FROM purchase o JOIN product p ON p.id = o.product_id
      WHERE o.payer_id = :memberId AND o.status <> ${ORDER.cancelled} AND p.category_id = ${SAMPLES_CATEGORY}
    UNION SELECT 'trial', trial_id FROM trial_application WHERE member_id = :memberId AND state NOT IN ('unpaid', 'pending', 'ended')
    UNION SELECT 'punch_card', card_id FROM own_punch_card WHERE member_id = :memberId
    UNION SELECT 'survey', survey_id FROM survey_answer WHERE member_id = :memberId
    UNION SELECT 'birthday', created_at / ${DAY} FROM ledger WHERE member_id = :memberId AND source LIKE :birthdays
    UNION SELECT kind, thing_id FROM former_claim WHERE trace IN (SELECT trace FROM past_login WHERE member_id = :memberId)`,
    { memberId, birthdays: `birthday:${memberId}:%` },
  )
  for (const trace of allTracesOf(db, memberId)) {
    db.run('INSERT OR REPLACE INTO former_login VALUES (:trace, :now)', { trace, now })
    for (const { kind, id } of had)
      db.run('INSERT OR REPLACE INTO former_claim VALUES (:trace, :kind, :id, :now)', { trace, kind, id, now })
  }
  db.run('DELETE FROM past_login WHERE member_id = :memberId', { memberId })
}

const isFormer = (db: Database, trace: string) => !!db.one('SELECT 1 FROM former_login WHERE trace = :trace', { trace })
export const wasHere = (db: Database, logins: Logins): boolean => tracesOf(db, logins).some((trace) => isFormer(db, trace))
/** Whoever closed an account before gets no welcome gift again. */
export const isReturning = (db: Database, memberId: number): boolean => allTracesOf(db, memberId).some((trace) => isFormer(db, trace))

/** With an account that is closed by now. */
export const hadBefore = (db: Database, memberId: number, kind: Once, id: number): boolean =>
  allTracesOf(db, memberId).some(
    (trace) => !!db.one('SELECT 1 FROM former_claim WHERE trace = :trace AND kind = :kind AND thing_id = :id', { trace, kind, id }),
  )

/** When birthday eggs last came to an account that is closed by now; 0 for never. */
export const formerBirthday = (db: Database, memberId: number): number =>
  Math.max(
    0,
    ...allTracesOf(db, memberId).map(
      (trace) =>
        db.one<{ day: number }>("SELECT MAX(thing_id) AS day FROM former_claim WHERE trace = :trace AND kind = 'birthday'", { trace })!
          .day * DAY,
    ),
  )

export default defineFamily({
  tables: `
    CREATE TABLE past_login (member_id INTEGER NOT NULL, trace TEXT NOT NULL, PRIMARY KEY (member_id, trace));
    CREATE TABLE former_login (trace TEXT PRIMARY KEY, closed_at INTEGER NOT NULL);
    CREATE TABLE former_claim (
      trace TEXT NOT NULL, kind TEXT NOT NULL, thing_id INTEGER NOT NULL, closed_at INTEGER NOT NULL, PRIMARY KEY (trace, kind, thing_id));
  `,
  passTime: (db, now) => {
    for (const table of ['former_login', 'former_claim'])
      db.run(`DELETE FROM ${table} WHERE closed_at < :since`, { since: now - 365 * DAY })
  },
})
