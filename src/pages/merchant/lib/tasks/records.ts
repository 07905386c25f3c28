/** A merchant's tasks and what members hand in for them: one name for each fact, whichever way the server writes it. */
import type { MerchantTask, TaskApplication } from '@/api/modules/merchant'
import { countIn, figureIn, numberOf, textIn, wordOf, type Foreign } from '@/utils/fields'

/** Some servers count the states of a task. */
const STATES = ['scheduled', 'active', 'ended', 'paused', 'ended'] as const

export function ownTask(record: Foreign<MerchantTask>): MerchantTask {
  const state = wordOf(record.status === 0 ? '0' : record.status)
  return {
    id: numberOf(record.id),
    title: textIn(record, 'title'),
    task_type: textIn(record, 'task_type'),
    reward_amount: figureIn(record, 'reward_amount'),
    target_count: countIn(record, 'target_count'),
    taken_count: countIn(record, 'taken_count'),
    pending_count: countIn(record, 'pending_count'),
    approved_count: countIn(record, 'approved_count'),
    status: STATES.find((name) => name === state) ?? STATES[Number(state || 1)] ?? 'active',
    start_time: textIn(record, 'start_time'),
    end_time: textIn(record, 'end_time'),
  }
}

/** A state or level that nobody told is none of those that have a name. */
const codeOf = (value: unknown) => numberOf(value, -1)

export const handedIn = (record: Foreign<TaskApplication>): TaskApplication =>
  ({ ...record, status: codeOf(record.status), user_level: codeOf(record.user_level) }) as TaskApplication
