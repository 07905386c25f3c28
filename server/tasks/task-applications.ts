/** What members handed in for a brand's tasks, and what its people decided about it. */
import { REFUSED } from '@/api/codes'
import type { ApplicationHistory, TaskApplication } from '@/api/modules/merchant'
import { PROVED, TASK_STATUS } from '@/api/codes/task'
import { defineFamily, listPage, refuse, type Database, type PageWish } from '../family'
import { SAMPLE_DECISIONS } from '../samples/merchant-tasks'
import { HOUR, startOfDay, timeText } from '../time'
import { levelOf } from '../eggs/levels'
import type { Participation, Task } from './task'
import { review } from './tasks'

/** As merchants count: 0 waits for them, 1 was accepted, 2 was not. */
const GROUPS = [[TASK_STATUS.submitted, TASK_STATUS.reviewing, TASK_STATUS.appealing], PROVED, [TASK_STATUS.rejected]].map(String)
const STATE = `CASE WHEN p.status IN (${GROUPS[0]}) THEN 0 WHEN p.status IN (${GROUPS[1]}) THEN 1 ELSE 2 END`

/** Of one brand. What nobody handed in is none; `p` is the record, `t` the task. */
export const APPLICATIONS = `participation p JOIN task t ON t.id = p.task_id AND t.brand_id = :brandId
  AND p.proof <> '' AND p.status IN (${GROUPS.join()})`
export const IS_APPROVED = `p.status IN (${GROUPS[1]})`
export const IS_DECIDED = `p.status NOT IN (${GROUPS[0]})`

/** How much of what was handed in for one task waits. */
export const waitingWork = (db: Database, { id, brand_id }: Pick<Task, 'id' | 'brand_id'>): number =>
  db.value<number>(`SELECT COUNT(*) FROM ${APPLICATIONS} WHERE t.id = :id AND NOT (${IS_DECIDED})`, {
    id,
    brandId: brand_id,
  })!

interface Row extends Participation {
  state: 0 | 1 | 2
  title: string
  reward: number
  type: string
  description: string
  nickname: string
  avatar: string
  growth: number
  appeal: string | null
  appeal_images: string | null
  decided_at: number | null
  notes: string | null
  reviewer: string | null
}

/** The newest words of an appeal and the newest decision belong to it only while it stands where they brought it. */
const ROWS = `SELECT p.*, ${STATE} AS state, t.title, t.reward, t.type, t.description, m.nickname, m.avatar, m.growth, a.reason AS appeal, a.images AS appeal_images,
    d.created_at AS decided_at, d.notes, r.nickname AS reviewer
  FROM ${APPLICATIONS} JOIN member m ON m.id = p.member_id
  LEFT JOIN task_appeal a ON a.id = (SELECT MAX(id) FROM task_appeal WHERE record_id = p.id AND created_at >= COALESCE(unixepoch(p.proof ->> 'at', '-8 hours') * 1000, 0))
  LEFT JOIN task_decision d ON d.id = (SELECT MAX(id) FROM task_decision WHERE record_id = p.id) AND ${IS_DECIDED}
  LEFT JOIN member r ON r.id = d.member_id`

const listIn = (text: string | null) => (text ? (JSON.parse(text) as string[]) : [])

function applicationRecord(row: Row): TaskApplication {
  const proof = JSON.parse(row.proof) as { content?: string; images?: string[]; links?: string[]; at?: string }
  return {
    id: row.id,
    status: row.state,
    user_id: row.member_id,
    user_nickname: row.nickname,
    user_avatar: row.avatar,
    user_level: levelOf(row.growth).level,
    task_id: row.task_id,
    task_title: row.title,
    task_type: row.type,
    task_description: row.description,
    reward_amount: row.reward,
    created_at: proof.at || timeText(row.changed_at),
    submission_content: proof.content ?? '',
    images: proof.images ?? [],
    links: proof.links ?? [],
    appeal_reason: row.appeal ?? '',
    appeal_images: listIn(row.appeal_images),
    reviewed_at: row.state ? timeText(row.decided_at ?? row.changed_at) : '',
    reviewer_name: row.reviewer ?? '',
    review_notes: row.state ? (row.notes ?? row.reason) : '',
  }
}

/** What waits comes first, the oldest on top; below it what was decided last. */
export const applicationsOf = (db: Database, brandId: number, state: number | undefined, wish: PageWish) =>
  listPage<Pick<Row, 'id'>, TaskApplication>(
    db,
    // Only what is shown is read whole.
    `SELECT id FROM (SELECT p.id, ${STATE} AS state, p.changed_at,
      CASE WHEN ${IS_DECIDED} THEN (SELECT created_at FROM task_decision WHERE record_id = p.id ORDER BY id DESC LIMIT 1) END AS decided_at
      FROM ${APPLICATIONS}) ${state === undefined ? '' : 'WHERE state = :state'}
    ORDER BY state > 0, CASE state WHEN 0 THEN changed_at ELSE -COALESCE(decided_at, changed_at) END, id`,
    { brandId, ...(state !== undefined && { state }) },
    wish,
    ({ id }) => applicationOf(db, brandId, id),
  )

/** One of another brand is as unknown as one that does not exist. */
export function applicationOf(db: Database, brandId: number, id: number): TaskApplication {
  const row = db.one<Row>(`${ROWS} WHERE p.id = :id`, { brandId, id })
  return row ? applicationRecord(row) : refuse(REFUSED.notThere, '没有找到这条申请')
}

/** What else the member did for this brand; other brands are none of its business. */
export function historyOf(db: Database, brandId: number, { id, user_id }: TaskApplication): ApplicationHistory {
  const { count, decided, approved, last } = db.one<{ count: number; decided: number; approved: number; last: number | null }>(
    `SELECT COUNT(*) AS count, TOTAL(${IS_DECIDED}) AS decided, TOTAL(${IS_APPROVED}) AS approved, MAX(p.joined_at) AS last
    FROM ${APPLICATIONS} WHERE p.member_id = :memberId AND p.id <> :id`,
    { brandId, memberId: user_id, id },
  )!
  return {
    total_participations: count,
    approval_rate: decided ? Math.round((approved / decided) * 100) : 0,
    last_participation: last ? timeText(last) : '',
  }
}

export function applicationCounts(db: Database, brandId: number, now: number) {
  const { pending, approved, rejected } = db.one<Record<'pending' | 'approved' | 'rejected', number>>(
    `SELECT COALESCE(SUM(state = 0), 0) AS pending, COALESCE(SUM(state = 1), 0) AS approved, COALESCE(SUM(state = 2), 0) AS rejected
    FROM (SELECT ${STATE} AS state FROM ${APPLICATIONS})`,
    { brandId },
  )!
  const today = db.value<number>(
    `SELECT COUNT(*) FROM task_decision d JOIN participation p ON p.id = d.record_id JOIN task t ON t.id = p.task_id
    WHERE t.brand_id = :brandId AND d.created_at >= :since`,
    { brandId, since: startOfDay(now) },
  )!
  return { pending, approved, rejected, today }
}

export interface Decision {
  approved: boolean
  notes: string
  memberId: number
}

/** All of them or none, each once. */
export function decide(db: Database, brandId: number, ids: number[], { approved, notes, memberId }: Decision, now: number): void {
  db.transaction(() => {
    for (const id of ids) {
      if (applicationOf(db, brandId, id).user_id === memberId) refuse(REFUSED.barred, '自己交的，要请别的同事来看')
      review(db, id, approved, notes, now)
      db.insert('task_decision', { record_id: id, member_id: memberId, approved: Number(approved), notes, created_at: now })
    }
  })
}

export default defineFamily({
  tables: `
    CREATE TABLE task_decision (
      id INTEGER PRIMARY KEY AUTOINCREMENT, record_id INTEGER NOT NULL, member_id INTEGER NOT NULL, approved INTEGER NOT NULL, notes TEXT NOT NULL,
      created_at INTEGER NOT NULL);
    CREATE INDEX task_decision_record ON task_decision (record_id);`,
  personal: {
    // The shop sees who decided.
    task_decision: 'keep',
  },
  firstData: (now) => ({
    task_decision: SAMPLE_DECISIONS.map(([record_id, member_id, approved, notes, hours]) => ({
      record_id,
      member_id,
      approved,
      notes,
      created_at: now - hours * HOUR,
    })),
  }),
})
