/** How far students have come with the tasks of the partner's brands: begun, sent in, checked, and paid once. */
import { REFUSED } from '@/api/codes'
import { brandById } from '../brands/brands'
import type { Call } from '../family'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { bookUnseenReward, owedFor } from '../eggs/unseen-work'
import { hadBefore } from '../members/former-logins'
import { noteTry, wrongTries } from '../members/tries'
import { defineReview } from '../shared/reviews'
import { MINUTE } from '../time'
import type { CampusClaim } from './claims'
import { checkOpen, taskById, type CampusTask } from './follow-tasks'
import { isShownAt, partnerBrand } from './partner'
import { mustStudy } from './students'

type Progress = RowOf<typeof TABLES, 'campus_follow'>

/** Nobody here sees who follows whom elsewhere, so the clock says yes: by the way a task is checked. The code at the stall takes no time. */
const CHECK_TIME: Record<number, number> = { 1: 10_000, 2: 10_000, 5: MINUTE }
const MOST_WRONG = 5

const progressOf = (db: Database, taskId: number, memberId: number | undefined): Progress | undefined =>
  db.one<Progress>('SELECT * FROM campus_follow WHERE task_id = :taskId AND member_id = :memberId', { taskId, memberId })

export const taskClaim = (db: Database, taskId: number, memberId: number | undefined): CampusClaim | undefined =>
  db.one<CampusClaim>('SELECT * FROM campus_claim WHERE task_id = :taskId AND member_id = :memberId', { taskId, memberId })

/** 0 not sent in, 1 waits to be checked, 2 checked. */
export function taskStanding(db: Database, taskId: number, memberId: number | undefined, now: number) {
  const { due_at, sent_at } = progressOf(db, taskId, memberId) ?? {}
  const claim = taskClaim(db, taskId, memberId)
  return {
    status: claim || (due_at && due_at <= now) ? 2 : sent_at ? 1 : 0,
    claimed: Number(!!claim),
    claim_id: claim?.id ?? 0,
  }
}

function checkTask(db: Database, { id, brand_id }: CampusTask, memberId: number, now: number): void {
  const { school_id } = mustStudy(db, memberId, now)
  const brand = partnerBrand(db, brand_id)
  if (!brand || !isShownAt(brand, school_id)) refuse(REFUSED.notClaimable, '这个任务不在你的学校')
  if (hadBefore(db, memberId, 'campus-task', id)) refuse(REFUSED.notClaimable, '每人一次，你以前的账号已经领过')
}

/** Begun twice, it goes on. */
export function startTask(db: Database, taskId: number, memberId: number, now: number): Progress {
  const task = taskById(db, taskId)
  checkTask(db, task, memberId, now)
  const time = CHECK_TIME[task.verify_mode]
  const due_at = time ? now + time : null
  const progress = progressOf(db, taskId, memberId)
  if (!progress?.due_at) checkOpen(db, taskId, now)
  if (!progress) db.insert('campus_follow', { task_id: taskId, member_id: memberId, due_at })
  // Whom the desk has sent back begins anew.
  else if (!progress.due_at && due_at) db.update('campus_follow', progress.id, { due_at })
  return progressOf(db, taskId, memberId)!
}

const isCodeOf = (db: Database, { brand_id }: CampusTask, code: string, now: number) =>
  db.has('SELECT 1 FROM campus_event WHERE brand_id = :brand_id AND material_code = :code AND :now BETWEEN starts_at AND ends_at', {
    brand_id,
    code,
    now,
  })

/** The code hangs at the brand's stall: who knows it was there. It begins a task of whose start nobody heard. */
export function sendTask({ db, memberId, now }: Call, taskId: number, code: string): void {
  const { id } = startTask(db, taskId, memberId, now)
  const task = taskById(db, taskId)
  if (task.verify_mode === 3) {
    // One for each task: a known code would begin the count of all others anew.
    const subject = `campus-material:${memberId}:${taskId}`
    if (wrongTries(db, subject, now) >= MOST_WRONG) refuse(REFUSED.notClaimable, '物料码错了太多次，过 15 分钟再试')
    const isRight = isCodeOf(db, task, code, now)
    noteTry(db, subject, isRight, now)
    if (!isRight) refuse(REFUSED.notClaimable, '物料码不对，看看摊位上的那一个')
    db.update('campus_follow', id, { due_at: now })
  }
  db.run('UPDATE campus_follow SET sent_at = COALESCE(sent_at, :now) WHERE id = :id', { id, now })
}

const sourceOf = (taskId: number, memberId: number) => `campus_task:${taskId}:${memberId}`

export const isStillComing = (db: Database, { task_id, member_id }: CampusClaim) => !!owedFor(db, sourceOf(task_id, member_id))?.rest

/** What a collected task has brought by now: the rest follows on the next days. */
export const cameFor = (db: Database, { id, eggs }: { id: number; eggs: number }, memberId: number): number =>
  eggs - (owedFor(db, sourceOf(id, memberId))?.rest ?? 0)

/** Asked for twice, it is the same one. */
export function claimTask(db: Database, taskId: number, memberId: number, now: number): CampusClaim {
  return db.transaction(() => {
    const formerClaim = taskClaim(db, taskId, memberId)
    if (formerClaim) return formerClaim
    const task = taskById(db, taskId)
    checkTask(db, task, memberId, now)
    if (taskStanding(db, taskId, memberId, now).status !== 2) refuse(REFUSED.notClaimable, '还没有核验通过，先完成关注')
    db.insert('campus_claim', {
      // There may be several, each from another brand.
      member_id: memberId,
      task_id: taskId,
      title: `${task.eggs} 金蛋 · ${brandById(db, task.brand_id).name}`,
      delivery: 'instant',
      claimed_at: now,
      used_at: now,
      expires_at: now,
    })
    const reward = { memberId, amount: task.eggs, kind: 'activity', title: `校园任务：${task.title}` } as const
    bookUnseenReward(db, { ...reward, source: sourceOf(taskId, memberId), brandId: task.brand_id }, now)
    return taskClaim(db, taskId, memberId)!
  })
}

/** A desk that looks for itself: it lets somebody through, or sends them back to follow first. */
defineReview('campus-task', (db, id, approve, _reason, now) =>
  db.update('campus_follow', id, approve ? { due_at: now } : { due_at: null, sent_at: null }),
)

const TABLES = `
  CREATE TABLE campus_follow (
    id INTEGER PRIMARY KEY AUTOINCREMENT, task_id INTEGER NOT NULL, member_id INTEGER NOT NULL, due_at INTEGER, sent_at INTEGER,
    UNIQUE (task_id, member_id));
`

export default defineFamily({
  tables: TABLES,
  personal: { campus_follow: 'delete' },
  once: { 'campus-task': 'SELECT task_id AS id FROM campus_claim WHERE member_id = :memberId AND task_id > 0' },
})
