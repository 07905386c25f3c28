/** Stores, the nearest first: the server is told where the member is, or which city they chose. */
import { ref } from 'vue'
import type { StoreRecord } from '@/api/modules/brand'
import { squareApi } from '@/api/modules/square'
import { useAction } from '@/composables/useAction'
import { useListPage } from '@/composables/useListPage'
import { buildLocationQuery, type LocationQuery } from '@/stores/city'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { requestLocationPermission } from '@/utils/location'
import { within } from '@/utils/within'
import { storeKey } from './store-entry'
// #ifndef H5
import { askAboutPlace } from '@/utils/location'
import { offerPlaceSettings } from '@/utils/location/place'
// #endif

/** In ms. A phone that cannot tell its place keeps nobody from the list. */
let patience = 3000
// #ifdef MP
// Indoors its host looks for the place for five seconds, and then the server names the city.
patience = 7000
// #endif

export function useStores() {
  /** Asked for with the first page alone: another place would deal the further ones anew while one scrolls. */
  let place: Promise<LocationQuery | undefined> | undefined
  const isPlaceKnown = ref(true)

  const locate = async (again = false) => {
    const query = await within(patience, buildLocationQuery('square', again))
    isPlaceKnown.value = !!(query?.latitude || query?.city_code)
    return query
  }

  const list = useListPage<Partial<StoreRecord>>(
    async (page) => {
      if (page === 1) place = locate()
      // The scene brings the restaurants of the walks as well, also where no place is known.
      return squareApi.getSquareStores({ ...(await place), scene: 'square', page, per_page: 10 })
    },
    { keyOf: (store) => store.id && storeKey(store), failure: '[square] 门店列表加载失败', patience: patience + 3000 },
  )

  const { busy: isLocating, run: askForPlace } = useAction(async () => {
    // #ifdef H5
    // A browser may leave its question open for ever, and has no settings that a page could open.
    if (!(await within(patience, requestLocationPermission()))) return showToast(t('squareStoresPage.placeUnknown'))
    // #endif
    // #ifndef H5
    if (!(await requestLocationPermission()) && !(await offerPlaceSettings({ title: t('squareStoresPage.placeTitle') }))) return
    // In its settings the phone may have been told to ask each time.
    await askAboutPlace()
    // #endif
    await locate(true)
    void list.refresh()
  })

  return { ...list, isPlaceKnown, isLocating, askForPlace }
}
