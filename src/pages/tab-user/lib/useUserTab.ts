/** The member's own page: who it is, what waits, and where one can go from here. */
import { computed, nextTick, reactive, ref, shallowRef } from 'vue'
import { orderApi } from '@/api/modules/order'
import { signinApi } from '@/api/modules/signin'
import { requestProfile, userApi } from '@/api/modules/user'
import { useBalance } from '@/composables/useBalance'
import { useModuleLook } from '@/composables/useModuleLook'
import { onNews } from '@/composables/useNews'
import { confirmLogout } from '@/stores/user/logout'
import { useUserStore } from '@/stores/user'
import { getAccessToken } from '@/utils/auth'
import { getEndedSessions } from '@/utils/auth/session'
import { refreshUnreadCounts, resetUnreadCounts } from '@/utils/badges'
import { numberOf } from '@/utils/fields'
import { layoutOf, isModuleEnabled, loadPageConfig, readCachedPageModules, type ModuleMap, type PageConfig } from '@/utils/page-config'
import { removeStorageSafe } from '@/utils/storage'
import { cardChanges, checkinChanges, emptyCard, recordIn } from './card'
import { assignMenuIcons, buildMenuEntries, DEFAULT_MENU } from './menu'

const QUICK_ENTRY = 'user_quick_entry'
const MENU = 'user_menu'

const emptyCounts = () => ({ total: 0, pending_ship: 0, pending_receive: 0, pending_review: 0, after_sale: 0 })

export function useUserTab() {
  const user = useUserStore()
  const card = reactive(emptyCard())
  const orderCounts = reactive(emptyCounts())
  const modules = shallowRef<ModuleMap | undefined>(readCachedPageModules('user', [QUICK_ENTRY, MENU]))
  const isLoggedIn = ref(!!getAccessToken())
  const isLoading = ref(true)
  const tellBalance = useBalance((eggs) => {
    card.points = eggs
  })

  /** Without a layout of the server every block is on. */
  const hasQuickEntry = computed(() => !modules.value || isModuleEnabled(modules.value, QUICK_ENTRY))
  const { lookOf, moreOf } = useModuleLook(() => modules.value)
  const quickEntry = computed(() => ({ look: lookOf(QUICK_ENTRY), more: moreOf(QUICK_ENTRY) }))
  const menuLook = computed(() => lookOf(MENU))
  const menu = computed(() => assignMenuIcons(buildMenuEntries(modules.value, MENU, DEFAULT_MENU, card)))

  function applyLayout(config: PageConfig | undefined) {
    const hadQuickEntry = hasQuickEntry.value
    if (config) modules.value = layoutOf(config)
    // A block that the server has just switched on has nothing to show yet.
    if (!hadQuickEntry && hasQuickEntry.value && isLoggedIn.value) loadOrderCounts().catch(() => {})
  }
  const loadLayout = () =>
    loadPageConfig('user', { onUpdate: applyLayout })
      .then(applyLayout)
      .catch(() => {})

  function clear() {
    Object.assign(card, emptyCard())
    Object.assign(orderCounts, emptyCounts())
  }

  /** Shows an answer unless the member it belongs to has left meanwhile. */
  async function show<Answer>(call: Promise<Answer>, apply: (answer: Answer) => void) {
    const sessions = getEndedSessions()
    const answer = await call
    if (answer && sessions === getEndedSessions()) apply(answer)
  }

  const loadProfile = (ask = userApi.getUserInfo) =>
    show(ask(), (answer) => {
      const changes = cardChanges(recordIn(answer))
      if (card.id && changes.id && String(card.id) !== String(changes.id)) clear()
      Object.assign(card, changes)
      // Other pages keep the balance they know when this answer names none.
      if (changes.points !== undefined) tellBalance(numberOf(changes.points))
    })

  const loadCheckin = () => {
    const statusRequest = signinApi.getSignInStatus().catch(() => undefined)
    return show(
      statusRequest.then((answer) => answer ?? {}),
      (answer) => {
        Object.assign(card, checkinChanges(answer))
        // Who isn't said to have signed in may do it, also when nothing was said.
        card.checkedToday ??= false
      },
    )
  }

  const loadOrderCounts = () =>
    show(orderApi.getOrderStatusCounts(), (answer) => {
      const counts = recordIn(answer)
      for (const name of Object.keys(orderCounts) as (keyof typeof orderCounts)[]) orderCounts[name] = Number(counts[name]) || 0
    })

  /** Rejects when nobody knows who it is; the figures around may be missing. */
  async function loadUserTab() {
    isLoggedIn.value = !!getAccessToken()
    if (!isLoggedIn.value) return clear()
    isLoading.value = true
    // The device knows who it is before the server has answered. A balance of 0 may only mean that nobody has told it yet.
    if (!card.id) {
      const { nickname, avatar, available_integral } = user.userInfo
      Object.assign(card, cardChanges({ nickname, avatar, available_integral: available_integral || undefined }))
    }
    try {
      await loadProfile()
    } finally {
      // Orders and today's sign-in don't wait for who it is, unless the session has ended.
      await nextTick()
      if (getAccessToken())
        await Promise.allSettled([refreshUnreadCounts({ opens: true }), hasQuickEntry.value && loadOrderCounts(), loadCheckin()])
      isLoading.value = false
    }
  }

  const refreshAfterCheckin = () => Promise.allSettled([loadCheckin(), loadProfile(userApi.getUserInfoSilent)])
  // A shop takes a coupon or sends a parcel while the page lies open. Nobody has asked: a failure says nothing.
  const askQuietly = () => requestProfile({ silent401: true, silentFail: true })
  onNews(({ category }) => category !== 'chat' && Promise.allSettled([hasQuickEntry.value && loadOrderCounts(), loadProfile(askQuietly)]))

  async function logOut() {
    if (!(await confirmLogout({ title: 'common.tip', content: 'settingsSystem.logoutConfirm' }))) return
    isLoggedIn.value = false
    clear()
    removeStorageSafe('tabBarBadges')
    resetUnreadCounts()
  }

  return {
    card,
    orderCounts,
    menu,
    menuLook,
    hasQuickEntry,
    quickEntry,
    isLoggedIn,
    isLoading,
    loadLayout,
    loadUserTab,
    refreshAfterCheckin,
    logOut,
  }
}
