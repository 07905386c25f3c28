/** The tasks of the partner's brands: what one asks for, how far a student is with it, and the reward. */
import type { campusTaskApi } from '@/api/modules/campus-tasks'
import { answers, defineFamily, membersOnly, type Call } from '../../family'
import { answerOnce } from '../../eggs/requests'
import { checkOpen, taskById, taskRow } from '../follow-tasks'
import { channelSchool, PARTNER } from '../partner'
import { cameFor, claimTask, sendTask, startTask, taskStanding } from '../task-progress'

export default defineFamily({
  spoken: { '/campus/partner/tasks': 'message' },
  routes: {
    'GET /campus/channel/tasks/:id': answers<typeof campusTaskApi.getCampusTask>((call) => {
      const { db, visitorId, input, now, origin } = call
      const task = taskById(db, input.id())
      const { status, claim_id } = taskStanding(db, task.id, visitorId, now)
      // Whoever has sent something in, been checked or claimed can still open a task that has
      // ended. Begun but not yet due counts as 0 as well, so there the task has to be open.
      if (!status) checkOpen(db, task.id, now)
      // The brands of the sample world have accounts here alone.
      const home = `${origin}/pages/venue/brand/index?id=${task.brand_id}`
      // Kinds up to 2 carry a QR image of the brand's page, kinds 3 to 5 a link to it, and from 6
      // on there is neither. The fields after taskRow win over its own of the same name.
      return {
        ...taskRow(db, task, visitorId),
        task_kind: task.kind,
        verify_mode: task.verify_mode,
        target_name: task.target_name,
        limit_per_user: 1,
        ...(task.kind <= 2 && { qr_image: `/api/v1/qrcode/generate?code=${encodeURIComponent(home)}&size=360` }),
        ...(task.kind > 2 && task.kind < 6 && { target_url: home }),
        my_status: status,
        claim: claim_id ? { claim_id } : null,
        campus_context: { partner_id: PARTNER.id, school_id: channelSchool(call)?.school_id },
      }
    }),
    'POST /campus/partner/tasks/start': answers<typeof campusTaskApi.start>(
      membersOnly(({ db, memberId, input, now }: Call) => {
        // Starting again leaves a due_at that is already set as it is, so a second tap doesn't
        // lengthen the wait.
        startTask(db, input.id('task_id'), memberId, now)
        return {}
      }),
    ),
    'POST /campus/partner/tasks/verify': answers<typeof campusTaskApi.verify>(
      membersOnly((call: Call) => {
        const taskId = call.input.id('task_id')
        sendTask(call, taskId, call.input.text('code', undefined, 8))
        // Read afresh, because sendTask returns nothing. With verify_mode 3 a right code makes
        // due_at now, which gives 2; the other modes note sent_at and stay at 1 until their due_at
        // comes.
        return { status: taskStanding(call.db, taskId, call.memberId, call.now).status }
      }),
    ),
    'POST /campus/partner/tasks/claim': answers<typeof campusTaskApi.claim>(
      membersOnly((call: Call) =>
        answerOnce(call, () => {
          const task = taskById(call.db, call.input.id('task_id'))
          const { id: claim_id } = claimTask(call.db, task.id, call.memberId, call.now)
          // The message names what has arrived and not the whole reward: of 30 eggs with 10 still
          // owed it says 20. The same claim asked for later with another key may therefore name a
          // higher number.
          return { message: `已领取 ${cameFor(call.db, task, call.memberId)} 金蛋`, claim_id }
        }),
      ),
    ),
    'GET /campus/partner/tasks/:id/status': answers<typeof campusTaskApi.getStatus>(
      membersOnly(({ db, memberId, input, now }: Call) => taskStanding(db, taskById(db, input.id()).id, memberId, now)),
    ),
  },
})
