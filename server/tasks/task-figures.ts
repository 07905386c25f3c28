/** How much members do, and how fast: what rankings and statistics count. */
import { PROVED, TASK_STATUS } from '@/api/codes/task'
import type { Database } from '../family'
import { dayText, momentOf, mondayOf } from '../time'
import { OF_SHOPS } from './shop-tasks'

interface Row {
  user_id: number
  nickname: string
  avatar: string
  joined: number
  completed: number
  earned: number
  minutes: number
}

/** How many tasks the member has proved in that time that count for rewards of the platform. */
export const countedSince = (db: Database, memberId: number, since: number, until = Number.MAX_SAFE_INTEGER) =>
  db.value<number>(
    `SELECT COUNT(*) FROM participation
    WHERE member_id = :memberId AND status IN (${PROVED.join()}) AND changed_at >= :since AND changed_at < :until AND task_id NOT IN ${OF_SHOPS}`,
    { memberId, since, until },
  )!

const PAID = [TASK_STATUS.done, TASK_STATUS.claimed].join()

/** When a period began, by the calendar; 0 for all time. */
export function startOf(period: string, now: number): number {
  const today = dayText(now)
  const [year, month] = [today.slice(0, 4), Number(today.slice(5, 7))]
  switch (period) {
    case 'week':
      return momentOf(mondayOf(now))
    case 'month':
      return momentOf(`${today.slice(0, 7)}-01`)
    case 'quarter':
      return momentOf(`${year}-${String(month - ((month - 1) % 3)).padStart(2, '0')}-01`)
    case 'year':
      return momentOf(`${year}-01-01`)
    default:
      return 0
  }
}

/** In SQL, for a task `t`, by the page's word for a kind. */
export const RANKED_KINDS: Record<string, string> = {
  daily: "t.period = 'daily'",
  trial: "t.type = 'trial'",
  review: "t.type = 'dianping'",
  survey: "t.type = 'survey'",
  game: "t.type = 'game'",
}

/** Who has finished something. Ad coins are no gold eggs: they count as tasks, not as earnings. */
export function membersSince(db: Database, since: number, kind = '1'): Row[] {
  return db.all<Row>(
    `
    SELECT m.id AS user_id, m.nickname, m.avatar, COUNT(p.id) AS joined, COALESCE(SUM(p.status IN (${PROVED.join()})), 0) AS completed,
      COALESCE(SUM(CASE WHEN p.status IN (${PAID}) AND t.coin = 'eggs' AND t.id NOT IN ${OF_SHOPS} THEN t.reward END), 0) AS earned,
      COALESCE(AVG(CASE WHEN p.status IN (${PROVED.join()}) THEN (p.changed_at - p.joined_at) / 60000 END), 0) AS minutes
    FROM participation p JOIN task t ON t.id = p.task_id JOIN member m ON m.id = p.member_id
    WHERE m.disabled_at IS NULL AND p.changed_at >= :since AND ${kind} GROUP BY m.id HAVING completed > 0`,
    { since },
  )
}

export const durationText = (minutes: number) =>
  minutes < 60 ? `${Math.max(1, Math.round(minutes))} 分钟` : `${Math.round(minutes / 6) / 10} 小时`

const memberEntry = ({ user_id, nickname, avatar, joined, completed, earned, minutes }: Row) => {
  const rate = joined ? Math.round((completed / joined) * 100) : 0
  return {
    id: user_id,
    user_id,
    nickname,
    avatar,
    completed_tasks: completed,
    earned_points: earned,
    points: earned,
    total_reward: earned,
    completion_rate: rate,
    efficiency_rate: rate,
    avg_completion_time: durationText(minutes),
    /** Much done, and little left lying. */
    score: Math.round((completed * rate) / 10),
  }
}

const IDLE = 'FROM member WHERE disabled_at IS NULL AND id NOT IN (SELECT value FROM json_each(:busy))'
/** Those who have finished nothing, the first to join on top. */
export const idleMembers = (db: Database, values: { busy: number[]; from: number; most: number }): MemberEntry[] =>
  db
    .all<Row>(
      `SELECT id AS user_id, nickname, avatar, 0 AS joined, 0 AS completed, 0 AS earned, 0 AS minutes ${IDLE} AND id >= :from ORDER BY id LIMIT :most`,
      values,
    )
    .map(memberEntry)
export const idleBefore = (db: Database, values: { busy: number[]; id: number }) =>
  db.value<number>(`SELECT COUNT(*) ${IDLE} AND id < :id`, values)!

export type MemberEntry = ReturnType<typeof memberEntry>
export const sortedMembers = (rows: Row[], by: keyof MemberEntry) =>
  rows.map(memberEntry).sort((a, b) => Number(b[by]) - Number(a[by]) || b.earned_points - a.earned_points || a.id - b.id)
