/** The home of a brand that runs restaurants: the brand itself, its stores, and following it. */
import { computed, reactive, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import type { StoreRecord } from '@/api/modules/brand'
import { communityApi } from '@/api/modules/community'
import { announcementApi } from '@/api/modules/daren-announcement'
import { squareApi } from '@/api/modules/square'
import { normalizeAnnouncements, splitListAndPagination } from '@/components/announcement/record'
import { useAction } from '@/composables/useAction'
import { useBalance } from '@/composables/useBalance'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openLogin, openPage } from '@/utils/navigation'
import { pausedLast } from '@/subjects/brands/opening-hours'
import { tellFollow } from '@/subjects/community/follows'
import { writeStorageSafe } from '@/utils/storage'
import { guestStore, restaurantHome, type RestaurantHome } from './restaurant'

/** The task tab looks here for the brand whose tasks it is to show. */
const TASK_CHANNEL = 'pending_task_channel'
const MOST_ANNOUNCEMENTS = 3

/** `whenKnown` runs each time the brand was read. */
export function useRestaurantHome(whenKnown: (home: RestaurantHome) => unknown) {
  const follow = reactive({ isOn: false, count: 0 })
  const { leave } = usePageTimers()

  const brand = useRecord(
    async (key: string) => {
      const answer = key ? await orMissing(communityApi.getBrandHome(key), REFUSED.notThere) : undefined
      if (!answer) return undefined
      const home = restaurantHome(answer)
      if (!home.id && !home.merchantId && !home.name) return undefined
      Object.assign(follow, { isOn: home.isFollowed, count: home.followers })
      void stores.open(home.isDining ? home.merchantId : 0)
      void announcements.open(home.id, home.merchantId)
      whenKnown(home)
      return home
    },
    { failure: '加载品牌主页失败:', keeps: true },
  )
  // Following the brand may be a task, which pays while the page is open.
  useBalance((points) => {
    const home = brand.record.value
    if (home) brand.record.value = { ...home, assets: { ...home.assets, points } }
  })
  const stores = useRecord(async (merchantId: number) =>
    merchantId
      ? pausedLast(extractList<StoreRecord>(await squareApi.getSquareStores({ merchant_id: merchantId, limit: 10 }))).map(guestStore)
      : [],
  )

  /** What creators may still apply to. */
  const announcements = useRecord(async (brandId: number, merchantId: number) => {
    const brandQuery = { ...(brandId && { brand_id: brandId }), ...(merchantId && { merchant_id: merchantId }) }
    const answer = brandId || merchantId ? await announcementApi.getList({ page: 1, per_page: 6, ...brandQuery }, true) : []
    return normalizeAnnouncements(splitListAndPagination(answer).list)
      .filter(({ id, disabled }) => id > 0 && !disabled)
      .slice(0, MOST_ANNOUNCEMENTS)
  })

  const chosenId = ref(0)
  const store = computed(() => stores.record.value?.find(({ id }) => id === chosenId.value) ?? stores.record.value?.[0])

  /** Shown at once and taken back if the server refuses. */
  const { run: toggleFollow } = useAction(async () => {
    const home = brand.record.value
    if (!home) return
    if (!getAccessToken()) {
      showToast(t('communityPage.pleaseLogin'))
      return leave(() => openLogin(), 600)
    }
    const before = { ...follow }
    Object.assign(follow, { isOn: !before.isOn, count: Math.max(0, before.count + (before.isOn ? -1 : 1)) })
    try {
      const { is_followed } = bodyOf(
        await communityApi.toggleBrandFollow({
          follow_type: 'brand',
          target_type: 'merchant',
          target_business_id: home.merchantId,
          homepage_id: home.homepageId,
        }),
      )
      tellFollow(`brand ${home.id}`, !!(is_followed ?? follow.isOn))
      // It was followed or left elsewhere meanwhile.
      if (is_followed !== undefined && !!is_followed !== follow.isOn) void brand.reload()
    } catch (error) {
      Object.assign(follow, before)
      throw error
    }
  })

  function openTasks(): Promise<unknown> {
    const { id = 0, merchantId = 0, name = '' } = brand.record.value ?? {}
    writeStorageSafe(TASK_CHANNEL, { channel: 'announcement', brand_id: id, merchant_id: merchantId, brand_name: name })
    return openPage('/pages/tab-task/index')
  }

  return {
    home: brand.record,
    state: brand.state,
    open: brand.open,
    reload: brand.reload,
    follow,
    toggleFollow,
    stores: stores.record,
    storesState: stores.state,
    announcements: announcements.record,
    store,
    chosenId,
    openTasks,
  }
}
