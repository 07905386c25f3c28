/** Where a task stands for the member. Servers say it in numbers, in keys and in words; the order of the rules decides. */
import type { TaskRecord } from '@/api/modules/task'
import { numberOf, wordOf, type Foreign } from '@/utils/fields'

export type CardStatus = 'available' | 'ended' | 'full' | 'locked' | 'claimed' | 'reviewing' | 'claimable' | 'completed'

export function cardStatusOf(task: Foreign<TaskRecord>, userRecord: boolean, isOver: boolean): CardStatus {
  const key = wordOf(task.status_key, task.status)
  const part = wordOf(task.participate_status)
  const words = wordOf(task.status_text)
  const number = numberOf(task.user_task_status ?? task.status_num)
  const says = (...texts: string[]) => texts.some((text) => words.includes(text))
  const rules: [CardStatus, boolean][] = userRecord
    ? [
        ['claimable', number === 10 || part === 'waiting_claim' || key === 'waiting_claim'],
        [
          'completed',
          [4, 7, 11].includes(number) ||
            ['completed', 'claimed_complete', 'approved', 'passed'].includes(key) ||
            ['completed', 'approved', 'passed'].includes(part) ||
            says('已完成', '已通过', '审核通过', '已领取'),
        ],
        [
          'reviewing',
          [2, 3, 6].includes(number) ||
            ['submitted', 'auditing', 'appealing'].includes(key) ||
            says('已提交', '待审核', '审核中', '申诉审核中'),
        ],
        [
          'claimed',
          [1, 5, 8, 12].includes(number) ||
            ['claimed', 'in_progress', 'accepted', 'pending', 'rejected'].includes(key) ||
            says('进行中', '待完成', '待提交'),
        ],
      ]
    : taskRules()

  function taskRules(): [CardStatus, boolean][] {
    const hasJoined = !!task.user_has_task || number > 0
    return [
      ['ended', isOver || part === 'expired'],
      ['locked', !!task.task_locked && !hasJoined],
      ['full', part === 'full'],
      ['available', (!!task.can_participate || part === 'can_participate') && !hasJoined],
      ['claimable', number === 10 || part === 'waiting_claim'],
      [
        'completed',
        ['completed', 'approved', 'passed'].includes(part) ||
          (hasJoined && [4, 7, 11].includes(number)) ||
          says('已完成', '已通过', '审核通过'),
      ],
      [
        'claimed',
        hasJoined ||
          ['in_progress', 'claimed', 'accepted', 'pending'].includes(part) ||
          says('进行中', '已领取', '待完成', '待提交', '待审核', '审核中'),
      ],
    ]
  }

  return rules.find(([, applies]) => applies)?.[0] ?? 'available'
}
