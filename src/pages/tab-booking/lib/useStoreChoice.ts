/** Which store of which brand the page is about, and the brand's stores and rooms to choose from. */
import { computed, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { extractList, orMissing, orSaidMissing, storeIn } from '@/api/helpers'
import { brandApi, type StoreRecord } from '@/api/modules/brand'
import { squareApi } from '@/api/modules/square'
import { storeQueueApi } from '@/api/modules/store-queue'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { buildLocationQuery } from '@/stores/city'
import { t } from '@/utils/i18n'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { within } from '@/utils/within'
import { isOpenAt, pausedLast, pausedWords } from '@/subjects/brands/opening-hours'

export interface StoreInfo extends Pick<StoreRecord, 'has_menu' | 'has_member_dishes' | 'queue_enabled' | 'reservation_enabled'> {
  id?: number
  store_name?: string
  short_name?: string
  name?: string
  brand_name?: string
  merchant_id?: number
  homepage_id?: number
  business_hours?: string
  phone_hotline?: string
  phone?: string
}
export interface Option {
  id: number
  name: string
}

const STORE_KEY = 'last_store_id'
const ROOM_KEY = 'booking_room_id'
const LOCATION_MS = 3000

export const wholeNumber = (value: unknown) => Math.max(0, Number.parseInt(String(value ?? ''), 10) || 0)

const read = (key: string) => wholeNumber(readStorageSafe<unknown>(key, 0))

/** 0 forgets it. */
function keep(key: string, id: number): void {
  if (id) writeStorageSafe(key, String(id))
  else removeStorageSafe(key)
}

const optionsOf = (answer: unknown, nameOf: (entry: Record<string, string | undefined>) => string | undefined): Option[] =>
  pausedLast(extractList<Record<string, string>>(answer))
    .map((entry) => ({ id: Number(entry.id) || 0, name: nameOf(entry) ?? '' }))
    .filter(({ id }) => id > 0)

export function useStoreChoice() {
  const storeId = ref(0)
  const brandId = ref(0)
  const homepageId = ref(0)
  const store = shallowRef<StoreInfo>()
  const storeOptions = shallowRef<Option[]>([])
  const rooms = shallowRef<Option[]>([])
  const roomId = ref(0)
  let askedId = 0
  let askedRoomId = 0
  /** The store that the page was opened for does not exist, and another one stands in its place. */
  const isReplaced = ref(false)
  const isLooking = ref(true)
  const hasFailed = ref(false)
  const { arm, clear, timedOut: isLate } = useLoadTimeout()
  const isWaiting = computed(() => isLooking.value && !isLate.value)
  /** A store of which nothing is told but its number still gives numbers and tables, unless it may be another brand's. */
  const state = computed(() =>
    store.value || (storeId.value && !isWaiting.value && !isForeign())
      ? 'ready'
      : isWaiting.value
        ? 'loading'
        : hasFailed.value || isLate.value
          ? 'failed'
          : 'none',
  )
  /** Opened for no brand and no store, as from the home page: then the stores of all brands can be chosen. */
  let isAnyBrand = false

  const storeIndex = computed(() =>
    Math.max(
      0,
      storeOptions.value.findIndex(({ id }) => id === storeId.value),
    ),
  )
  const roomIndex = computed(() => rooms.value.findIndex(({ id }) => id === roomId.value))
  const storeLabel = computed(() => {
    const { short_name, store_name, name } = store.value ?? {}
    const listedName = storeOptions.value.find(({ id }) => id === storeId.value)?.name
    return short_name || store_name || name || listedName || t(storeId.value ? 'tabBooking.thisStore' : 'tabBooking.noStore')
  })
  const roomLabel = computed(
    () => rooms.value[roomIndex.value]?.name || t(rooms.value.length ? 'tabBooking.roomPick' : 'tabBooking.roomEmpty'),
  )
  const merchant = () => brandId.value || wholeNumber(store.value?.merchant_id)
  /** Hours that nobody knows close no door: the store itself says whether it takes anybody. */
  const isOpen = (time?: number) => !store.value || isOpenAt(store.value.business_hours, time)
  const paused = computed(() => pausedWords(store.value?.business_hours))
  const isFree = () => isAnyBrand

  function open(query: Record<string, string | undefined>) {
    brandId.value = wholeNumber(query.brand_id || query.brandId)
    homepageId.value = wholeNumber(query.homepage_id || query.homepageId)
    askedRoomId = wholeNumber(query.room_id || query.roomId)
    askedId = wholeNumber(query.store_id || query.storeId)
    isAnyBrand = !askedId && !brandId.value && !homepageId.value
    storeId.value = askedId || read(STORE_KEY)
    if (askedId) keep(STORE_KEY, askedId)
    arm()
  }

  /** An answer for a store that was left meanwhile is dropped, and a store that has gone is forgotten. */
  async function loadStore() {
    const id = storeId.value
    const answer = await orSaidMissing(squareApi.getSquareStore(id), REFUSED.notThere).catch(() => void (hasFailed.value = true))
    if (id !== storeId.value) return
    store.value = storeIn<StoreInfo>(answer)
    if (!store.value && !hasFailed.value) {
      isReplaced.value = id === askedId
      setStore(0)
      isAnyBrand ||= !brandId.value
    }
  }

  async function loadNearbyStores() {
    const place = await within(LOCATION_MS, buildLocationQuery('booking'))
    const answer = await squareApi.getSquareStores({ ...place, page: 1, per_page: 20 }).catch(() => void (hasFailed.value = true))
    if (!answer) return
    // Nobody stands before a closed door while the next one is open.
    const stores = extractList<StoreInfo>(answer)
    const ordered = [
      ...stores.filter((entry) => isOpenAt(entry.business_hours)),
      ...stores.filter((entry) => !isOpenAt(entry.business_hours)),
    ]
    storeOptions.value = optionsOf(ordered, ({ name, store_name }) => store_name || name)
  }

  async function loadStoreOptions() {
    if (isAnyBrand) return loadNearbyStores()
    const brand = merchant()
    const answer = brand
      ? await brandApi.getBrandStores({ brand_id: brand, page: 1, page_size: 50 }).catch(() => void (hasFailed.value = true))
      : []
    if (answer && brand === merchant()) storeOptions.value = optionsOf(answer, ({ name, store_name }) => name || store_name)
  }

  async function loadRooms() {
    const brand = merchant()
    const answer = brand
      ? await orMissing(storeQueueApi.getBrandRooms(brand, { page: 1, per_page: 50 }), REFUSED.notThere).catch(() => undefined)
      : undefined
    if (brand !== merchant()) return
    rooms.value = optionsOf(answer, ({ name, type_text }) => name || type_text)
    const preferred = askedRoomId || read(ROOM_KEY)
    roomId.value = rooms.value.some(({ id }) => id === preferred) ? preferred : 0
    // Only a list that came can lack it.
    if (answer && preferred && !roomId.value) keep(ROOM_KEY, 0)
  }

  function pickRoom(index: number) {
    // The page reads the rooms again as it comes back, and must not return to the one it was opened for.
    askedRoomId = 0
    roomId.value = rooms.value[index]?.id ?? 0
    keep(ROOM_KEY, roomId.value)
  }

  function setStore(id: number) {
    storeId.value = id
    // Nothing of the one before stands under its name.
    store.value = undefined
    keep(STORE_KEY, id)
  }

  /** Nobody takes a number at another brand's store: one that tells nothing of itself must be asked for, or listed with the brand's. */
  function isForeign(): boolean {
    const owner = wholeNumber(store.value?.merchant_id)
    if (!storeId.value || !brandId.value) return false
    if (store.value) return !!owner && owner !== brandId.value
    return storeId.value !== askedId && !storeOptions.value.some(({ id }) => id === storeId.value)
  }

  /** Gives the page a store: the remembered one, unless it belongs to another brand, else the brand's first or the nearest. */
  async function findStore() {
    if (storeId.value && !store.value) await loadStore()
    const rememberedId = storeId.value
    if (!isAnyBrand) {
      brandId.value ||= wholeNumber(store.value?.merchant_id)
      homepageId.value ||= wholeNumber(store.value?.homepage_id)
    }
    if (isForeign()) {
      storeId.value = 0
      store.value = undefined
      hasFailed.value = false
    }
    if (storeId.value) return
    await loadStoreOptions()
    // Another try may have brought the list before, and the member has chosen.
    if (storeId.value) return
    const next = storeOptions.value.find(({ id }) => id === rememberedId) ?? storeOptions.value[0]
    if (next) {
      setStore(next.id)
      await loadStore()
    }
  }

  /** It may have paused since the page was last looked at. */
  async function rereadStore() {
    const id = storeId.value
    const found = storeIn<StoreInfo>(await squareApi.getSquareStore(id).catch(() => undefined))
    if (found && id === storeId.value) store.value = found
  }

  async function ensureStore() {
    isLooking.value = state.value !== 'ready'
    hasFailed.value = false
    if (isLate.value) clear()
    arm()
    const formerStore = store.value
    await findStore()
    if (formerStore && formerStore === store.value) void rereadStore()
    clear()
    isLooking.value = false
  }

  return {
    state,
    isReplaced,
    storeId,
    brandId,
    homepageId,
    store,
    storeOptions,
    storeIndex,
    storeLabel,
    rooms,
    roomId,
    roomIndex,
    roomLabel,
    merchant,
    isOpen,
    paused,
    isFree,
    open,
    loadStore,
    loadStoreOptions,
    loadRooms,
    pickRoom,
    setStore,
    ensureStore,
  }
}

export type StoreChoice = ReturnType<typeof useStoreChoice>
