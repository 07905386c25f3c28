/** A brand's pop-up store: the record, what it sells, and following the brand behind it. */
import { computed, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, extractList, orMissing, orRefused } from '@/api/helpers'
import { brandFollowApi } from '@/api/modules/brand'
import { deviceOrderApi, popupStoreApi, type DeviceProductRecord, type PopupStoreDetail } from '@/api/modules/popup-store'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { toShopGoods } from '@/subjects/trials/device-goods'
import { openLogin } from '@/utils/navigation'
import { resolveImageUrl } from '@/utils/server-address'
import { parseServerTime, serverNow } from '@/utils/server-time'

/** Some servers send the list as its JSON text. */
export function productsIn(answer: unknown): DeviceProductRecord[] {
  const { list } = (answer ?? {}) as { list?: unknown }
  if (typeof list !== 'string') return extractList(answer)
  try {
    const rows: unknown = JSON.parse(list)
    return Array.isArray(rows) ? (rows as DeviceProductRecord[]) : []
  } catch {
    return []
  }
}

/** Only a full address, or one of our own server, is a logo. */
export const logoOf = (address = '') => (/^(?:https?:\/\/|\/)/i.test(address) ? resolveImageUrl(address) : '')

export function useFlashShop() {
  const followed = ref<boolean>()
  const { record, state, open, reload } = useRecord(
    async (id: string) => {
      const shop = bodyOf(await orMissing(popupStoreApi.getPopupStore(id), REFUSED.notThere)) as PopupStoreDetail
      if (!Object.keys(shop).length) return undefined
      // Where nobody says so, what the member did here holds.
      followed.value = !!(shop.merchant?.is_followed ?? followed.value)
      if (shop.products?.length) return shop
      // The shop is there even when its shelf does not load.
      const products = await orRefused(deviceOrderApi.getDeviceProducts(id, { page: 1, per_page: 10 })).then(productsIn, () => [])
      return { ...shop, products }
    },
    { failure: '加载快闪店详情失败:' },
  )

  const view = computed(() => {
    const shop = record.value
    if (!shop) return undefined
    const { merchant, store_name, name, products = [], product_count } = shop
    const count = product_count || products.length
    return {
      ...shop,
      goods: products.map(toShopGoods),
      count,
      title: merchant?.name || store_name || name || '',
      logo: logoOf(merchant?.logo),
      // How many things and followers it has stands below.
      line: merchant?.name ? store_name : '',
      pictures: (shop.images ?? []).map(resolveImageUrl).filter(Boolean),
      endsAt: parseServerTime(shop.end_time),
      isOver: (parseServerTime(shop.end_time) ?? Infinity) <= serverNow(),
    }
  })

  const { busy: following, run: toggleFollow } = useAction(async () => {
    const brandId = record.value?.merchant?.id
    if (!brandId) return
    if (!getAccessToken()) return void openLogin()
    await (followed.value ? brandFollowApi.unfollowBrand(brandId) : brandFollowApi.followBrand(brandId))
    followed.value = !followed.value
    showToast(t(`flashShopDetailPage.${followed.value ? 'followSuccess' : 'followCancel'}`), { done: followed.value })
  })

  return { view, state, open, reload, followed, following, toggleFollow }
}
