/** One task: joining it, leaving to do it, having it checked, and taking the reward. */
import { computed, ref, shallowRef } from 'vue'
import { reasonOf } from '@/api/codes'
import { TASK_REFUSED, TASK_STATUS } from '@/api/codes/task'
import { taskApi } from '@/api/modules/task'
import type { TaskVerification } from '@/api/modules/task'
import type { Id } from '@/api/types'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { isPlainObject } from '@/utils/fields'
import { t, textsOf, type TextKey } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { logger } from '@/utils/log'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { goDoTask, stayOf } from './go-do'
import { readTask } from './read-task'
import { isToBeDone } from '@/subjects/tasks/do-task'
import { dropRunningTask, readRunningTask, saveRunningTask } from '@/subjects/tasks/running-task'
import { actionButtonOf, factsOf, statusCardOf, statusOf, type TaskDetail } from './task-state'
import { fetchReward, rewardOfCheck, useReward } from '../doing/useReward'

const say = textsOf('taskDetailPage')
const RELOAD_AFTER_REWARD = 2300
/** The member sees whose task it is before its place opens. */
const LEAVE_AFTER = 800
const PAID: number[] = [TASK_STATUS.done, TASK_STATUS.claimed]
/** Proved by what our own server has seen; other tasks are checked through the brand's web pages. */
const OWN_MODES = [
  'game_auto',
  'browse_auto',
  'login_auto',
  'signin_auto',
  'check_in_auto',
  'profile_auto',
  'profile_verify',
  'realname_auto',
  'survey_review',
  'store_checkin_auto',
  'post_auto',
  'exchange_auto',
  'brand_collect',
  'join_membership',
  'step_auto',
]

const recordIn = <T,>(answer: unknown): T => {
  const { data } = (answer ?? {}) as { data?: unknown }
  return (isPlainObject(data) ? data : (answer ?? {})) as T
}

export function useTaskDetail() {
  const busy = ref(false)
  const verifying = ref(false)
  const query = shallowRef<{ id: string; brandId: string }>({ id: '', brandId: '' })
  const { later, isHere } = usePageTimers()
  const { playRewardAnimation } = useReward()
  const { record: task, state, open } = useRecord((id: string) => readTask(id))
  const reload = () => open(query.value.id)

  /** When the member left for the task; without that the stay is nothing. */
  let leftAt: number | undefined
  let isAway = false
  /** The member has chosen in a list to do it. */
  let isChosen = false
  /** Joining leads on to the task by itself, unless the member is quicker. */
  let callOffLeaving = () => {}

  const card = computed(() => task.value && statusCardOf(task.value))
  const button = computed(() => task.value && actionButtonOf(task.value, busy.value))
  const taskId = () => task.value?.id || Number(query.value.id) || 0
  const stay = () => (leftAt ? Math.max(0, Math.floor((Date.now() - leftAt) / 1000)) : 0)

  /** At once, whatever becomes of reading it anew. */
  function markAs(status: number, participate_status: string) {
    if (task.value) task.value = { ...task.value, user_task_status: status, participate_status, can_participate: false }
  }

  function celebrate(current: TaskDetail, amount: number) {
    dropRunningTask()
    markAs(TASK_STATUS.done, 'completed')
    // Whoever takes the eggs at once sees at once that the task is done.
    playRewardAnimation(current, amount, { taken: reload })
    later(RELOAD_AFTER_REWARD, reload)
  }

  function saveRunning(address: string, minSeconds = 0) {
    const current = task.value
    if (!current || !taskId()) return
    const amount = current.reward_integral
    saveRunningTask({
      taskId: taskId(),
      title: current.title || say('title'),
      reward: amount,
      startAt: Date.now(),
      minSeconds,
      address,
      returnFromStatus: statusOf(current),
      pendingReward: 1,
      pendingRewardAmount: amount,
      returnUrl: `/pages/task/detail?id=${taskId()}&brand_id=${query.value.brandId}&task_return=1`,
    })
  }

  function setOutSoon() {
    callOffLeaving = later(LEAVE_AFTER, () => {
      // What was done before is known by now.
      if (isHere() && task.value && statusOf(task.value) === TASK_STATUS.joined) void goDo()
    })
  }

  async function goDo() {
    callOffLeaving()
    if (!task.value) return
    // Whoever signed in, or follows the brand, already has nothing left to do there, unless the server has not seen it.
    if (task.value.target && task.value.current >= task.value.target && (verifying.value || (await runOwnVerify(true)))) return
    await goDoTask(task.value, {
      leave: (address, minSeconds) => {
        isAway = true
        leftAt = Date.now()
        if (address) saveRunning(address, minSeconds)
      },
      verify: (manual) => (manual ? runManualVerify(false) : runAutoVerify(false)),
    })
  }

  async function joinTask() {
    const current = task.value
    if (!current || busy.value) return
    if (current.participate_status === 'completed') {
      showToast(say(factsOf(current).autoGranted ? 'autoGranted' : 'completed'))
      return reload()
    }
    // A refused request would close the app's pages, and the list that led here with them.
    if (!getAccessToken()) return void openLogin()
    busy.value = true
    try {
      if (!taskId()) return showToast(say('misconfig'))
      await taskApi.claimTask(taskId())
      showToast(say('claimSuccess'), { done: true })
      markAs(TASK_STATUS.joined, 'in_progress')
      void reload()
      if (factsOf(current).hasTarget) setOutSoon()
    } catch (error) {
      logger.error('参与任务失败:', error)
      const code = reasonOf(error)
      const knownWords: Record<number, TextKey> = {
        [TASK_REFUSED.missing]: 'taskDetailPage.paramError',
        [TASK_REFUSED.joined]: 'taskDetailPage.alreadyJoined',
        [TASK_REFUSED.rewardClaimed]: 'taskDetailPage.alreadyJoined',
      }
      if (knownWords[code]) showToast(t(knownWords[code]))
      // Its places or its time ran out while the page was open.
      if (code) void reload()
    } finally {
      busy.value = false
    }
  }

  async function claimTaskReward() {
    const current = task.value
    if (!current?.record_id) return showToast(say('claimRecordMissing'))
    if (busy.value) return
    busy.value = true
    try {
      celebrate(current, await fetchReward(current))
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('claimFailRetry')), { duration: 2500 })
    } finally {
      busy.value = false
    }
  }

  /** Whether the task is proved. Silent checks say only what went well. */
  async function check(silent: boolean, ask: () => Promise<TaskVerification>, failed: TextKey, broken: TextKey): Promise<boolean> {
    if (!taskId() || verifying.value) return false
    verifying.value = true
    try {
      const result = recordIn<TaskVerification>(await ask())
      if (result.verified && task.value) {
        const { isWaiting, amount } = await rewardOfCheck(task.value, result)
        if (amount) {
          celebrate(task.value, amount)
          return true
        }
        // It was paid as soon as it was done, or its reward waits here.
        const isReady = isWaiting && amount === undefined
        showToast(isReady ? say('rewardReady') : result.message || say('taskDone'), { done: true })
        void reload()
        return true
      }
      if (!silent) showToast(result.message || t(failed))
    } catch (error) {
      if (!silent) showToast(reasonOr(error, t(broken)))
    } finally {
      verifying.value = false
    }
    return false
  }

  async function runManualVerify(silent: boolean) {
    const { homepage_id, merchant_task_id } = (task.value ?? {}) as { homepage_id?: Id; merchant_task_id?: Id }
    if (homepage_id && merchant_task_id)
      await check(
        silent,
        () => taskApi.manualVerifyTask(homepage_id, merchant_task_id, stay()),
        'taskDetailPage.detectFailed',
        'taskDetailPage.detectError',
      )
  }

  async function runOwnVerify(silent: boolean): Promise<boolean> {
    const current = task.value
    if (!current) return false
    const mode = current.verify_mode
    return check(
      silent,
      () =>
        taskApi.verifyTask(
          taskId(),
          {
            verify_mode: mode || 'browse_auto',
            page_duration: stay(),
            scroll_percent: mode === 'browse_auto' ? 100 : 0,
            page_url: current.target_url,
          },
          silent,
        ),
      'taskDetailPage.verifyFailed',
      'taskDetailPage.verifyError',
    )
  }

  async function runAutoVerify(silent: boolean) {
    const isOwn = task.value && (task.value.target_route_type === 'miniprogram_native' || OWN_MODES.includes(task.value.verify_mode))
    await (isOwn ? runOwnVerify(silent) : runManualVerify(silent))
  }

  /** True when coming back showed a reward that was paid meanwhile. */
  function checkTaskReturn(): boolean {
    const running = readRunningTask()
    const current = task.value
    if (!current || String(running.taskId) !== String(taskId())) return false
    const isPaid =
      (running.returnFromStatus ?? TASK_STATUS.joined) === TASK_STATUS.joined && PAID.includes(statusOf(current)) && !!running.pendingReward
    dropRunningTask()
    if (isPaid) celebrate(current, running.pendingRewardAmount || running.reward || current.reward_integral)
    return isPaid
  }

  function start({ id = '', brand_id = '' }: Partial<Record<string, string>>) {
    query.value = { id, brandId: brand_id }
    isChosen = isToBeDone(id)
    const running = readRunningTask()
    // A tab page has taken this page off the stack: whichever way the member comes back, it is from the task.
    if (id && String(running.taskId) === id) {
      isAway = true
      leftAt = running.startAt
    }
  }

  async function show() {
    const [knownTask, hadLeft] = [task.value, isAway]
    isAway = false
    await reload()
    // What did not load says nothing of what came of the way: the next look asks again.
    const isFresh = task.value !== knownTask
    if (!isFresh) isAway ||= hadLeft
    if (!task.value) return
    // A visitor logs in first.
    if (isChosen && getAccessToken()) return setOut()
    if (!(isFresh && checkTaskReturn()) && hadLeft && statusOf(task.value) === TASK_STATUS.joined)
      // Who came back from a page too early learns how long it takes.
      await runAutoVerify(!stayOf(task.value))
  }

  const openWork = () =>
    openPage(pageUrl('/pages/merchant/application-review', { status: task.value?.waiting_work ? 'pending' : undefined }))

  const act = () => {
    const run = { claim: joinTask, reward: claimTaskReward, complete: goDo, decide: openWork, none: () => {} }
    return run[button.value?.type ?? 'none']()
  }

  async function setOut() {
    isChosen = false
    if (button.value?.type === 'claim') await joinTask()
    else if (button.value?.type === 'complete') setOutSoon()
  }

  return { task, state, card, button, busy, verifying, query, start, show, reload, act }
}
