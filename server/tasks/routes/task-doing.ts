/** Joining a task, proving it and taking the reward. */
import type { taskApi } from '@/api/modules/task'
import { PROVED, TASK_REFUSED, TASK_STATUS } from '@/api/codes/task'
import { answers, defineFamily, refuse, type Call, type Database } from '../../family'
import { recordAction } from '../../members/actions'
import { isTended, TENDED } from '../../brands/left-alone'
import { BRAND_DAY, brandHasEggsFor, payRests, takeForTask } from '../../eggs/unseen-work'
import { isForCreators } from '../../creators/creator-tasks'
import { isUnseen } from '../task-budgets'
import { handIn, leaveForTask, verifyTask } from '../task-proof'
import type { Task } from '../task'
import { claimReward, decisionWords, joinTask, ownRecord, review, taskById, taskFor } from '../tasks'
import { statusWord, WAITS_FOR_TOMORROW, waitsForTomorrow } from '../task-record'
import { DAY, dayText, MINUTE, timeText } from '../../time'
import { linksIn } from '@/utils/links'
import { defineReview } from '../../shared/reviews'
import { isClosed } from '../../brands/brands'

function join({ db, memberId, now }: Call, taskId: number) {
  const { id, status } = joinTask(db, taskId, memberId, now)
  return { record_id: id, task_id: taskId, status, message: '领取成功' }
}

/** It leads to work that stands elsewhere. What was done in a place, or for a brand where nobody looks, a photo has to show. */
const takesLink = (db: Database, task: Task): boolean =>
  task.type === 'dianping' || (task.type === 'content' && (!isUnseen(db, task) || isForCreators(db, task.id)))

function hand({ db, memberId, input, now }: Call) {
  const images = input.pictures(input.has('photos') ? 'photos' : 'images', 9)
  const content = input.text('content', '', 1000)
  // Some write them into the text, and what other apps copy has words around them.
  const links = [...input.texts('proof_links', 500), content].flatMap(linksIn).slice(0, 9)
  const task = taskById(db, input.id())
  const { verify, brand_id } = task
  // Else a picture of anything would do in place of what the server has not seen.
  if (verify !== 'screenshot_ocr') refuse(TASK_REFUSED.notMet, '这个任务不用交照片，做完就算完成')
  if (!images.some((path) => path.startsWith('/uploads/')) && !(links.length && takesLink(db, task)))
    refuse(TASK_REFUSED.notMet, takesLink(db, task) ? '请上传照片或填写链接' : '请上传照片')
  if (isClosed(db, brand_id)) refuse(TASK_REFUSED.notMet, '这家店已经关了，没有人能再看了')
  const record =
    handIn(
      db,
      input.id(),
      memberId,
      { images, links, content, store_name: input.text('store_name', '', 100), location: input.text('location', '', 200) },
      now,
    ) ?? refuse(TASK_REFUSED.notMet, '请先参加任务，已提交的不用再交')
  const isSeenByMerchant = isTended(db, taskById(db, record.task_id).brand_id)
  const isForTomorrow = waitsForTomorrow(db, task, ownRecord(db, record.id, memberId), now)
  const nextStep = isForTomorrow ? WAITS_FOR_TOMORROW : '已提交，通常 10 分钟内审核完'
  return { record_id: record.id, message: isSeenByMerchant ? '已提交，商家看过后会告诉你' : nextStep }
}

/** How long it takes until somebody looks at what was handed in, where nobody looks after the brand. */
const REVIEW_TIME = 2 * MINUTE
/** Samples were handed in without a proof, and stay for a while: somebody may want to see how work waits. */
const SAMPLE_TIME = 2 * DAY
/** Callers wait for the clock: what a new day lets through comes in parts. */
const AT_ONCE = 20

/** In SQL, for a task `t`: its brand can still pay it today, `:day`. */
const BRAND_HAS_EGGS = `MIN(t.reward, ${BRAND_DAY}) <= ${BRAND_DAY}
  - COALESCE((SELECT eggs FROM unseen_day WHERE brand_id = t.brand_id AND purpose = 'tasks' AND day = :day), 0)`

defineReview('task', (db, id, approve, reason, now) => review(db, id, approve, reason || (approve ? '' : '照片不够清楚'), now))

export default defineFamily({
  passTime: (db, now) => {
    const waiting = db.all<{ id: number; member_id: number; brand_id: number; reward: number }>(
      // From the tasks on, which the plus keeps: most of what waits is for people of a shop.
      `SELECT p.id, p.member_id, t.brand_id, t.reward FROM task t CROSS JOIN participation p ON p.task_id = t.id
      WHERE p.status IN (${TASK_STATUS.submitted}, ${TASK_STATUS.reviewing}, ${TASK_STATUS.appealing})
        AND +p.changed_at <= IIF(p.proof = '' AND p.status <> ${TASK_STATUS.appealing}, :long, :since)
        AND t.brand_id NOT IN ${TENDED} AND ${BRAND_HAS_EGGS} ORDER BY p.changed_at, p.id`,
      { since: now - REVIEW_TIME, long: now - SAMPLE_TIME, day: dayText(now) },
    )
    let accepted = 0
    // Thousands may wait for one brand.
    const emptyBrands = new Set<number>()
    for (const { id, member_id, ...task } of waiting) {
      if (accepted === AT_ONCE) break
      if (!emptyBrands.has(task.brand_id) && !brandHasEggsFor(db, task, now)) emptyBrands.add(task.brand_id)
      if (emptyBrands.has(task.brand_id)) continue
      db.transaction(() => {
        if (!takeForTask(db, task, member_id, now)) return
        review(db, id, true, '', now)
        accepted++
      })
    }
    payRests(db, now)
  },
  routes: {
    'POST /tasks/:id/claim': answers<typeof taskApi.claimTask>((call) => join(call, call.input.id())),
    'POST /tasks/apply': answers<typeof taskApi.applyTask>((call) => join(call, call.input.id('task_id'))),
    'POST /tasks/:id/verify': answers<typeof taskApi.verifyTask>(({ db, memberId, input, now }) =>
      verifyTask(db, input.id(), memberId, now, !input.flag('by_itself')),
    ),
    'POST /tasks/:id/browse-report': answers<typeof taskApi.browseReport>(({ db, memberId, input, now }) =>
      leaveForTask(db, input.id(), memberId, now),
    ),
    'POST /tasks/:id/proof': answers<typeof taskApi.submitProof>(hand),
    'POST /tasks/:id/submit': answers<typeof taskApi.submitTask>(hand),
    'POST /tasks/:id/share-record': answers<typeof taskApi.recordTaskShare>(({ db, memberId, input, now }) => {
      recordAction(db, memberId, 'share', `task:${taskById(db, input.id()).id}`, now)
      return { message: '分享已记录' }
    }),
    'GET /tasks/:id/verify-assets': answers<typeof taskApi.getVerifyAssets>(({ db, visitorId, input, now }) => {
      const { title, reward, brand_id, id } = taskFor(db, input.id(), visitorId, now)
      return { title, reward_integral: reward, merchant_id: brand_id, merchant_task_id: id }
    }),
    'POST /unified/records/:id/claim-reward': answers<typeof taskApi.claimReward>(({ db, memberId, input, now }) => {
      const { reward } = claimReward(db, input.id(), memberId, now)
      return { reward_integral: reward, reward_amount: reward, message: '领取成功' }
    }),
    'GET /task-records/:id/audit-status': answers<typeof taskApi.getTaskReviewStatus>(({ db, memberId, input }) => {
      const record = ownRecord(db, input.id(), memberId)
      const { id, task_id, status, changed_at, proof } = record
      return {
        record_id: id,
        task_id,
        status: statusWord(status),
        user_task_status: status,
        reject_reason: decisionWords(record).reject_reason,
        ...((status === TASK_STATUS.rejected || PROVED.includes(status)) && { audit_time: timeText(changed_at) }),
        submit_time: (JSON.parse(proof || '{}') as { at?: string }).at ?? '',
      }
    }),
  },
  siteRoutes: {
    // Web pages of brands call it: bearer token, no signature.
    'POST /h5web/api/brand/:brand/tasks/:id/manual-verify': ({ db, memberId, input, now }) => verifyTask(db, input.id(), memberId, now),
  },
})
