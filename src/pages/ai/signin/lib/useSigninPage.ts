/** The page where one signs in: the streak, this month, what a longer streak brings, and who else comes every day. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { answered, bodyOf, extractList } from '@/api/helpers'
import { signinApi, type SigninHistoryRecord, type SigninRankRow, type SigninRewardTier, type SigninStatus } from '@/api/modules/signin'
import { requestSubscribeConsent, SUBSCRIBE_SCENES } from '@/api/modules/subscribe'
import { userApi } from '@/api/modules/user'
import { showSigned } from '@/components/reward/show-signed'
import { weekOf } from '@/components/common/week'
import { useAction } from '@/composables/useAction'
import { useBalance } from '@/composables/useBalance'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { showToast } from '@/utils/dialog'
import { figureIn, numberOf } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { clockAt, dayText } from '@/utils/server-time'
import { isSignedAlready, isSignedToday, streakIn, tiersIn } from '@/subjects/tasks/signin'
import { reasonOr } from '@/utils/request'
import { inTime } from '@/utils/within'
import { monthCells } from './dates'
import { ownPlaceIn } from './own-place'

const say = textsOf('aiSigninPage')

/** What a day brings where a server doesn't say. The local one does, and pays its own sum. */
const USUAL_REWARD = 30
/** Then whoever waits may try again; a late answer still counts. */
const PATIENCE = 6000

/**
 * `page` holds what was read or earned, and week, month and rules are computed from it, so a
 * sign-in shows everywhere without another load. `load` reads everything, while `signIn` changes
 * `page` at once and leaves `readDays` to bring the days in line with the server.
 */
export function useSigninPage() {
  const page = reactive({
    signed: false,
    /** Unknown until the account has answered. */
    balance: undefined as number | undefined,
    streak: 0,
    totalDays: undefined as number | undefined,
    dates: [] as string[],
    joined: '',
    base: USUAL_REWARD,
    reward: USUAL_REWARD,
    tiers: [] as SigninRewardTier[],
    round: 0,
  })
  const records = shallowRef<{ label: string; time: string; points: number }[]>([])
  const isReady = ref(false)
  const isLoading = ref(true)
  const tellBalance = useBalance((eggs) => {
    page.balance = eggs
  })

  // Puts `page` back into the shape of a server status for `weekOf`, so the week also follows
  // changes made here after signing in.
  const status = computed(() => ({
    signed_dates: page.dates,
    has_signed_today: page.signed,
    continuous_days: page.streak,
    today_reward: page.reward,
    rewards: page.tiers,
    total_days: numberOf(page.totalDays),
    base_points: page.base,
    continuous_reward: 0,
  }))
  const week = computed(() => weekOf(status.value))
  const month = computed(() => {
    const { year, month } = clockAt()
    return monthCells(
      year,
      month,
      page.dates.map((date) => ({ date, signed: true })),
      page.joined,
    )
  })
  // Counts signed days, not the streak: Monday, Tuesday and Thursday make 3, though the streak
  // began anew on Thursday.
  const weekDays = computed(() => week.value.filter(({ state }) => state === 'signed').length)
  const monthDays = computed(() => month.value.filter(({ state }) => state === 'signed').length)
  // A tier of one day is left out, and the round is named only when there is one. Tiers of 1, 3
  // and 7 days with round 0 give five lines: daily, two for the streak, reset and use.
  const rules = computed(() => [
    say('ruleDaily', { points: page.base }),
    ...page.tiers.filter(({ days }) => days > 1).map(({ days, points }) => say('ruleStreak', { days, points })),
    ...(page.round ? [say('ruleRound', { n: page.round })] : []),
    say('ruleReset'),
    say('ruleUse'),
  ])

  // Replaces what is known with the answer, and fields it lacks fall back to their defaults. Only
  // the tiers outlive an answer without them.
  function readStatus(status: Partial<SigninStatus>) {
    // An answer that says nothing takes nothing back.
    if (!Object.keys(status).length) return
    page.signed = isSignedToday(status)
    page.streak = streakIn(status) ?? 0
    page.totalDays = figureIn(status, 'total_days')
    page.dates = status.signed_dates ?? []
    page.joined = status.joined_date ?? ''
    page.base = numberOf(status.base_points, status.today_reward, USUAL_REWARD)
    // With `||` a reward of 0 also becomes the usual 30.
    page.reward = numberOf(status.today_reward) || USUAL_REWARD
    page.round = numberOf(status.reward_round)
    page.tiers = status.rewards?.length ? tiersIn(status.rewards) : page.tiers
  }

  // Only the loading state ends here; `load` itself keeps waiting for its answers.
  const watchdog = useLoadTimeout({
    timeout: PATIENCE,
    onTimeout: () => {
      isLoading.value = false
    },
  })

  async function load(): Promise<void> {
    isLoading.value = true
    watchdog.clear()
    watchdog.arm()
    // Each of the side requests may fail alone. As none of them rejects, `others` can't either,
    // even if the status fails before anybody awaits it.
    const orNothing = <T,>(call: Promise<T>) => call.catch(() => undefined)
    // Sent before the status is awaited, so that all four run side by side.
    const others = Promise.all([
      orNothing(signinApi.getSignInHistory({ limit: 50 })),
      orNothing(signinApi.getContinuousRewards()),
      orNothing(userApi.getUserInfo()),
    ])
    try {
      // One can sign in as soon as the days are known, however long the rest takes.
      readStatus(bodyOf(await signinApi.getSignInStatus()))
      // Reached only when the status has loaded. If that fails, `load` rejects to its caller, and
      // the `finally` below still ends the loading.
      isReady.value = true
      watchdog.clear()
      const [history, tiers, profile] = await others
      const { available_integral, points } = bodyOf(profile)
      // A zero gives way to `points` if there are any: 0 and 12 give 12, while 0 without `points`
      // stays 0. Null in both leaves the balance as it was.
      const eggs = available_integral || (points ?? available_integral)
      page.balance = (eggs ?? undefined) === undefined ? page.balance : numberOf(eggs)
      records.value = extractList<SigninHistoryRecord & { signTime?: string; points_earned?: number; integral?: number }>(history).map(
        ({ source, signTime, sign_time, date, ...record }) => ({
          label: source || say('record'),
          time: signTime || sign_time || date || '',
          points: numberOf(record.points, record.points_earned, record.integral),
        }),
      )
      const { rewards, continuous_rewards, base_points } = bodyOf(tiers)
      // Tiers from the status come first. These fill in, along with their base, only where it
      // brought none.
      if (!page.tiers.length && (rewards ?? continuous_rewards)) {
        page.tiers = tiersIn(rewards, continuous_rewards)
        page.base = base_points ?? page.base
      }
      // Takes the type chosen by now, so a tab picked while the page was loading is kept.
      await loadRanking(ranking.type)
    } finally {
      watchdog.clear()
      isLoading.value = false
    }
  }

  const ranking = reactive({ type: 'month', rows: [] as SigninRankRow[], mine: 0, isLoading: true, hasFailed: false })
  async function loadRanking(type: string): Promise<void> {
    // Another type empties the list at once, lest the old rows stand under the new tab. The same
    // type keeps its rows while they are read again.
    if (type !== ranking.type) Object.assign(ranking, { type, rows: [], mine: 0 })
    ranking.isLoading = true
    const answer = await answered(inTime(signinApi.getSignInRanking({ type, limit: 20 })))
    // Another tab was chosen meanwhile.
    if (type !== ranking.type) return
    ranking.rows = extractList(answer)
    ranking.mine = numberOf(ownPlaceIn(answer)?.rank)
    ranking.isLoading = false
    // Tells a ranking that didn't load from one with nobody in it.
    ranking.hasFailed = !answer
  }

  /** The streak was counted on already, and stays. */
  async function readDays(): Promise<void> {
    const status = bodyOf(await signinApi.getSignInStatus().catch(() => undefined))
    // Either field shows that the answer really speaks of days. Otherwise the date that `signIn`
    // has just added stays.
    if (status.signed_dates || 'has_signed_today' in status) {
      page.dates = status.signed_dates ?? []
      page.totalDays = figureIn(status, 'total_days')
      page.tiers = status.rewards?.length ? tiersIn(status.rewards) : page.tiers
    }
  }

  /** Also once one has signed in: who stays on the page until midnight signs in for the new day. */
  const { busy: isSigning, run: signIn } = useAction(
    async () => {
      try {
        // Consent is asked for first, but refusing it or failing to ask doesn't stop the sign-in.
        await requestSubscribeConsent(SUBSCRIBE_SCENES.SIGN_IN).catch(() => {})
        const result = bodyOf(await signinApi.signIn({})) as {
          points_earned?: number
          today_reward?: number
          reward?: number
          base_points?: number
          continuous_days?: number
        }
        page.signed = true
        page.streak++
        page.dates = [...page.dates, dayText()]
        // `??` lets an earned 0 stand, so the balance then stays the same. The usual sum is used
        // only if no field is there.
        page.reward = result.points_earned ?? result.today_reward ?? result.reward ?? USUAL_REWARD
        page.base = result.base_points ?? page.base
        if (page.balance !== undefined) {
          page.balance += page.reward
          tellBalance(page.balance)
        }
        // Before the status has loaded, the streak here began at 0 and would read 1 for a member
        // of many days, so the server's count is shown instead.
        showSigned({ ...result, points_earned: page.reward, continuous_days: isReady.value ? page.streak : result.continuous_days })
      } catch (error) {
        showToast(reasonOr(error, t('common.retryLater')))
        // Whoever signed in elsewhere is marked as signed, but streak and balance aren't counted
        // up.
        if (isSignedAlready(error)) page.signed = true
      }
    },
    { afterwards: readDays },
  )

  return {
    page,
    records,
    isReady,
    isLoading,
    isSigning,
    week,
    weekDays,
    month,
    monthDays,
    rules,
    ranking,
    load,
    loadRanking,
    signIn,
  }
}
