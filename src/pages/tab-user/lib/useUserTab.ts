/** The member's own page: who it is, what waits, and what one can do from here. */
import { computed, nextTick, reactive, ref, shallowRef } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { notificationApi } from '@/api/modules/notification'
import { orderApi } from '@/api/modules/order'
import { signinApi } from '@/api/modules/signin'
import { userApi } from '@/api/modules/user'
import { useBalance } from '@/composables/useBalance'
import { useUserStore } from '@/stores/user'
import { getAccessToken, updateStoredUserInfo } from '@/utils/auth'
import { confirmLogout } from '@/stores/user/logout'
import { applyUnreadCounts, resetUnreadCounts } from '@/utils/badges'
import { isSorvaneEdition, SORVANE_MINIPROGRAM_APPID, SORVANE_ROUTES } from '@/utils/build-env'
import { showToast } from '@/utils/dialog'
import { isPlainObject } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openPage } from '@/utils/navigation'
import {
  indexModulesByCode,
  isModuleEnabled,
  loadPageConfig,
  readCachedPageModules,
  type ModuleMap,
  type PageConfig,
} from '@/utils/page-config'
import { callPlatform } from '@/utils/platform'
import { uploadImageFile } from '@/utils/upload'
import { cardChanges, checkinChanges, emptyCard, initialOf, recordIn } from './card'
import { assignMenuIcons, buildMenuEntries, DEFAULT_MENU } from './menu'

const QUICK_ENTRY = 'user_quick_entry'
const MENU = 'user_menu'
const MODULES = [QUICK_ENTRY, MENU]

const emptyCounts = () => ({ total: 0, pending_ship: 0, pending_receive: 0, pending_review: 0, after_sale: 0 })
const messageOf = (error: unknown) => (error as { message?: string } | undefined)?.message

export function useUserTab() {
  const user = useUserStore()
  const card = reactive(emptyCard())
  const orderCounts = reactive(emptyCounts())
  const modules = shallowRef<ModuleMap | undefined>(readCachedPageModules('user', MODULES))
  const isLoggedIn = ref(!!getAccessToken())
  const isLoading = ref(false)
  const isLoaded = ref(false)
  const isUploading = ref(false)
  const isCheckingIn = ref(false)
  const tellBalance = useBalance((eggs) => {
    card.points = eggs
  })
  /** Answers for an earlier member or an earlier load are dropped. */
  let loads = 0

  /** Without a layout of the server every block is on. */
  const hasQuickEntry = computed(() => !modules.value || isModuleEnabled(modules.value, QUICK_ENTRY))
  const menu = computed(() => assignMenuIcons(buildMenuEntries(modules.value, MENU, DEFAULT_MENU, card.merchantVerified)))

  function applyLayout(config: PageConfig | undefined) {
    modules.value = config ? indexModulesByCode(config.modules) : modules.value
  }
  const loadLayout = () =>
    loadPageConfig('user', { onUpdate: applyLayout })
      .then(applyLayout)
      .catch(() => {})

  function clear() {
    loads++
    Object.assign(card, emptyCard())
    Object.assign(orderCounts, emptyCounts())
  }

  const applyCheckinStatus = (answer: unknown) => void Object.assign(card, answer ? checkinChanges(answer) : {})

  async function loadOrderCounts() {
    if (!hasQuickEntry.value || !isLoggedIn.value) return
    const load = loads
    const answer = await orderApi.getOrderStatusCounts().catch(() => undefined)
    if (!answer || load !== loads) return
    const counts = recordIn(answer)
    for (const name of Object.keys(orderCounts) as (keyof typeof orderCounts)[]) orderCounts[name] = Number(counts[name]) || 0
  }

  async function loadUnreadMessages() {
    const load = loads
    const answer = await notificationApi.getUnreadCount().catch(() => undefined)
    if (!answer || load !== loads) return
    const unread = recordIn(answer)
    const all = Number(unread.count ?? unread.unread_count ?? 0) || 0
    card.messageCount = all
    applyUnreadCounts({ ...(isPlainObject(unread.counts) ? unread.counts : {}), all })
  }

  const loadCheckin = async () => {
    const load = loads
    const status = await signinApi.getSignInStatus().catch(() => undefined)
    if (load === loads) applyCheckinStatus(status)
  }

  async function loadUserTab(showLoading = false) {
    isLoggedIn.value = !!getAccessToken()
    if (!isLoggedIn.value) {
      clear()
      isLoading.value = false
      isLoaded.value = true
      return
    }
    const load = ++loads
    isLoading.value = showLoading
    // The device knows who it is before the server has answered.
    if (!card.id) {
      const { nickname, avatar } = user.userInfo
      Object.assign(card, cardChanges({ nickname, avatar }))
    }
    try {
      const changes = cardChanges(recordIn(await userApi.getUserInfo()))
      if (load !== loads) return
      if (card.id && changes.id && String(card.id) !== String(changes.id)) Object.assign(card, emptyCard())
      Object.assign(card, changes)
      tellBalance(Number(card.points) || 0)
      await nextTick()
      await Promise.allSettled([loadUnreadMessages(), loadOrderCounts(), loadCheckin()])
    } catch (error) {
      if (load === loads && !(error as { isSilent401?: boolean }).isSilent401) showToast(t('common.loadFailed'))
    } finally {
      if (load === loads) {
        isLoading.value = false
        isLoaded.value = true
      }
    }
  }

  async function saveSignature(text: string): Promise<boolean> {
    const signature = text.trim()
    if (!signature) {
      showToast(t('userHome.sigEmpty'))
      return false
    }
    try {
      await userApi.updateUserInfo({ signature })
      card.signature = signature
      showToast(t('userHome.sigUpdated'), { done: true })
      return true
    } catch (error) {
      showToast(messageOf(error) || t('common.saveFailed'))
      return false
    }
  }

  async function chooseAndUploadAvatar() {
    const choice = await callPlatform('chooseImage', { count: 1, sizeType: ['compressed'], sourceType: ['album'] }).catch(() => undefined)
    const path = [choice?.tempFilePaths].flat()[0]
    if (!path || isUploading.value) return
    isUploading.value = true
    uni.showLoading({ title: t('common.uploading'), mask: true })
    try {
      const { url } = await uploadImageFile(path)
      await userApi.updateUserInfo({ avatar: url })
      card.avatarUrl = url
      card.avatarText = initialOf(card.name)
      user.userInfo.avatar = url
      updateStoredUserInfo({ avatar: url, avatarUrl: url } as object)
      uni.hideLoading()
      showToast(t('userHome.avatarUpdated'), { done: true })
    } catch (error) {
      uni.hideLoading()
      showToast(messageOf(error) || t('common.updateFailed'))
    } finally {
      isUploading.value = false
    }
  }

  /** Streak and eggs as the server holds them now. */
  const refreshAfterCheckin = () =>
    Promise.all([
      loadCheckin(),
      userApi.getUserInfoSilent().then(
        (answer) => void Object.assign(card, cardChanges(recordIn(answer))),
        () => {},
      ),
    ])

  async function dailyCheckin() {
    if (card.checkedToday) return showToast(t('userHome.checkedIn'))
    if (isCheckingIn.value) return
    isCheckingIn.value = true
    try {
      await signinApi.signIn()
      card.checkedToday = true
      showToast(t('userHome.checkinSuccess'), { done: true })
      await refreshAfterCheckin()
    } catch (error) {
      if (isRefused(error, REFUSED.alreadySignedIn) || messageOf(error)?.includes('已经签到')) {
        card.checkedToday = true
        await refreshAfterCheckin()
        showToast(t('userHome.checkedIn'))
      } else {
        showToast(t('userHome.checkinFailed'))
      }
    } finally {
      isCheckingIn.value = false
    }
  }

  /** The city walks live in an edition of their own. */
  function openSorvaneEdition() {
    const url = SORVANE_ROUTES.home
    if (isSorvaneEdition()) return void openPage(url)
    const tell = (content: string) => uni.showModal({ title: t('userHome.goSorvane'), content, showCancel: false })
    if (typeof uni.navigateToMiniProgram !== 'function') return tell(t('userHome.sorvaneUnsupported'))
    // #ifdef H5
    // The web build has the operation, but no host that could carry it out.
    return tell(t('userHome.sorvaneUnsupported'))
    // #endif
    // #ifndef H5
    uni.navigateToMiniProgram({
      appId: SORVANE_MINIPROGRAM_APPID,
      path: url.slice(1),
      extraData: { from: 'pembrik', scene: 'user_home' },
      fail: () => tell(t('userHome.sorvaneFailed')),
    })
    // #endif
  }

  async function logOut() {
    if (!(await confirmLogout({ title: 'common.tip', content: 'settingsSystem.logoutConfirm' }))) return
    isLoggedIn.value = false
    clear()
    try {
      uni.removeStorageSync('tabBarBadges')
      resetUnreadCounts()
    } catch {
      /* the next login counts anew */
    }
  }

  return {
    card,
    orderCounts,
    menu,
    hasQuickEntry,
    isLoggedIn,
    isLoading,
    isLoaded,
    isUploading,
    isCheckingIn,
    loadLayout,
    loadUserTab,
    saveSignature,
    chooseAndUploadAvatar,
    dailyCheckin,
    openSorvaneEdition,
    logOut,
  }
}
