/** Stores around the member, of one brand or of all: where they are, which fit, and the ways to one of them. */
import { computed, ref } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { brandApi } from '@/api/modules/brand'
import { squareApi } from '@/api/modules/square'
import { useAction } from '@/composables/useAction'
import { askBrand } from '@/composables/useColdStartTheme'
import { useRecord } from '@/composables/useRecord'
import { brandOf } from '@/subjects/brands/brand'
import { dial } from '@/utils/dial'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { getGcj02Location, type Coordinates } from '@/utils/location'
import { askToBeFound, showPlace } from '@/utils/location/place'
import { lookThrough, measured, storePlace, STORE_FILTERS, type StoreFilter, type StorePlace } from './store-place'

/** Where a map begins that knows neither a store nor the member. */
const CENTRE: Coordinates = { latitude: 39.914885, longitude: 116.403874 }
const MOST = 50

/** Its home page may go by another number than the brand. */
const brandAt = async (homepageId: number) => (homepageId ? brandOf(bodyOf(await askBrand(homepageId, 0))).id : 0)

export function useStoresMap() {
  const { record, state, open, reload } = useRecord(async (named?: { brandId: number; homepageId: number }) => {
    if (!named) {
      // Of all stores only so many come: the nearest, once the server is told where the member is.
      const nearby = await squareApi.getSquareStores({ ...ownPlace.value, page: 1, per_page: MOST })
      return extractList(nearby).map((store) => storePlace(store, true))
    }
    const brandId = named.brandId || (await brandAt(named.homepageId))
    const answer = brandId && (await brandApi.getBrandStores({ brand_id: brandId, page: 1, page_size: MOST }))
    return extractList(answer).map((store) => storePlace(store))
  })
  const ownPlace = ref<Coordinates>()
  const filter = ref<StoreFilter>('all')
  const text = ref('')
  const selectedId = ref(0)

  const all = computed(() => (record.value ?? []).map((store) => measured(store, ownPlace.value)))
  const stores = computed(() => lookThrough(all.value, filter.value, text.value))
  const places = computed(() => stores.value.filter(({ latitude, longitude }) => latitude && longitude))
  const selected = computed(() => all.value.find(({ id }) => id === selectedId.value))
  const centre = computed<Coordinates>(() => ownPlace.value ?? places.value[0] ?? CENTRE)
  /** Nobody is offered what no store of the brand has. */
  const filters = computed(() => STORE_FILTERS.filter((name) => name !== 'vip' || all.value.some(({ hasMemberDishes }) => hasMemberDishes)))

  const { busy: isLocating, run: locate } = useAction(async (isAsked = false) => {
    if (isAsked) await askToBeFound()
    try {
      const { latitude, longitude } = await getGcj02Location()
      ownPlace.value = { latitude, longitude }
      showToast(t('brandMapPage.locateSuccess'), { done: true })
    } catch {
      showToast(t('brandMapPage.locateFail'))
    }
  })

  const navigate = ({ latitude, longitude, isGuess, name, address }: StorePlace) =>
    showPlace({ latitude, longitude, isGuess, name, address }).catch(() => showToast(t('brandMapPage.openMapFail')))
  const call = ({ phone }: StorePlace) => dial(phone, () => showToast(t('brandMapPage.callFail')))

  return {
    state,
    open,
    reload,
    ownPlace,
    centre,
    filter,
    filters,
    text,
    stores,
    places,
    selectedId,
    selected,
    isLocating,
    locate,
    navigate,
    call,
  }
}
