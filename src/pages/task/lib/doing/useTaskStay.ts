/** How long the member has been at the task. It counts on while the page is away, also when the app was closed. */
import { ref } from 'vue'
import type { usePageTimers } from '@/composables/usePageTimers'
import { readRunningTask, saveRunningTask } from '@/subjects/tasks/running-task'
import type { TaskFacts } from './useTaskFacts'

export function useTaskStay(
  { task, minSeconds }: TaskFacts,
  { every }: Pick<ReturnType<typeof usePageTimers>, 'every'>,
  onLongEnough: () => void,
) {
  const isRunning = ref(false)
  const secondsLeft = ref(0)
  let startAt = 0
  let isReported = false
  let stopClock = () => {}

  const stay = () => (startAt ? Math.max(0, Math.floor((Date.now() - startAt) / 1000)) : 0)

  function watchStay() {
    stopClock()
    const tick = () => {
      secondsLeft.value = Math.max(0, minSeconds.value - stay())
      if (secondsLeft.value) return
      stopClock()
      onLongEnough()
    }
    tick()
    stopClock = every(1000, tick)
  }

  /** The page was opened again, from the bar of the running task. */
  function resume(id: string) {
    const running = readRunningTask()
    if (isRunning.value || String(running.taskId) !== id) return
    isRunning.value = true
    startAt = Number(running.startAt) || Date.now()
    watchStay()
  }

  /** The seconds of a stay that was long enough, told once. */
  function finishedStay(): number | undefined {
    if (!isRunning.value || isReported || stay() < minSeconds.value) return undefined
    isReported = true
    return stay()
  }

  function run(id: string, address: string) {
    isRunning.value = true
    startAt = Date.now()
    isReported = false
    saveRunningTask({
      taskId: id,
      title: task.value?.title ?? '',
      reward: task.value?.reward_integral ?? 0,
      startAt,
      minSeconds: minSeconds.value,
      address,
      returnUrl: `/pages/task/complete?id=${id}`,
    })
  }

  return { isRunning, secondsLeft, watchStay, resume, finishedStay, run }
}
export type TaskStay = ReturnType<typeof useTaskStay>
