/** The game hall: its games first, then what was played, by all and by the member. */
import { computed, nextTick, ref, shallowRef, watch } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { gameApi, type GameStats, type HallStats, type GameRecord } from '@/api/modules/game'
import { signinApi, type StreakRewards } from '@/api/modules/signin'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { onSessionChanged } from '@/composables/useSessionChange'
import { useUserStore } from '@/stores/user'
import { nextSigninReward, streakIn, tiersIn } from '@/subjects/tasks/signin'
import { getAccessToken } from '@/utils/auth'
import { isPlainObject, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { getGameMeta } from '@/game-kit/catalogue'
import { accountOf } from '@/subjects/eggs/account'
import { currentLocale, t } from '@/utils/i18n'
import { mergeHallGames, readHallCache, writeHallCache, type HallGame } from './games'
import { countBatches, hotCodes, recommend, withBadge } from './picks'
import { hallCode, type HallCategory } from './tables'

export interface HallRecentPlay {
  code: string
  name: string
  icon: string
  category: string
  playedAt: string
}
const MOST_RECENT = 5

const AT_ONCE = 8
const PAUSE_MS = 50

const recentPlay = (record: Foreign<GameRecord>): HallRecentPlay => {
  const code = hallCode(textIn(record, 'game_type', 'game_id'))
  const meta = getGameMeta(code)
  return {
    code,
    name: textIn(record, 'game_name', 'name'),
    icon: meta?.icon || textIn(record, 'icon'),
    category: textIn(record, 'category') || 'luck',
    playedAt: textIn(record, 'played_at', 'time', 'created_at'),
  }
}

/** Beside the list nothing is needed: what does not come stays as it was. */
const attempt = <T,>(answer: Promise<T>, use: (answer: NonNullable<T>) => void) =>
  answer.then(
    (came) => void (came && use(came)),
    () => {},
  )

export function useHall() {
  const user = useUserStore()
  const brandId = ref(0)
  const list = shallowRef<HallGame[]>([])
  const listLoading = ref(true)
  const errorText = ref<string>()
  const hallStats = shallowRef<HallStats>()
  /** Before that the order of the recommendations is not known, and cards would change places under a finger. */
  const isCounted = ref(false)
  const memberStats = shallowRef<GameStats>()
  /** Until the server has told the balance, none is no 0. */
  const isBalanceTold = ref(false)
  const recentPlays = shallowRef<HallRecentPlay[]>([])
  const streakDays = ref(0)
  const rewards = shallowRef<Partial<StreakRewards>>({})

  /** Before the first load. */
  function enter(brand: number): void {
    brandId.value = brand
    list.value = readHallCache(brand)
  }

  async function loadHall(): Promise<void> {
    listLoading.value = !list.value.length
    errorText.value = undefined
    try {
      const answer = await gameApi.getGameTasks(brandId.value ? { brand_id: brandId.value } : undefined)
      list.value = mergeHallGames(answer) ?? list.value
      if (list.value.length) writeHallCache(brandId.value, list.value)
      listLoading.value = false
      await nextTick()
      await loadFigures()
    } catch (error) {
      errorText.value = t('gameHallPage.loadFailedRetry')
      throw error
    } finally {
      listLoading.value = false
      isCounted.value = true
    }
  }

  async function loadFigures(): Promise<void> {
    await Promise.all([
      attempt(gameApi.getRecords({ page: 1, pageSize: MOST_RECENT }), (answer) => {
        const plays = rowsOf(extractList(answer)).slice(0, MOST_RECENT)
        if (plays.length) recentPlays.value = plays.map(recentPlay)
      }),
      attempt(gameApi.getGameHallStats(), (answer) => {
        const stats: unknown = answer.list ?? answer
        hallStats.value = isPlainObject(stats) ? (stats as HallStats) : undefined
      }),
    ])
    isCounted.value = true
    if (!getAccessToken()) return
    await Promise.all([
      attempt(signinApi.getSignInStatus(), (answer) => {
        streakDays.value = streakIn(bodyOf(answer)) ?? 0
      }),
      attempt(signinApi.getContinuousRewards(), (answer) => {
        rewards.value = bodyOf(answer)
      }),
    ])
  }

  /** What belongs to a member who has left. */
  function forget(): void {
    recentPlays.value = []
    memberStats.value = undefined
    isBalanceTold.value = false
    streakDays.value = 0
    rewards.value = {}
  }

  const loadMemberGameStats = () =>
    Promise.all([
      attempt(gameApi.getUserStats(), (stats) => {
        memberStats.value = stats
      }),
      user.isLoggedIn &&
        user.getIntegralBalance().then(
          (answer) => void (isBalanceTold.value = accountOf(answer).balance !== undefined),
          () => {},
        ),
    ])

  // Before the next load, which keeps what does not come.
  onSessionChanged(forget)
  const { refresh, isLate } = useRefreshOnShow(loadHall)
  // The server names the games in the language of the call.
  watch(currentLocale, refresh)

  const selectedCategory = ref<HallCategory>('all')
  function selectCategory(key: unknown): void {
    selectedCategory.value = key as HallCategory
    shownGames.value = AT_ONCE
  }
  const gridGames = computed(() => {
    const hot = hotCodes(hallStats.value)
    const isWanted = ({ category }: HallGame) => selectedCategory.value === 'all' || category === selectedCategory.value
    return list.value.filter(isWanted).map((game) => withBadge(game, hot))
  })

  // A screenful first, the others right after it: on a cheap phone a hundred cards take a second.
  const shownGames = ref(AT_ONCE)
  const { later } = usePageTimers()
  watch([shownGames, () => gridGames.value.length], ([shown, all]) => {
    if (shown < all) later(PAUSE_MS, () => (shownGames.value = shown + AT_ONCE))
  })

  const batchIndex = ref(0)
  const currentIndex = ref(0)
  const recommendations = computed(() => recommend(list.value, hallStats.value, batchIndex.value))
  const batches = computed(() => countBatches(list.value.length))
  function nextRecommendationBatch(): void {
    batchIndex.value = (batchIndex.value + 1) % batches.value
    currentIndex.value = 0
  }
  function onRecommendationChange({ detail }: { detail: { current?: unknown } }): void {
    if (typeof detail.current === 'number') currentIndex.value = detail.current
  }

  const streak = computed(() => {
    const { rewards: all, continuous_rewards, total_days } = rewards.value
    const next = nextSigninReward(tiersIn(all, continuous_rewards), streakDays.value, total_days)
    return { days: streakDays.value, toNext: next?.days ?? 0, points: next?.points ?? 0 }
  })

  return {
    brandId,
    list,
    listLoading: computed(() => listLoading.value && !isLate.value),
    errorText: computed(() => (listLoading.value && isLate.value ? t('gameHallPage.loadFailedRetry') : errorText.value)),
    hallStats,
    isCounted: computed(() => isCounted.value || isLate.value),
    memberStats,
    eggs: computed(() => (isBalanceTold.value || user.integralBalance ? user.integralBalance : undefined)),
    recentPlays,
    streak,
    enter,
    refresh,
    loadMemberGameStats,
    selectedCategory,
    selectCategory,
    gridGames,
    shownGames,
    batches,
    recommendations,
    currentIndex,
    nextRecommendationBatch,
    onRecommendationChange,
  }
}
