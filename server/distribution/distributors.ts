/**
 * Distributors: members who earn when friends whom they brought here buy something. The team below each follows who invited
 * whom; whoever came alone may have joined one with the application.
 */
import { DISTRIBUTION_REFUSED, DISTRIBUTOR_LEVELS } from '@/api/codes/distribution'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { IS_KEPT } from '../orders/after-sales'
import { NO_SAMPLE } from '../products/products'
import { SAMPLE_DISTRIBUTORS } from '../samples/distribution'
import { DAY } from '../time'

/** Friends further down are nobody's team. */
export const TEAM_DEPTH = 3

export interface Distributor extends RowOf<typeof TABLES, 'distributor'> {
  level: (typeof DISTRIBUTOR_LEVELS)[number]
}

/** In SQL, whom `:memberId` has brought or taken in, the nearest at step 1. A closed account stays in its place. */
export const TEAM = `(WITH RECURSIVE team (member_id, step) AS (
    SELECT id, 1 FROM member WHERE invited_by = :memberId
    UNION ALL SELECT member_id, 1 FROM team_place WHERE above_id = :memberId
    UNION ALL SELECT m.id, step + 1 FROM team CROSS JOIN member m ON m.invited_by = team.member_id WHERE step < ${TEAM_DEPTH}
    UNION ALL SELECT p.member_id, step + 1 FROM team CROSS JOIN team_place p ON p.above_id = team.member_id WHERE step < ${TEAM_DEPTH})
  SELECT member_id, step FROM team)`

export const aboveOf = (db: Database, memberId: number) =>
  db.value<number | null>(
    'SELECT COALESCE((SELECT invited_by FROM member WHERE id = :memberId), (SELECT above_id FROM team_place WHERE member_id = :memberId))',
    { memberId },
  ) ?? undefined

/** Those above a member, nearest first. */
export function peopleAbove(db: Database, memberId: number, most = Infinity): number[] {
  const people: number[] = []
  for (let next = aboveOf(db, memberId); next && people.length < most; next = aboveOf(db, next)) people.push(next)
  return people
}

/** Friends with an order in money that could not be given back any more at that moment; no more are counted than a level asks for. */
const friendsWhoBought = (db: Database, memberId: number, now: number) =>
  db.value<number>(
    `SELECT COUNT(*) FROM (SELECT 1 FROM (SELECT id AS friend FROM member WHERE invited_by = :memberId UNION ALL SELECT member_id FROM team_place WHERE above_id = :memberId)
    WHERE EXISTS (SELECT 1 FROM purchase o WHERE o.payer_id = friend AND o.cash > o.shipping AND o.${NO_SAMPLE} AND ${IS_KEPT}) LIMIT ${DISTRIBUTOR_LEVELS[2].friends})`,
    { memberId, now },
  )!

/** Nothing for whoever is none, was none at that time, or has closed the account. */
export function distributorOf(db: Database, memberId: number, at: number): Distributor | undefined {
  const row = db.one<RowOf<typeof TABLES, 'distributor'>>(
    'SELECT * FROM distributor WHERE member_id = :memberId AND joined_at <= :at AND NOT EXISTS (SELECT 1 FROM member WHERE id = :memberId AND disabled_at IS NOT NULL)',
    { memberId, at },
  )
  if (!row) return undefined
  const friends = friendsWhoBought(db, memberId, at)
  return { ...row, level: DISTRIBUTOR_LEVELS.filter((level) => friends >= level.friends).pop()! }
}

/** For what only distributors may see and do. */
export const ownDistributor = (db: Database, memberId: number, now: number): Distributor =>
  distributorOf(db, memberId, now) ?? refuse(DISTRIBUTION_REFUSED.notDistributor, '你还不是分销员，先申请加入吧')

/** Whoever came alone joins the team of `aboveId`, unless that is below them. */
export function joinTeam(db: Database, memberId: number, aboveId: number): void {
  if (aboveId === memberId || aboveOf(db, memberId) || peopleAbove(db, aboveId).includes(memberId)) return
  db.insert('team_place', { member_id: memberId, above_id: aboveId })
}

const TABLES = `
  CREATE TABLE distributor (member_id INTEGER PRIMARY KEY, joined_at INTEGER NOT NULL);
  CREATE TABLE team_place (member_id INTEGER PRIMARY KEY, above_id INTEGER NOT NULL);
  CREATE INDEX team_place_above ON team_place (above_id);
`

export default defineFamily({
  tables: TABLES,
  personal: {
    distributor: 'delete',
    // Those below keep who is above.
    team_place: 'keep',
  },
  firstData: (now) => ({
    distributor: SAMPLE_DISTRIBUTORS.map(([member_id, days]) => ({ member_id, joined_at: now - days * DAY })),
  }),
})
