/** A merchant's tasks, and deciding on what members hand in for them. */
import { REFUSED } from '@/api/codes'
import type { merchantApi, merchantApiModule } from '@/api/modules/merchant'
import { answers, defineFamily, refuse, type Call } from '../../family'
import { checkReward, merchantTasks, pauseTask, publishTask, taskStatistics } from '../merchant-tasks'
import { answerOnce } from '../../eggs/requests'
import { ownMerchant } from '../../staff/staff'
import { applicationCounts, applicationOf, applicationsOf, decide, historyOf } from '../../tasks/task-applications'
import { mostToPay } from '../../eggs/given-eggs'
import { freeBalanceOf } from '../../eggs/ledger'
import { obstacle } from '../../refusal'

const PERIODS = { '7d': 7, '30d': 30, '90d': 90 }
/** What one page of the quick audit holds: a batch may name no more. */
const MOST_AT_ONCE = 100
const AGREEMENT = `<p>发布任务前，请先看看这几条：</p>
<p>1. 说明写清楚要做什么，不要求好评，也不要求转发到指定数量。</p>
<p>2. 奖励在发布时一次付清。没有人能再得到的部分，任务结束后退回。</p>
<p>3. 收到作品后尽快看。不通过时写明原因，对方可以改好再交，也可以申诉。</p>
<p>4. 对方的照片和文字，只用来审核这个任务。</p>`

function decideOne(call: Call, approved: boolean) {
  const { db, input, memberId, now } = call
  const notes = input.text(input.has('notes') ? 'notes' : 'reason', '', 200)
  decide(db, ownMerchant(call).id, [input.id()], { approved, notes, memberId }, now)
  return { message: approved ? '已通过' : '已拒绝' }
}

function decideMany(call: Call, approved: boolean) {
  const { db, input, memberId, now } = call
  const ids = [...new Set(input.list('ids', undefined, MOST_AT_ONCE).map(Number))]
  if (!ids.length) refuse(REFUSED.badRequest, '先选要审核的内容')
  decide(db, ownMerchant(call).id, ids, { approved, notes: input.text('reason', '', 200), memberId }, now)
  return { message: approved ? '已通过' : '已拒绝' }
}

function pause(call: Call, isPaused: boolean) {
  pauseTask(call.db, ownMerchant(call), call.input.id(), isPaused, call.now)
  return { message: isPaused ? '任务已暂停' : '任务已继续' }
}

export default defineFamily({
  spoken: {
    '/merchant/quick-audit/list': 'typeName',
    '/merchant/task-statistics': 'type_distribution.name',
    '/merchant/task-agreement': 'content most_reason',
  },
  routes: {
    'GET /merchant/tasks': answers<typeof merchantApi.getMerchantTasks>((call) =>
      merchantTasks(call.db, ownMerchant(call), call.input, call.input.page(), call.now),
    ),
    'POST /merchant/tasks': answers<typeof merchantApi.publishTask>((call) =>
      answerOnce(call, () => {
        const { id, hidden } = publishTask(call.db, ownMerchant(call), call.input, call.now)
        return hidden === 1 ? { id, status: 'paused', message: '任务已保存' } : { id, message: '任务已发布' }
      }),
    ),
    'POST /merchant/tasks/:id/pause': answers<typeof merchantApiModule.pauseTask>((call) => pause(call, true)),
    'POST /merchant/tasks/:id/resume': answers<typeof merchantApiModule.resumeTask>((call) => pause(call, false)),
    // An administrator publishes with the owner's eggs, but doesn't read how many there are.
    'GET /merchant/task-agreement': answers<typeof merchantApi.getTaskAgreement>((call) => {
      const brand = ownMerchant(call)
      const { owner_id } = brand
      // Rewards go to others: what only buys things is none.
      const balance = Math.max(0, freeBalanceOf(call.db, owner_id))
      return {
        content: AGREEMENT,
        most_reward: mostToPay(call.db, owner_id),
        most_reason: obstacle(() => checkReward(call.db, brand, Infinity)),
        ...(owner_id === call.memberId ? { balance } : { is_short: balance < call.input.number('total_budget', 0) }),
      }
    }),
    'GET /merchant/task-statistics': answers<typeof merchantApi.getTaskStatistics>((call) =>
      taskStatistics(call.db, ownMerchant(call), call.input.pick('period', PERIODS) ?? 7, call.now),
    ),

    'GET /merchant/task-applications': answers<typeof merchantApi.getTaskApplications>((call) => {
      const { db, input } = call
      return applicationsOf(db, ownMerchant(call).id, input.has('status') ? input.integer('status', 0, 0, 2) : undefined, input.page())
    }),
    'GET /merchant/task-applications/:id': answers<typeof merchantApi.getApplicationDetail>((call) => {
      const { id } = ownMerchant(call)
      const application = applicationOf(call.db, id, call.input.id())
      return { application, user_history: historyOf(call.db, id, application) }
    }),
    'POST /merchant/task-applications/:id/approve': answers<typeof merchantApi.approveApplication>((call) => decideOne(call, true)),
    'POST /merchant/task-applications/:id/reject': answers<typeof merchantApi.rejectApplication>((call) => decideOne(call, false)),

    'GET /merchant/quick-audit/stats': answers<typeof merchantApi.getAuditStats>((call) =>
      applicationCounts(call.db, ownMerchant(call).id, call.now),
    ),
    'GET /merchant/quick-audit/list': answers<typeof merchantApi.getAuditList>((call) => {
      const { db, input } = call
      const { id } = ownMerchant(call)
      if (!['all', 'task'].includes(input.text('type', 'all'))) return { list: [] }
      const { list } = applicationsOf(db, id, 0, { page: 1, size: MOST_AT_ONCE, offset: 0 })
      return {
        list: list.map((application) => ({
          id: application.id,
          type: 'task' as const,
          // Whoever sees the same work again must read why.
          typeName: application.appeal_reason ? '申诉' : '任务',
          title: application.task_title,
          content: [application.appeal_reason, application.submission_content].filter(Boolean).join('\n'),
          images: [...(application.appeal_images ?? []), ...(application.images ?? [])],
          user_name: application.user_nickname,
          submit_time: application.created_at,
        })),
      }
    }),
    'POST /merchant/quick-audit/batch-approve': answers<typeof merchantApi.batchApproveAudit>((call) => decideMany(call, true)),
    'POST /merchant/quick-audit/batch-reject': answers<typeof merchantApi.batchRejectAudit>((call) => decideMany(call, false)),
  },
})
