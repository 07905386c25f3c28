/** The daily sign-in as the games show it, with the day's tasks and what there is to reach. Each answer fills its own part. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { gameApi } from '@/api/modules/game'
import { signinApi, type SigninRewardTier } from '@/api/modules/signin'
import { taskApi } from '@/api/modules/task'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberIn, rowsOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { saveRunningTask } from '@/subjects/tasks/running-task'
import { isSignedToday, nextSigninReward, signinEggs, streakIn, tiersIn } from '@/subjects/tasks/signin'
import { checkinTask, weekStrip, type CheckinTaskRow } from './checkin'
import { achievementsIn, type Achievement } from './stats'

const say = textsOf('gameCheckinPage')
const CHEER_MS = 2400

export function useCheckin() {
  const { later, isHere } = usePageTimers()
  const loading = ref(false)
  const isMember = ref(false)
  const signedToday = ref(false)
  // Nothing until they are known.
  const streak = ref<number>()
  const rewards = shallowRef<SigninRewardTier[]>()
  const allDays = ref<number>()
  const dailyEggs = ref(0)
  /** What signing in has just brought, for a moment. */
  const won = ref(0)
  const tasks = shallowRef<CheckinTaskRow[]>()
  const achievements = shallowRef<Achievement[]>()

  /** Whether the answer came; what fails leaves its part as it was. */
  const take = <T extends object>(answer: Promise<T>, use: (body: Partial<T>, answer: T) => void) =>
    answer.then(
      (came) => (use(bodyOf(came), came), true),
      () => false,
    )

  async function loadCheckin(): Promise<void> {
    loading.value = true
    isMember.value = !!getAccessToken()
    if (!isMember.value) forget()
    const came = await Promise.all([
      take(taskApi.getUnifiedTasks({ task_period: 'daily', limit: 5 }), (_, answer) => {
        tasks.value = rowsOf(extractList(answer))
          .map(checkinTask)
          .filter(({ id }) => id)
      }),
      ...(isMember.value
        ? [
            take(signinApi.getSignInStatus(), (status) => {
              streak.value = streakIn(status)
              dailyEggs.value = numberIn(status, 'today_reward')
              signedToday.value = isSignedToday(status)
            }),
            take(signinApi.getContinuousRewards(), (body) => {
              rewards.value = tiersIn(body.rewards, body.continuous_rewards)
              allDays.value = body.total_days
            }),
            take(gameApi.getMyAchievements(), (_, answer) => {
              achievements.value = achievementsIn(answer)
            }),
          ]
        : []),
    ])
    loading.value = false
    if (!came.every(Boolean)) throw new Error('Part of the check-in page did not load')
  }

  /** Of the member who has left. */
  function forget(): void {
    streak.value = 0
    dailyEggs.value = 0
    signedToday.value = false
    rewards.value = undefined
    achievements.value = []
  }
  const { refresh, isLate } = useRefreshOnShow(loadCheckin)

  /** Also once one has signed in: who stays on the page until midnight signs in for the new day. */
  const { busy: isSigning, run: signInFromGameCenter } = useAction(
    async () => {
      if (!isMember.value) return openLogin()
      try {
        const signed = await signinApi.signIn({ source: 'game_center' })
        signedToday.value = true
        if (streak.value !== undefined) streak.value += 1
        if (allDays.value !== undefined) allDays.value += 1
        showToast(say('signed'), { done: true })
        won.value = signinEggs(bodyOf(signed)) ?? 0
        later(CHEER_MS, () => (won.value = 0))
      } catch (error) {
        showToast(reasonOr(error, say('signFailed')))
      }
    },
    { afterwards: refresh },
  )

  /** Joins the task and goes to the games; its page, to which the running task leads back, gives the reward. */
  const { run: playFor } = useAction(playForTask, { reread: refresh })
  async function playForTask({ id, title, reward, status }: CheckinTaskRow) {
    if (!isMember.value) return openLogin()
    const returnUrl = pageUrl('/pages/task/detail', { id, task_return: 1 })
    if (!status) await taskApi.claimTask(id)
    if (!isHere()) return
    const address = '/pages/game/index'
    saveRunningTask({ taskId: id, title, reward, startAt: Date.now(), minSeconds: 0, address, returnUrl })
    await openPage(address)
  }

  const week = computed(() => weekStrip(streak.value ?? 0, signedToday.value, dailyEggs.value, rewards.value))
  const nextText = computed(() => {
    if (!isMember.value) return loading.value ? '' : say('guest')
    if (!rewards.value || streak.value === undefined) return ''
    const next = nextSigninReward(rewards.value, streak.value, allDays.value)
    if (!next) return say('allRewards')
    return next.points ? say('next', next) : say('nextSome', { days: next.days })
  })

  return {
    loading: computed(() => loading.value && !isLate.value),
    streak,
    signedToday,
    week,
    nextText,
    tasks,
    achievements,
    isSigning,
    won,
    signInFromGameCenter,
    playFor,
    refresh,
  }
}
