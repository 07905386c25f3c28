/** The first steps of a newcomer. */
import { shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { homeApi } from '@/api/modules/home'
import type { TaskRecord } from '@/api/modules/task'
import { isInReview, isStepDone, taskOf } from '@/subjects/tasks/task'
import { getEndedSessions } from '@/utils/auth'
import { isPlainObject, numberOf, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'

export interface SprintTask {
  id: number
  type: string
  name: string
  desc: string
  reward: number
  done: boolean
  /** Somebody looks at it: nothing is left to do. */
  isWaiting: boolean
  isBegun: boolean
  icon: string
  image: string
}

const stepOf = (row: Foreign<TaskRecord>): SprintTask => ({
  id: numberOf(row.id),
  type: String(row.task_type ?? ''),
  name: String(row.title || row.name || t('taskType.other')),
  desc: String(row.description || row.desc || ''),
  reward: numberOf(row.reward_integral ?? row.reward),
  done: isStepDone(row),
  isWaiting: isInReview(taskOf(row)),
  isBegun: !!row.user_has_task,
  icon: '',
  image: taskOf(row).image,
})

export function useSprint(isOn: () => boolean) {
  const steps = shallowRef<SprintTask[]>([])

  async function loadSprintCard(): Promise<void> {
    if (!isOn()) return
    const ended = getEndedSessions()
    const answer = await homeApi.getNewbieTasks({}).catch(() => undefined)
    if (ended === getEndedSessions())
      steps.value = isPlainObject(answer) && !(answer.is_newbie ?? true) ? [] : extractList<TaskRecord>(answer).map(stepOf)
  }

  return { steps, loadSprintCard }
}
