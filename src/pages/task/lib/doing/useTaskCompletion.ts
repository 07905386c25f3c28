/** Tasks that are finished by evidence: pictures, links, a share, a stay on a page, a brand one joined. */
import { computed, ref } from 'vue'
import { TASK_STATUS } from '@/api/codes/task'
import { bodyOf, orMissing } from '@/api/helpers'
import { taskApi, type TaskVerification } from '@/api/modules/task'
import { endLoading } from '@/composables/useLoadTimeout'
import { usePageTimers } from '@/composables/usePageTimers'
import { showToast } from '@/utils/dialog'
import { recordOf, numberOf, textOf } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { goBackOr, openPage, pageUrl } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { within } from '@/utils/within'
import { dropRunningTask } from '@/subjects/tasks/running-task'
import { taskOf } from '@/subjects/tasks/task'
import { findNextTask, openNextTask } from './next-task'
import { rewardOfCheck, useReward } from './useReward'
import { useTaskEvidence } from './useTaskEvidence'
import { useTaskFacts } from './useTaskFacts'
import { useTaskStay } from './useTaskStay'
import { useTaskTarget } from './useTaskTarget'

const AFTER_SUCCESS = 1800
/** The reward does not wait longer to learn what comes next. */
const NEXT_MS = 1000
/** Nor does a task wait longer for what its check needs. */
const ASSETS_MS = 3000

export function useTaskCompletion() {
  const message = ref('')
  const state = ref<'loading' | 'ready' | 'error'>('loading')
  endLoading(state, 'error')
  const verifying = ref(false)
  const timers = usePageTimers()
  const { playRewardAnimation } = useReward()
  let id = ''
  let isReviewing = false
  /** Why the task did not load. */
  let loadFailure = ''

  const facts = useTaskFacts()
  const { task, assets, config, mode, fallback, brandId, isAutoBrowse } = facts
  const stay = useTaskStay(facts, timers, () => void verifyStay())
  const target = useTaskTarget(facts, stay, { id: () => id, message })
  const evidence = useTaskEvidence(facts, { id: () => id, message, reload: () => loadCompletionTask(), succeed, ...timers })

  /** `hasReturned`: the member may have been away and done it. */
  async function loadCompletionTask(taskId = id, { hasReturned = true } = {}) {
    id = taskId
    if (!task.value) state.value = 'loading'
    try {
      const record = taskOf({ id, ...bodyOf(await taskApi.getTaskDetail(id, true)) })
      // Not every task has any, and none waits for them: what they told before still holds, and what comes late is shown then.
      const hearOfAssets = orMissing(taskApi.getVerifyAssets(id)).then((answer) => {
        if (answer) assets.value = bodyOf(answer)
      })
      await within(ASSETS_MS, hearOfAssets)
      record.title ||= textOf(assets.value.title)
      record.reward_integral ||= numberOf(assets.value.reward_integral)
      if (!task.value) evidence.keepProof(record)
      task.value = record
      // What went wrong before is mended.
      if (message.value === loadFailure) message.value = ''
      state.value = 'ready'
      stay.resume(id)
      void verifyStay()
      if (hasReturned) await checkReturn()
    } catch (error) {
      state.value = task.value ? 'ready' : 'error'
      message.value = loadFailure = reasonOr(error, t('common.loadFailed'))
    }
  }

  /** As soon as it was long enough, whether the member came back before or after that. */
  async function verifyStay() {
    const isDue = isAutoBrowse.value && task.value?.user_task_status === TASK_STATUS.joined
    const seconds = isDue ? stay.finishedStay() : undefined
    if (seconds !== undefined) await verifyCompletion({ page_duration: seconds, scroll_percent: 100 })
  }

  function openStoreReview() {
    isReviewing = true
    openPage(pageUrl('/pages/task/review-form', { task_id: id, brand_id: brandId.value }))
  }

  /** The member comes back from a review or from the brand, perhaps without having done it: then nothing is wrong. */
  async function checkReturn() {
    const wasAtBrand =
      stay.isRunning.value && ['member', 'collect'].includes(facts.kind.value) && task.value?.user_task_status === TASK_STATUS.joined
    if (verifying.value || !(isReviewing || wasAtBrand)) return
    isReviewing = false
    verifying.value = true
    try {
      const result = await taskApi.verifyTask(id, { verify_mode: mode.value }, true).then(bodyOf, () => undefined)
      if (result?.verified) await succeed(result, 'taskCompletePage.verifyPassed')
    } finally {
      verifying.value = false
    }
  }

  /** The words of the check and what it brought; then the next task. The button stays busy until then. */
  async function succeed(result: Partial<TaskVerification>, words: TextKey) {
    const current = task.value!
    // What is handed in is looked at first: the page before says that it waits.
    if (!result.verified) {
      showToast(result.message || t(words), { done: true })
      return timers.leave(() => goBackOr(pageUrl('/pages/task/detail', { id })), AFTER_SUCCESS)
    }
    dropRunningTask()
    const [next, { isWaiting, amount }] = await Promise.all([within(NEXT_MS, findNextTask(id)), rewardOfCheck(current, result)])
    // The server's words may ask to fetch what has just been fetched.
    const title = amount && isWaiting ? t(words) : result.message || t(words)
    if (amount) playRewardAnimation(current, amount, { title, note: next && t('taskCompletePage.next', { title: next.title }) })
    else showToast(title, { done: true })
    // A reward that could not be fetched waits on the task's own page.
    await timers.leave(() => openNextTask(amount === undefined ? current : next), AFTER_SUCCESS)
  }

  async function verifyCompletion(extra: { page_duration?: number; scroll_percent?: number } = {}) {
    if (verifying.value) return
    verifying.value = true
    message.value = ''
    try {
      const answer = await taskApi.verifyTask(id, {
        verify_mode: mode.value,
        page_duration: 0,
        scroll_percent: 0,
        page_url: fallback.value,
        ...extra,
      })
      const result = bodyOf(answer)
      if (result.verified) await succeed(result, 'taskCompletePage.verifyPassed')
      else message.value = textOf(result.message, recordOf(answer).message) || t('taskCompletePage.verifyNotPassed')
    } catch (error) {
      message.value = reasonOr(error, t('myTaskPage.verifyFailed'))
    } finally {
      verifying.value = false
    }
  }

  /** Where the brand still has to let the platform see what was done. */
  const authPlatform = computed(() => textOf(recordOf(task.value?.verify_assets).auth_platform, assets.value.auth_platform))
  function openAuthCustomerService() {
    const merchant = task.value?.merchant_id || assets.value.merchant_id || config.value.merchant_id || 0
    openPage(
      pageUrl('/pages/user/customer-service/index', {
        source: 'brand_task_auth',
        auth_platform: authPlatform.value,
        merchant_id: Number(merchant),
        task_id: id,
      }),
    )
  }

  return {
    ...facts,
    ...stay,
    ...target,
    ...evidence,
    state,
    message,
    verifying,
    authPlatform,
    loadCompletionTask,
    openStoreReview,
    verifyCompletion,
    openAuthCustomerService,
  }
}
