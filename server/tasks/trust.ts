/**
 * How far a member can be relied on: 0 to 100 points in four parts, worked out from what they did. The profile shows ten
 * times as much and calls it credit.
 */
import { PROVED, TASK_STATUS } from '@/api/codes/task'
import type { Database } from '../family'
import { DAY } from '../time'

/**
 * These statuses make up the total in `submissionsOf`. Submitted, reviewing and appealing ones are
 * still open there: they raise the total but don't touch the rate.
 */
const HANDED_IN = [...PROVED, TASK_STATUS.submitted, TASK_STATUS.reviewing, TASK_STATUS.appealing, TASK_STATUS.rejected]

/** Beginners start with this share of each part. */
const START = 0.8
const DAYS_TOGETHER = 60
const SIGNINS = 20

/**
 * The order matters: `trustOf` takes the first entry whose `from` the score reaches, so the
 * highest must come first. The last one starts at 0, which no score falls below, so a level is
 * found for each score.
 */
export const TRUST_LEVELS = [
  { level: 'excellent', label: '优秀', from: 90 },
  { level: 'good', label: '良好', from: 80 },
  { level: 'fair', label: '一般', from: 70 },
  { level: 'low', label: '待提升', from: 0 },
]

interface Change {
  at: number
  reason: string
  points: number
}

/** Each event counts as far as its part has room; `changes` holds what it really moved. */
function partOf(name: string, most: number, desc: string, events: Change[]) {
  // A part of 40 starts at 32. The four parts start at 32 + 24 + 16 + 8 = 80 together, which is
  // already "good".
  let score = most * START
  const changes = events.flatMap((event) => {
    // The limits apply after each event, not to the sum, so events must come oldest first. With 40
    // of 40 a pass moves nothing and leaves no change, and the next rejection leads to 36. With 2
    // left, a rejection is listed as -2, not -4.
    const next = Math.min(most, Math.max(0, score + event.points))
    const points = next - score
    score = next
    return points ? [{ ...event, points }] : []
  })
  return { name, weight: `${most}%`, desc, score, changes }
}

export function trustOf(db: Database, memberId: number, now: number) {
  // Each participation counts once, by the status it has now. When a rejected one is approved
  // later, its -4 is gone and a +1 stands at the new `changed_at`.
  const outcomes = db.all<{ at: number; approved: number }>(
    `SELECT changed_at AS at, status IN (${PROVED.join()}) AS approved FROM participation
    WHERE member_id = :memberId AND status IN (${PROVED.join()}, ${TASK_STATUS.rejected}) ORDER BY changed_at, id`,
    { memberId },
  )
  // Sorted because every twentieth row becomes an event: 45 sign-ins give a point at the moments
  // of the 20th and the 40th.
  const signins = db.all<{ at: number }>('SELECT created_at AS at FROM signin WHERE member_id = :memberId ORDER BY created_at', {
    memberId,
  })
  const joined = db.value<number>('SELECT created_at FROM member WHERE id = :memberId', { memberId })!
  const checked = db.all<{ at: number }>('SELECT updated_at AS at FROM realname WHERE member_id = :memberId AND status = 1 LIMIT 1', {
    memberId,
  })
  // Full periods count: 59 days give 0, 125 days give 2.
  const roundsTogether = Math.floor((now - joined) / (DAYS_TOGETHER * DAY))

  const parts = [
    partOf(
      '任务质量',
      40,
      '通过一个任务加 1 分，没通过减 4 分，改好后还给你',
      outcomes.map(({ at, approved }) => (approved ? { at, reason: '任务通过', points: 1 } : { at, reason: '任务没有通过', points: -4 })),
    ),
    partOf(
      '常来坐坐',
      30,
      `每签到 ${SIGNINS} 天加 1 分`,
      signins.filter((_, index) => (index + 1) % SIGNINS === 0).map(({ at }) => ({ at, reason: `又签到了 ${SIGNINS} 天`, points: 1 })),
    ),
    partOf(
      '相识多久',
      20,
      `每过 ${DAYS_TOGETHER} 天加 1 分`,
      Array.from({ length: roundsTogether }, (_, index) => ({
        at: joined + (index + 1) * DAYS_TOGETHER * DAY,
        reason: `又相识了 ${DAYS_TOGETHER} 天`,
        points: 1,
      })),
    ),
    partOf(
      '实名认证',
      10,
      '通过后加 2 分',
      checked.map(({ at }) => ({ at, reason: '通过了实名认证', points: 2 })),
    ),
  ]
  const score = parts.reduce((sum, part) => sum + part.score, 0)
  return {
    score,
    level: TRUST_LEVELS.find(({ from }) => score >= from)!,
    parts,
    changes: parts.flatMap(({ changes }) => changes).sort((a, b) => b.at - a.at),
  }
}

/** What was handed in for a reward, and what became of it. */
export function submissionsOf(db: Database, memberId: number) {
  const { total, approved, rejected } = db.one<Record<'total' | 'approved' | 'rejected', number>>(
    `SELECT COUNT(*) AS total, COALESCE(SUM(status IN (${PROVED.join()})), 0) AS approved, COALESCE(SUM(status = ${TASK_STATUS.rejected}), 0) AS rejected
    FROM participation WHERE member_id = :memberId AND status IN (${HANDED_IN.join()})`,
    { memberId },
  )!
  // Without an approval this is 0, which also avoids 0 / 0. Three approved and one rejected give
  // 75, however many are still open.
  return { total, approved, rejected, rate: approved && Math.round((approved / (approved + rejected)) * 100) }
}
