import { expect, it } from 'vitest'
import { taskOf } from '@/subjects/tasks/task'
import { actionButtonOf, statusCardOf } from './task-state'

const now = Date.parse('2026-05-01T12:00:00+08:00')
const task = (fields: object) =>
  taskOf({
    id: 1,
    title: '看一看',
    reward_integral: 8,
    task_type_code: 'browse',
    verify_mode: 'browse_auto',
    target_url: '/pages/home/index',
    ...fields,
  })

it.each([
  [{}, 'joinNow', 'claim'],
  [{ start_time: '2026-05-01 12:30:00' }, 'notStarted', 'none'],
  [{ end_time: '2026-05-01 11:59:00' }, 'ended', 'none'],
  [{ end_time: '2026-05-01 11:59:00', user_task_status: 1 }, 'goCompleteTask', 'complete'],
  [{ task_locked: 1, lock_reason: 'level', min_user_level: 4 }, 'levelLocked', 'none'],
  [{ total_count: 5, remaining_quota: 0, can_participate: true }, 'joinNow', 'claim'],
  [{ user_task_status: 10 }, 'claimPoints', 'reward'],
  [{ user_task_status: 11 }, 'permanentDone', 'none'],
  [{ user_task_status: 4, task_period: 'daily' }, 'autoGranted', 'none'],
  [{ user_task_status: 4, task_period: 'daily', can_participate: true }, 'joinNow', 'claim'],
  [{ user_task_status: 12, task_period: 'daily', can_participate: true }, 'joinNow', 'claim'],
  [{ user_task_status: 12, can_participate: true }, 'expired', 'none'],
  [{ participate_status: 'in_progress' }, 'goCompleteTask', 'complete'],
  [{ user_task_status: 5 }, 'rejoin', 'claim'],
  [{ user_task_status: 5, end_time: '2026-05-01 11:59:00' }, 'ended', 'none'],
  [{ is_own: true }, 'ownTask', 'none'],
  [{ is_own: true, waiting_work: 2, end_time: '2026-05-01 11:59:00' }, 'ownWaiting', 'decide'],
  [{ user_task_status: 2 }, 'pendingAudit', 'none'],
  [{ user_task_status: 1, target_url: '', task_type_code: 'x', verify_mode: '' }, 'inProgressClaimed', 'none'],
] as const)('%o offers %s', (fields, label, type) => {
  expect(actionButtonOf(task(fields), false, now)).toMatchObject({ labelKey: `taskDetailPage.${label}`, type })
})

it('shows progress only for tasks done more than once', () => {
  expect(statusCardOf(task({ target: 1, current: 1, user_task_status: 1 }))).toMatchObject({ showProgress: false, detail: '' })
  expect(statusCardOf(task({ target: 3, current: 5, user_task_status: 1 }))).toMatchObject({
    showProgress: true,
    percent: 100,
    detail: '还差 0 次',
  })
})
