/** Proof that a task was done: what the server itself has seen, never what the caller says about it. */
import { TASK_STATUS } from '@/api/codes/task'
import { defineFamily, type Database } from '../family'
import { timeText } from '../time'
import { tellReward } from '../eggs/reward-news'
import { obstacle } from '../refusal'
import { memberById, type Member } from '../members/members'
import { tellWork } from '../messages/shop-notices'
import { hadBefore } from '../members/former-logins'
import type { Participation, Task } from './task'
import { claimReward, complete, joinTask, move, ownRecord, participationIn, roundOf, taskById } from './tasks'
import { progressOf } from './task-record'

export interface Verdict {
  verified: boolean
  message: string
  reward_integral: number
  reward_amount: number
  progress?: number
  target?: number
}

/** Between two counted videos: nobody watches faster. */
const VIDEO_SECONDS = 15

/** First steps: what is so of a member finishes them, whether they were joined or not. */
const FIRST_STEPS: Record<string, (member: Member) => string | undefined> = {
  login_auto: () => undefined,
  profile_auto: ({ avatar, nickname, phone }) => (avatar && nickname && phone ? undefined : '头像、昵称和手机号都填好才算完成'),
  realname_auto: ({ verified }) => (verified === 2 ? undefined : '还没有通过实名认证'),
}

/** Undefined when the task is proved, else what is missing. */
function missingFor(db: Database, task: Task, record: Participation, now: number): string | undefined {
  const firstStep = FIRST_STEPS[task.verify]
  if (firstStep) return firstStep(memberById(db, record.member_id))
  switch (task.verify) {
    case 'browse_auto':
      if (!record.left_at) return '先打开页面看一看吧'
      // Whoever leaves once more begins anew.
      return now - record.left_at < task.stay * 1000 ? `一次停留满 ${task.stay} 秒才算，再去看看吧` : undefined
    case 'screenshot_ocr':
      // What was done in the app itself needs no picture.
      return task.action && progressOf(db, task, record) >= task.target ? undefined : '请先上传照片或链接'
    case 'step_auto': {
      const missingSteps = task.target - progressOf(db, task, record)
      return missingSteps > 0 ? `还差 ${missingSteps} 步，同步后再来看看` : undefined
    }
    default:
      return progressOf(db, task, record) >= task.target
        ? undefined
        : task.target > 1
          ? `还差 ${task.target - progressOf(db, task, record)} 次`
          : '还没有完成，做完再来看看'
  }
}

/** Nobody has to join first: who has done it already takes part from now on, if there is a place. */
function joinDone(db: Database, task: Task, memberId: number, now: number): Participation | undefined {
  const joining = { member_id: memberId, round: roundOf(task.period, now), status: TASK_STATUS.joined, joined_at: now } as Participation
  const problem = missingFor(db, task, joining, now) || obstacle(() => joinTask(db, task.id, memberId, now))
  return problem ? undefined : participationIn(db, task, memberId, now)
}

/** Whoever did not ask for the check hears of the reward wherever they are. */
export function verifyTask(db: Database, taskId: number, memberId: number, now: number, hasAsked = true): Verdict {
  return db.transaction(() => {
    const task = taskById(db, taskId)
    const record = participationIn(db, task, memberId, now) ?? joinDone(db, task, memberId, now)
    const verdict = (verified: boolean, message: string, progress?: number): Verdict => ({
      verified,
      message,
      reward_integral: task.reward,
      reward_amount: task.reward,
      ...(progress !== undefined && { progress, target: task.target }),
    })

    if (!record) return verdict(false, '请先参加任务')
    // Paid when it was done: nothing more comes now.
    if (record.status === TASK_STATUS.done)
      return { ...verdict(true, '完成了，奖励已到账', task.target), reward_integral: 0, reward_amount: 0 }
    if (record.status !== TASK_STATUS.joined)
      return verdict(false, record.status === TASK_STATUS.claimable ? '任务已完成，去领取奖励吧' : '这个任务现在不需要验证')

    if (task.verify === 'ad_reward_auto') {
      if (now - Math.max(record.changed_at, record.joined_at) < VIDEO_SECONDS * 1000) return verdict(false, '完整看完才能算数')
      const progress = record.progress + 1
      db.update('participation', record.id, { progress, changed_at: now })
      if (progress < task.target) return verdict(false, `已看 ${progress}/${task.target}`, progress)
    } else {
      const missing = missingFor(db, task, record, now)
      if (missing) return verdict(false, missing, task.target > 1 ? progressOf(db, task, record) : undefined)
    }
    complete(db, ownRecord(db, record.id, memberId), task, now, hasAsked)
    return verdict(true, '完成了，奖励已到账', task.target)
  })
}

/** The member leaves to look at the task's page: from now on the server counts. */
export function leaveForTask(db: Database, taskId: number, memberId: number, now: number): void {
  const record = participationIn(db, taskById(db, taskId), memberId, now)
  if (record?.status === TASK_STATUS.joined) db.update('participation', record.id, { left_at: now })
}

/** Pictures, links and words for somebody to look at. */
export function handIn(db: Database, taskId: number, memberId: number, proof: object, now: number): Participation | undefined {
  const task = taskById(db, taskId)
  const record = participationIn(db, task, memberId, now)
  if (record?.status !== TASK_STATUS.joined) return undefined
  tellWork(db, task, now)
  move(db, record, TASK_STATUS.submitted, now, { proof: JSON.stringify({ ...proof, at: timeText(now) }), reason: '' })
  return record
}

/** Belongs after every change of a member that may finish one of the first steps. */
export function payFirstSteps(db: Database, memberId: number, now: number): void {
  // From when rewards still had to be fetched.
  const waiting = `SELECT id FROM participation WHERE member_id = :memberId AND status = ${TASK_STATUS.claimable}`
  for (const { id } of db.all<{ id: number }>(waiting, { memberId })) {
    const { title, reward, coin } = claimReward(db, id, memberId, now)
    tellReward(db, memberId, title, reward, coin)
  }
  const member = memberById(db, memberId)
  const open = db.all<Task>(
    `SELECT * FROM task WHERE verify IN (SELECT value FROM json_each(:steps))
      AND id NOT IN (SELECT task_id FROM participation WHERE member_id = :memberId AND status <> ${TASK_STATUS.joined})`,
    { memberId, steps: JSON.stringify(Object.keys(FIRST_STEPS)) },
  )
  for (const task of open)
    if (!FIRST_STEPS[task.verify]!(member) && !hadBefore(db, memberId, 'task', task.id))
      db.transaction(() => complete(db, participationIn(db, task, memberId, now) ?? joinTask(db, task.id, memberId, now), task, now))
}

/** Pays the tasks that a member has finished by this, wherever it was done. */
function payFinished(db: Database, memberId: number, action: string, now: number): void {
  const isProved = "(t.action = :action OR t.action GLOB :action || ':*')"
  const records = db.all<Participation>(
    `SELECT p.* FROM participation p JOIN task t ON t.id = p.task_id
    WHERE p.member_id = :memberId AND p.status = ${TASK_STATUS.joined} AND ${isProved}`,
    { memberId, action },
  )
  for (const record of records) {
    const task = taskById(db, record.task_id)
    if (record.round === roundOf(task.period, now) && !missingFor(db, task, record, now)) complete(db, record, task, now)
  }

  for (const task of db.all<Task>(`SELECT * FROM task t WHERE ${isProved}`, { action })) {
    const record = participationIn(db, task, memberId, now) ? undefined : joinDone(db, task, memberId, now)
    if (record) complete(db, record, task, now)
  }
}

export default defineFamily({ onAction: payFinished })
