/** The task tab as a whole: what loads when, and what a claim changes elsewhere on the page. */
import { computed, onMounted, shallowRef } from 'vue'
import type { Id } from '@/api/types'
import { useModuleLook } from '@/composables/useModuleLook'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { useUserStore } from '@/stores/user'
import { getSessionVersion } from '@/utils/auth'
import { layoutOf, loadPageConfig, readCachedPageModules, type ModuleMap, type PageConfig } from '@/utils/page-config'
import { takeBrandChannel } from './brand-channel'
import { recordIdOf } from './card'
import { isOn, TASK_MODULES, type TaskModule } from './modules'
import { openEntry, quickEntriesOf, type QuickEntry } from './quick-entries'
import { useClaimRun } from './useClaimRun'
import { useClaims } from './useClaims'
import { useEarnings } from './useEarnings'
import { useMyTasks } from './useMyTasks'
import { usePageRects } from './usePageRects'
import { usePageScroll } from './usePageScroll'
import { useRewardMoment } from './useRewardMoment'
import { useSigninPanel } from './useSigninPanel'
import { useSprint } from './useSprint'
import { ALL, useTaskList } from './useTaskList'
import { useWelfare } from './useWelfare'

/** `refreshChest` asks the floating chest to look again after its free opening was claimed elsewhere. */
export function useTaskTab(refreshChest: () => unknown) {
  const user = useUserStore()
  const layout = shallowRef<ModuleMap | undefined>(readCachedPageModules('task', TASK_MODULES))
  const has = (code: TaskModule) => isOn(layout.value, code)

  const { lookOf } = useModuleLook(() => layout.value)

  const findRects = usePageRects()
  const scrolling = usePageScroll(() => has('task_earnings_header'), findRects)
  const earnings = useEarnings(() => has('task_earnings_header'))
  const list = useTaskList(() => has('task_task_list'))
  const my = useMyTasks()
  const sprint = useSprint(() => has('task_sprint_card'))
  const panel = useSigninPanel(earnings.earnings)
  const welfare = useWelfare()
  const moment = useRewardMoment(findRects, earnings.loadEarningsHeader)

  const reloadSummary = () => Promise.all([welfare.loadSummary(), refreshChest()])
  const loadRewards = () =>
    Promise.all([panel.loadSigninPanel(), welfare.loadSummary(), welfare.loadClaimableTasks(), earnings.loadEarningsHeader()])
  const reloadWelfare = () => Promise.all([loadRewards(), refreshChest()])

  function paid(recordId: Id): void {
    for (const card of [...list.tasks.items.value, ...my.mine.items.value, ...welfare.claimableTasks.value]) {
      if (recordIdOf(card) === recordId) card.status = 'completed'
    }
    void welfare.loadClaimableTasks()
  }

  const claims = useClaims(panel, welfare.summary, {
    popup: moment.showPopup,
    tapCue: moment.tapCue,
    coinCue: moment.coinCue,
    reloadWelfare,
    reloadSummary,
    reloadEarnings: earnings.loadEarningsHeader,
    paid,
  })
  const run = useClaimRun(
    claims,
    { summary: welfare.summary, rewards: panel.rewards, claimableTasks: welfare.claimableTasks },
    {
      tapCue: moment.tapCue,
      coinCue: moment.coinCue,
      reloadWelfare,
      fly: moment.flyToLedgerBalance,
    },
  )

  function applyLayout(config: PageConfig | undefined): void {
    const had = TASK_MODULES.filter(has)
    if (config) layout.value = layoutOf(config)
    // A block that the server has just switched on has nothing to show yet.
    if (TASK_MODULES.some((code) => has(code) && !had.includes(code))) void load()
    void scrolling.measureEarningsHeader()
  }

  async function load(isFirst = false): Promise<void> {
    await Promise.all([my.tab.value === ALL ? list.loadTaskList(isFirst) : my.loadMyTaskTab(), sprint.loadSprintCard(), loadRewards()])
    await scrolling.measureEarningsHeader()
  }

  let member = user.isLoggedIn ? user.userInfo.id : undefined
  /** Nothing of the member before stays on the page. A visitor who logs in goes on where they were. */
  function followMember(): void {
    const now = user.isLoggedIn ? user.userInfo.id : undefined
    if (member === now) return
    const wasVisitor = !member
    member = now
    earnings.resetEarnings()
    panel.resetSignin()
    welfare.resetWelfare()
    if (wasVisitor) return
    my.tab.value = ALL
    my.mine.items.value = []
    list.tasks.items.value = []
    list.tasks.state.value = 'loading'
  }

  let isFirst = true
  /** Once more when somebody logged in or out while it ran. */
  async function loadForMember(): Promise<void> {
    let session: number
    do {
      session = getSessionVersion()
      followMember()
      const useCache = isFirst
      // The chest looks by itself as it appears.
      if (!isFirst) void refreshChest()
      isFirst = false
      await load(useCache)
    } while (session !== getSessionVersion())
    // What is still missing is asked for again as soon as the page comes back.
    const hasFigures = (!has('task_earnings_header') || earnings.hasEarnings.value) && panel.isSigninKnown.value
    if (shown.value.state.value === 'error' || (user.isLoggedIn && !hasFigures)) throw new Error('任务页数据不完整')
  }
  const { refresh } = useRefreshOnShow(loadForMember)
  const loadLayout = () => loadPageConfig('task', { onUpdate: applyLayout }).then(applyLayout, () => {})
  onMounted(scrolling.measureEarningsHeader)

  async function takeBrand(): Promise<void> {
    const brand = takeBrandChannel()
    if (!brand) return
    my.tab.value = ALL
    await list.showBrand(brand)
    await scrolling.showListStart()
  }

  const openQuickEntry = (entry: QuickEntry) =>
    openEntry(entry, (type) => {
      void scrolling.showListStart()
      return list.chooseType(type)
    })
  const isLoggedIn = computed(() => user.isLoggedIn)
  const quickEntries = computed(() => (has('task_quick_entry') ? quickEntriesOf(layout.value).filter(({ available }) => available) : []))
  const shown = computed(() => (my.tab.value === ALL ? list.tasks : my.mine))

  return {
    has,
    lookOf,
    isLoggedIn,
    scrolling,
    earnings,
    list,
    my,
    sprint,
    panel,
    welfare,
    moment,
    claims,
    run,
    shown,
    quickEntries,
    openQuickEntry,
    loadLayout,
    takeBrand,
    refresh,
    loadMoreTasks: () => (has('task_task_list') ? shown.value.loadMore() : undefined),
  }
}
