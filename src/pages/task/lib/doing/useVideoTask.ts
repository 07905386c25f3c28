/** Tasks that are finished by watching rewarded videos: each one that is seen to its end is reported, and counts once. */
import { reactive, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { taskApi } from '@/api/modules/task'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { countOf, numberOf, recordOf, type PlainRecord } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { goBackOr, openLogin } from '@/utils/navigation'
import { isAlreadyTold, isRefusal, reasonOr } from '@/utils/request'
import { refusalOr } from '@/utils/request/errors'
import { preloadRewardedVideoAd, resolveAdUnitId, RewardedAdError, showRewardedVideoAd } from '@/utils/rewarded-ad'
import { dayText } from '@/utils/server-time'
import { inTime } from '@/utils/within'
import { settingsOf, taskOf } from '@/subjects/tasks/task'
import { isClosed, type TaskDetail } from '../detail/task-state'

const say = textsOf('advertisementUnlockPage')
const AUTO_START = 600
const LEAVE_AFTER = 1200
const TOAST_MS = 2200

export interface VideoTaskQuery {
  task_id?: string
  ad_unit_id?: string
  ad_type?: string
  min_watch_seconds?: string
  title?: string
  reward?: string
  target?: string
}

export function useVideoTask() {
  const page = reactive({
    status: 'loading' as 'loading' | 'error' | 'closed' | 'not_configured' | 'ready' | 'busy',
    message: '',
    title: say('adUnlock'),
    reward: 0,
    required: 1,
    done: 0,
    progress: '',
  })
  /** As the server knows it; nothing while it does not answer. */
  const task = shallowRef<TaskDetail>()
  const { later } = usePageTimers()
  let id = 0
  let unit = ''
  let type = 'rewarded_video'
  let shortest = 25
  let isScheduled = false
  let readOn = ''

  const toast = (text: string, done = false) => showToast(text, { done, duration: TOAST_MS })

  function start(query: VideoTaskQuery) {
    id = Number(query.task_id) || 0
    unit = resolveAdUnitId(query.ad_unit_id)
    type = query.ad_type || type
    shortest = Math.max(1, Number(query.min_watch_seconds) || shortest)
    // Until the task itself has come, and in its place while it doesn't.
    page.title = query.title || page.title
    page.reward = Math.max(0, Number(query.reward) || 0)
    page.required = Math.max(1, Number(query.target) || 1)
    return loadTask()
  }

  async function readTask() {
    const answer = bodyOf(await taskApi.getTaskDetail(id, true))
    const record = taskOf({ id, ...answer })
    page.title = record.title || say('adUnlock')
    // One that pays nothing says so with a 0.
    page.reward = numberOf(answer.reward_integral, answer.reward, record.reward_integral)
    const settings: PlainRecord = { ...record, ...settingsOf(record) }
    unit ||= resolveAdUnitId(settings)
    type = String(settings.ad_type ?? type)
    shortest = Number(settings.min_watch_seconds) || shortest
    // How often, says the rule of the task; its own figure may count something else.
    const rule: PlainRecord = recordOf(record.complete_rule || settings.complete_rule)
    page.required = countOf(rule.target, record.target, page.required)
    page.done = Math.min(page.required, record.current)
    return record
  }

  async function loadTask(): Promise<void> {
    page.message = ''
    if (!id) {
      page.status = 'error'
      page.message = say('paramMissing')
      return
    }
    if (page.status === 'error') page.status = 'loading'
    readOn = dayText()
    task.value = await inTime(readTask()).catch(() => undefined)
    if (task.value && isClosed(task.value)) {
      page.status = 'closed'
      return
    }
    if (!unit) {
      page.status = task.value ? 'not_configured' : 'error'
      return
    }
    page.status = 'ready'
    preloadRewardedVideoAd(unit).catch(() => {})
    if (!isScheduled && getAccessToken()) {
      isScheduled = true
      later(AUTO_START, watch)
    }
  }

  const leave = () => goBackOr('/pages/tab-task/index')

  async function report(seconds: number) {
    const answer = bodyOf(
      await taskApi.verifyTask(id, {
        verify_mode: 'ad_reward_auto',
        ad_type: type,
        watch_duration: Math.max(seconds, shortest),
      }),
    )
    const { verified, message } = answer
    const target = numberOf(answer.target) || page.required
    if (verified) {
      page.progress = ''
      page.done = target
      const points = numberOf(answer.reward_integral, page.reward)
      toast(points > 0 ? say('claimSuccessPoints', { points }) : say('claimSuccess'), true)
      later(LEAVE_AFTER, leave)
      return
    }
    page.status = 'ready'
    if ((answer.progress ?? undefined) === undefined) return toast(message || say('claimFailed'))
    page.required = target
    page.done = numberOf(answer.progress)
    page.progress = `${page.done}/${target}`
    toast(t('taskAdWatchPage.progressTip', { n: page.done, target }))
  }

  async function watch() {
    // On a new day the task begins anew: until the member has joined it again, a video would count for nothing.
    if (page.status === 'ready' && readOn !== dayText()) {
      page.status = 'busy'
      await loadTask()
    }
    if (page.status !== 'ready') return
    // A guest's view would count for nobody.
    if (!getAccessToken()) return void openLogin()
    isScheduled = true
    page.status = 'busy'
    const begin = Date.now()
    try {
      const { completed } = await showRewardedVideoAd(unit)
      if (completed) return await report(Math.floor((Date.now() - begin) / 1000))
      page.status = 'ready'
      toast(say('watchFullFirst'))
    } catch (error) {
      const isVideo = error instanceof RewardedAdError
      page.status = isVideo && error.code === 'AD_NOT_CONFIGURED' ? 'not_configured' : 'ready'
      if (isVideo && page.status === 'ready') toast(say('adLoadFailed'))
      else if (!isVideo && !isAlreadyTold(error)) toast((isRefusal(error) ? reasonOr : refusalOr)(error, say('claimFailed')))
    }
  }

  return { page, task, start, loadTask, watch }
}
