/** Pop-up stores around the member, of all brands or of one. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { popupStoreApi, type Named, type PopupStore } from '@/api/modules/popup-store'
import { usePagedList } from '@/composables/usePagedList'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { getGcj02Location, type Coordinates } from '@/utils/location'
import { logger } from '@/utils/log'

/** Searched around until the member's place is known. */
const START: Coordinates = { latitude: 22.5431, longitude: 114.0579 }
const KILOMETRES = 3
const PATIENCE = 5000

export function useNearbyStores() {
  const place = shallowRef(START)
  const isPlaceKnown = computed(() => place.value !== START)
  const hasLooked = ref(false)
  const brands = shallowRef<Named[]>([])
  const brand = ref<string | number>('all')

  const list = usePagedList<PopupStore>(
    (page) =>
      popupStoreApi.getPopupStores({
        lat: place.value.latitude,
        lng: place.value.longitude,
        radius: KILOMETRES,
        page,
        per_page: 20,
        running: 1,
        ...(brand.value !== 'all' && { brand_id: brand.value }),
      }),
    { failure: '加载快闪店列表失败:' },
  )

  async function locate(): Promise<void> {
    try {
      const { latitude, longitude } = await getGcj02Location({ timeout: PATIENCE })
      place.value = { latitude, longitude }
    } catch {
      showToast(t('popupStoreNearbyPage.locationFail'))
    }
    hasLooked.value = true
    if (!brands.value.length) void loadBrands()
    await list.refresh()
  }

  async function loadBrands(): Promise<void> {
    try {
      const answer = await popupStoreApi.getPopupStores({ running: 1, per_page: 1 })
      brands.value = bodyOf(answer).brands ?? brands.value
    } catch (error) {
      logger.warn('加载品牌列表失败:', error)
    }
  }

  const loadMore = () => {
    if (!brands.value.length) void loadBrands()
    return list.loadMore()
  }

  function choose(id: string | number = 'all'): void {
    if (id === brand.value) return
    brand.value = id
    void list.reset()
  }

  return { ...list, loadMore, brands, brand, isPlaceKnown, hasLooked, locate, loadBrands, choose }
}
