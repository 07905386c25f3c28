/** The home page as a whole: what happens as it opens, comes back, and changes hands. */
import { onScopeDispose, ref, shallowRef, watch } from 'vue'
import { useRewardPopup } from '@/components/reward/useRewardPopup'
import { onNews } from '@/composables/useNews'
import { useUserStore } from '@/stores/user'
import { refreshUnreadCounts } from '@/utils/badges'
import { refreshCapabilities } from '@/utils/capabilities'
import { currentLocale } from '@/utils/i18n'
import { buildLocationQuery, cityState, locateCity, type LocationQuery } from '@/stores/city'
import { ensureHomeRequests } from '@/stores/home-start'
import { logger } from '@/utils/log'
import { safeHideLoading } from '@/utils/request'
import { inTime, within } from '@/utils/within'
import { isOn } from './modules'
import { useAssetBar } from './useAssetBar'
import { useDiscovery } from './useDiscovery'
import { useExchangeList } from './useExchangeList'
import { useHomeFeed } from './useHomeFeed'
import { useOwnNews } from './useOwnNews'
import { useSignin } from './useSignin'
import { useVisits } from './useVisits'

const PREPARATION_MS = 3000
const SLOW_MS = 12_000
const FORCE_MS = 15_000
const REFRESH_AFTER_MS = 30_000
const NO_PLACE: LocationQuery = { scene: 'home', coordinate_system: 'gcj02' }

export function useHomePage() {
  const user = useUserStore()
  const member = () => (user.isLoggedIn ? String(user.userInfo.id ?? '') : '')
  const place = shallowRef(NO_PLACE)
  /** Only what lies nearby waits for where the member is: that may take seconds. */
  let placed: Promise<unknown> = Promise.resolve()
  let isPlaced = false
  /** Whether the member's eggs and days are known, or did not come. */
  const hasAskedForToday = ref(false)
  const { showPopup } = useRewardPopup()
  const asset = useAssetBar(showPopup)
  const signin = useSignin(member)
  const { absence, noteVisit } = useVisits(member)
  const ownNews = useOwnNews()
  const feed = useHomeFeed({
    member,
    guard,
    alongside: () => {
      void Promise.allSettled([asset.loadAssetBar().then(noteEggs), signin.loadSignin()].map((part) => inTime(part))).then(() => {
        hasAskedForToday.value = true
      })
      void ownNews.loadNews()
      void placed.then(() => exchange.loadExchangeFirstPage(true))
    },
  })
  const exchange = useExchangeList({
    isOn: () => isOn(feed.layout.value, 'exchange_products'),
    source: () => feed.layout.value?.exchange_products?.config.source,
    place: () => place.value,
  })
  const discovery = useDiscovery(() => cityState.result.city)

  function noteEggs(): void {
    const { statsLoaded, availablePoints } = asset.assets
    if (statsLoaded && availablePoints !== undefined) noteVisit(availablePoints)
  }
  // What other pages bring is no surprise later.
  watch(() => asset.assets.availablePoints, noteEggs)

  // A friend gives eggs while the page stands open.
  onNews(() => void Promise.all([asset.loadAssetBar(), ownNews.loadNews()]))

  /** Whose figures the page holds. */
  let owner = member()
  /** A visitor who logs in goes on where they were. */
  function guard(): void {
    if (owner === member()) return
    exchange.resetExchange({ keepsRows: !owner })
    owner = member()
    hasAskedForToday.value = false
    asset.resetAssets()
    signin.resetSignin()
    ownNews.resetNews()
  }

  const timers: ReturnType<typeof setTimeout>[] = []
  onScopeDispose(() => timers.forEach(clearTimeout))

  function watchTheClock(): void {
    const ifWaiting = (delay: number, step: () => void) => void timers.push(setTimeout(() => feed.isWaiting() && step(), delay))
    ifWaiting(SLOW_MS, () => void (feed.isSlow.value = true))
    ifWaiting(FORCE_MS, () => {
      feed.endWaiting()
      safeHideLoading()
      logger.warn('[home] slow-guard:force-render-15s')
    })
  }

  async function findPlace(): Promise<void> {
    place.value = await buildLocationQuery('home')
  }

  const isOpened = ref(false)
  async function open(): Promise<void> {
    guard()
    watchTheClock()
    void show()
    ensureHomeRequests()
    placed = within(PREPARATION_MS, findPlace()).then(() => {
      isPlaced = true
      void discovery.loadDiscoveryCards()
    })
    await within(PREPARATION_MS, refreshCapabilities())
    isOpened.value = true
    void feed.loadHomeData(true)
  }

  /** Another member, or none: nothing of the one before stays on the page. */
  async function changeMember(): Promise<void> {
    const isOther = !!owner && owner !== member()
    guard()
    if (isOther) {
      feed.resetFeed()
      feed.restoreSnapshot()
    }
    if (isOpened.value) await feed.loadHomeData(true)
  }

  async function show(): Promise<void> {
    void feed.loadHomePageConfig()
    void refreshUnreadCounts({ opens: true })
    void locateCity()
    const isIncomplete = feed.hasFailed.value || (user.isLoggedIn && !signin.status.value)
    if (feed.hasLoaded.value && (isIncomplete || feed.isOutdated() || feed.sinceLastLoad() > REFRESH_AFTER_MS)) await feed.loadHomeData()
  }

  const refresh = () => {
    placed = within(PREPARATION_MS, findPlace())
    return Promise.all([feed.loadHomeData(true), discovery.loadDiscoveryCards()])
  }

  // What the server says, and lines that were put together as they came, are in the language of then.
  watch(currentLocale, () => {
    if (isOpened.value) void Promise.all([feed.loadHomeData(), discovery.loadDiscoveryCards()])
  })

  watch(
    () => cityState.result.city,
    async () => {
      // The page opens with the first one.
      const isNext = isPlaced
      if (isNext) void discovery.loadDiscoveryCards()
      await findPlace()
      if (isNext) await exchange.loadExchangeFirstPage(false, true)
    },
  )

  return { user, feed, hasAskedForToday, absence, ownNews, asset, signin, exchange, discovery, open, show, changeMember, refresh }
}
