/** The task "complete your profile": what is missing, and asking the server as soon as nothing is. */
import { computed, shallowRef } from 'vue'
import { taskApi, type TaskVerification } from '@/api/modules/task'
import type { UserProfile } from '@/api/modules/user'
import { adaptObject } from '@/subjects/messages/api-data-adapter'
import { showToast } from '@/utils/dialog'
import { textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { goBack, openPage } from '@/utils/navigation'
import { dropRunningTask, readRunningTask, type RunningTask } from '@/subjects/tasks/running-task'
import { reasonOr } from '@/utils/request'

const ROUTE = 'pages/user/profile'

export function useProfileTask(profile: UserProfile) {
  const task = shallowRef<Partial<RunningTask>>()
  // Follows the reactive profile, so a saved phone marks its item as done without another load.
  const items = computed(() =>
    [
      { label: t('common.avatar'), value: profile.avatar },
      { label: t('common.nickname'), value: profile.nickname },
      { label: t('profilePage.phone'), value: profile.phone },
    ].map(({ label, value }) => ({ label, done: !!textOf(value) })),
  )
  let isVerifying = false

  // A task for another page counts as none, and it also clears one read earlier. The leading slash
  // is taken off first: `/pages/user/profile` matches the route.
  function readTask(): void {
    const stored = readRunningTask()
    task.value = stored.taskId && stored.targetPath?.replace(/^\//, '') === ROUTE ? stored : undefined
  }

  // May be called after each load and save: it returns at once without a task, while a question is
  // under way, or while an item is missing.
  async function verifyProfileTask(): Promise<void> {
    const taskId = task.value?.taskId
    if (!taskId || isVerifying || items.value.some(({ done }) => !done)) return
    isVerifying = true
    try {
      // Nobody pressed a button for it: what it brings comes as news.
      const answer = await taskApi.verifyTask(taskId, { by_itself: 1 })
      const verdict = adaptObject<TaskVerification>(answer)
      // Once verified, the task is dropped from storage and from the ref; with either left, a
      // later save or reading would ask again.
      if (verdict?.verified) {
        showToast(t('profilePage.taskVerifySuccess'), { done: true })
        dropRunningTask()
        task.value = undefined
      } else if (verdict?.message || answer?.message) {
        // The task is kept here, so the next successful save asks the server anew.
        showToast(verdict?.message || answer.message!)
      }
    } catch (error) {
      // An error without words of its own gives an empty text, and then nothing is shown, as
      // nobody asked for this check.
      const words = reasonOr(error, '')
      // The end of a session is told elsewhere.
      if (words && !/登录|log in/i.test(words)) showToast(t('profilePage.taskVerifyFailed', { msg: words }))
    } finally {
      // Released after a failure too, or no later save could ask again.
      isVerifying = false
    }
  }

  // With a page beneath this one, going back is enough. Opened directly, it is replaced by the
  // task's return address, and without one nothing happens.
  function backToTask(): void {
    if (getCurrentPages().length > 1) goBack()
    else if (task.value?.returnUrl) openPage(task.value.returnUrl, { replace: true })
  }

  return { task, items, readTask, verifyProfileTask, backToTask }
}
