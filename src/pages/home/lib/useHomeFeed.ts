/**
 * The blocks of the home page: painted from what is stored, then loaded in two steps. The tasks come first and are
 * waited for at most eight seconds; all else follows, each block on its own, so that one failure costs one block.
 */
import { nextTick, reactive, ref, shallowRef } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { gameApi } from '@/api/modules/game'
import { homeApi } from '@/api/modules/home'
import { trialApi } from '@/api/modules/trial'
import { userApi, type PointsRanking } from '@/api/modules/user'
import { isGameCenterEnabled, refreshCapabilities } from '@/utils/capabilities'
import { showToast } from '@/utils/dialog'
import { numberIn, type Foreign } from '@/utils/fields'
import { askForHome } from '@/stores/home-start'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { getChanges } from '@/utils/request/changes'
import { layoutOf, loadPageConfig, readCachedPageModules, type PageConfig } from '@/utils/page-config'
import { within } from '@/utils/within'
import { enrichTrial, normalizeHomeActivity } from './activities'
import { normalizeGame } from './games'
import { chooseTabs, HOME_MODULES, isOn, type HomeModule, type Layout, type Tabs } from './modules'
import {
  normalizeNewbie,
  normalizeNotices,
  normalizeRanking,
  normalizeTasks,
  normalizeTrials,
  type RankingRow,
  type TrialCard,
} from './feed-rows'
import { readSnapshot, saveSnapshot, type HomeLists } from './snapshot'

const PHASE_ONE_MS = 8000

const noLists = (): HomeLists => ({
  newbieData: normalizeNewbie(undefined),
  hotTasks: [],
  highTasks: [],
  homeNotices: [],
  hotActivities: [],
  hotGames: [],
})
const noRankings = () => ({ points: [] as RankingRow[], games: [] as RankingRow[], myRank: 0, myPoints: 0 })
const noTrials = () => ({ online: [] as TrialCard[], device: [] as TrialCard[] })

export interface FeedHooks {
  /** Who looks at the page, '' without a session. */
  member: () => string
  /** Runs before anything of a member is shown: drops what belongs to another one. */
  guard: () => void
  /** What loads beside the second step. */
  alongside: () => void
}

export function useHomeFeed({ member, guard, alongside }: FeedHooks) {
  const layout = shallowRef<Layout>(readCachedPageModules('home', HOME_MODULES))
  const lists = reactive(noLists())
  const rankings = reactive(noRankings())
  const trials = reactive(noTrials())
  const tabs = reactive<Tabs>({ task: 'newbie', ranking: 'points', trial: 'online' })
  const loading = reactive({ main: false, activities: true, games: true, rankings: true, trials: true })
  const isSlow = ref(false)
  const hasLoaded = ref(false)
  /** An answer of the last load is missing: nothing to show may then mean that nothing was reached. */
  const hasFailed = ref(false)
  let lastLoadAt = 0
  /** What was known when the newest load began. */
  let knownChanges = 0
  let loads = 0

  const isShown = (code: HomeModule) => isOn(layout.value, code)

  function restoreSnapshot(): void {
    const stored = readSnapshot(member())
    Object.assign(lists, stored)
    if (stored.hotActivities) loading.activities = false
    if (stored.hotGames) loading.games = false
    if (stored.newbieData || lists.hotTasks.length || lists.hotActivities.length || lists.hotGames.length) loading.main = false
  }

  /** The blocks whose tabs are chosen: until the server shows others, the member's choice stays. */
  let chosenFor: string | undefined

  /** The blocks, and where the last one gets its rows from. */
  const contents = () => [...HOME_MODULES.filter(isShown), layout.value?.exchange_products?.config.source]

  function applyLayout(config: PageConfig | undefined): void {
    // A layout that did not come switches nothing on that the server has switched off.
    if (!config) return
    const before = contents()
    layout.value = layoutOf(config)
    const shown = HOME_MODULES.filter(isShown).join()
    if (shown !== chosenFor) chooseTabs(tabs, layout.value, isGameCenterEnabled())
    chosenFor = shown
    // What the server has just switched on has nothing to show yet.
    if (hasLoaded.value && contents().some((content) => !before.includes(content))) void loadHomeData()
  }

  async function loadHomePageConfig(waitForVersionCheck = false): Promise<void> {
    applyLayout(await loadPageConfig('home', { onUpdate: applyLayout, waitForVersionCheck }).catch(() => undefined))
  }

  const isWaiting = () => Object.values(loading).some(Boolean)

  /** Everybody's wait ends here: with the data, with a failure, or after fifteen seconds. */
  function endWaiting(): void {
    Object.assign(loading, { main: false, activities: false, games: false, rankings: false, trials: false })
  }

  async function loadHomeData(showLoading = false): Promise<void> {
    const load = ++loads
    knownChanges = getChanges()
    const isCurrent = () => load === loads
    if (showLoading && !lists.hotTasks.length && !lists.newbieData.list.length) loading.main = true
    try {
      await loadTasks(isCurrent)
      if (!isCurrent()) return
      const hasTasks = !hasFailed.value
      const rest = loadRest(isCurrent)
      alongside()
      await rest
      // What is stored stays as old as its tasks.
      if (isCurrent() && hasTasks) saveSnapshot({ ...lists }, member())
    } catch (error) {
      logger.error('加载首页数据失败:', error)
      if (isCurrent()) showToast(t('homePage.loadFailedPullRetry'))
    } finally {
      if (isCurrent()) {
        endWaiting()
        isSlow.value = false
        lastLoadAt = Date.now()
        hasLoaded.value = true
      }
    }
  }

  /** No tasks are an answer, too; without one it is undefined. */
  const orNone = <T,>(answer: T) => answer ?? null

  async function loadTasks(isCurrent: () => boolean): Promise<void> {
    const ask = <T,>(code: HomeModule, question: () => Promise<T>) =>
      isShown(code) ? within(PHASE_ONE_MS, question().then(orNone)) : undefined
    const [newbie, hot] = await Promise.all([
      ask('newbie_task', () => askForHome('newbieTasks')),
      ask('hot_task', () => askForHome('hotTasks')),
    ])
    if (!isCurrent()) return
    hasFailed.value = (isShown('newbie_task') && newbie === undefined) || (isShown('hot_task') && hot === undefined)
    // Without an answer the tasks are unknown, not gone.
    if (newbie !== undefined || !isShown('newbie_task')) lists.newbieData = normalizeNewbie(newbie)
    if (hot !== undefined || !isShown('hot_task')) lists.hotTasks = normalizeTasks(hot)
    if (lists.newbieData.is_newbie && lists.newbieData.list.length) tabs.task = 'newbie'
    loading.main = false
    isSlow.value = false
    guard()
    await nextTick()
  }

  async function loadRest(isCurrent: () => boolean): Promise<void> {
    /** Runs only for a block that is shown; a failure leaves what stands there. */
    async function load(isWanted: boolean, question: () => Promise<unknown>, apply: (answer: unknown) => void): Promise<void> {
      const answer = isWanted ? await question().catch(() => void (hasFailed.value = true)) : undefined
      if (answer !== undefined && answer !== null && isCurrent()) apply(answer)
    }
    const done = (block: 'activities' | 'games' | 'rankings' | 'trials') => () => void (isCurrent() && (loading[block] = false))

    await Promise.all([
      load(
        true,
        () => homeApi.getHomeNotices({ limit: 3 }),
        (answer) => void (lists.homeNotices = normalizeNotices(answer)),
      ),
      load(
        isShown('high_reward_task'),
        () => homeApi.getHomeHighRewardTasks({ limit: 5 }),
        (answer) => void (lists.highTasks = normalizeTasks(answer)),
      ),
      load(
        isShown('home_activities'),
        () => askForHome('hotActivities'),
        (answer) => {
          const cards = extractList(answer).map(normalizeHomeActivity)
          lists.hotActivities = cards
          enrichTrial(cards).then(
            (enriched) => {
              if (enriched.length && isCurrent()) lists.hotActivities = enriched
            },
            () => {},
          )
        },
      ).then(done('activities')),
      load(
        isShown('home_games'),
        () => askForHome('hotGames'),
        (answer) => void (lists.hotGames = extractList(answer).map(normalizeGame)),
      ).then(done('games')),
      Promise.all([
        load(
          isShown('rank_points'),
          () => userApi.getPointsRanking({ page: 1, limit: 5 }),
          (answer) => {
            const body: Foreign<PointsRanking> = bodyOf<PointsRanking>(answer as PointsRanking)
            Object.assign(rankings, {
              points: normalizeRanking(answer, 'total_integral'),
              myRank: numberIn(body, 'user_rank', 'my_rank'),
              myPoints: numberIn(body, 'user_total_integral', 'my_points'),
            })
          },
        ),
        load(
          isShown('rank_game'),
          async () => {
            // On an iPhone there are none until the server has allowed them, which may take longer than the start.
            if (!isGameCenterEnabled()) await refreshCapabilities()
            return isGameCenterEnabled() ? gameApi.getGameRanking({ period: 'all', limit: 5, fill: 1 }) : undefined
          },
          (answer) => void (rankings.games = normalizeRanking(answer, 'total_score')),
        ),
      ]).then(done('rankings')),
      Promise.all([
        load(
          isShown('trial_online'),
          () => trialApi.getOnlineTrials({ source: 'all', page: 1, limit: 6, sort: 'sales' }),
          (answer) => void (trials.online = normalizeTrials(answer)),
        ),
        load(
          isShown('trial_device'),
          () => trialApi.getHotProducts({ type: 'device', limit: 6 }),
          (answer) => void (trials.device = normalizeTrials(answer)),
        ),
      ]).then(done('trials')),
    ])
  }

  /** For another member: answers on their way are dropped too. */
  function resetFeed(): void {
    loads += 1
    Object.assign(lists, noLists())
    Object.assign(rankings, noRankings())
    Object.assign(trials, noTrials())
  }

  restoreSnapshot()

  return {
    layout,
    lists,
    rankings,
    trials,
    tabs,
    loading,
    isSlow,
    hasLoaded,
    hasFailed,
    loadHomePageConfig,
    loadHomeData,
    isWaiting,
    endWaiting,
    resetFeed,
    restoreSnapshot,
    isOutdated: () => knownChanges !== getChanges(),
    sinceLastLoad: () => Date.now() - lastLoadAt,
  }
}
