/**
 * A list of the staff: of one store at a time, with figures above it, and whether this person may change what stands there.
 * Colleagues work on the same list, so it is read anew whenever the page is shown.
 */
import { computed, ref, shallowRef } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { bodyOf, extractList } from '@/api/helpers'
import { useListPage, type ListPageOptions } from '@/composables/useListPage'
import { flagIn, isBlank, numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'

/** The address of a staff page: most lists take the `store_id` of each answer. */
export interface StaffPlace {
  brand_id: number
  store_id: number
}

export interface DeskAnswer<Row, Figures = object> {
  list?: Row[]
  stats?: Partial<Figures>
  stores?: { id: number; name: string }[]
  store_id?: number | null
  permissions?: { manage?: unknown }
}

export const nameOfStore = ({ id, name }: { id: number; name?: string }) => name || t('staffShared.storeNumber', { id })

/** Their ids may come as text. */
export const storesIn = (stores: { id: number; name: string }[]) => stores.map(({ id, name }) => ({ id: numberOf(id), name }))

/** Whoever works in several stores can also look at all of them at once. */
export const withAllStores = (stores: { id: number; name: string }[]) =>
  stores.length > 1 ? [{ id: 0, name: t('staffShared.allStores') }, ...stores] : stores

/**
 * `load` reads its filters when it is called; after one changed call `list.reset`. A list that `isLive` is read again and again;
 * `load` is then told that nobody has asked, so that a failure says nothing.
 */
export function useDesk<Row, Figures = object>(
  load: (place: StaffPlace, page: number, isQuiet: boolean) => Promise<DeskAnswer<Row, Figures>>,
  {
    isLive,
    keepsStore,
    ...options
  }: Omit<ListPageOptions<Row>, 'read' | 'live'> & {
    isLive?: boolean
    /** An answer names the store only as long as none is chosen. */
    keepsStore?: boolean
  } = {},
) {
  const place = ref<StaffPlace>({ brand_id: 0, store_id: 0 })
  const stores = shallowRef<{ id: number; name: string }[]>([])
  const figures = shallowRef<Partial<Figures>>({})
  const canManage = ref(false)
  const isKnown = ref(false)
  /** A server that counts leaves out what is 0. Without any figures nobody knows what is. */
  const isCounted = ref(false)
  /** Asked about all stores, some servers choose one. */
  const hasAllStores = ref(true)
  /** The server shows this list to others only. */
  const isBarred = ref(false)

  function forget(): void {
    list.items.value = []
    figures.value = {}
    isKnown.value = isCounted.value = false
  }

  async function ask(page: number, isQuiet: boolean) {
    try {
      const answer = await load(place.value, page, isQuiet)
      isBarred.value = false
      return answer
    } catch (error) {
      isBarred.value = isRefused(error, REFUSED.notAllowed)
      // Whoever works here no longer keeps none of the guests on the phone.
      if (isBarred.value) forget()
      throw error
    }
  }

  const list = useListPage<Row>(ask, {
    ...options,
    open(query) {
      place.value = { brand_id: numberOf(query.brand_id), store_id: numberOf(query.store_id) }
      options.open?.(query)
    },
    live: isLive ? 'counter' : true,
    // Only the answer that counts comes here, never a late one.
    read(answer) {
      const body = bodyOf(answer as DeskAnswer<Row, Figures>)
      if (Array.isArray(body.stores)) stores.value = storesIn(body.stores)
      if (!place.value.store_id && numberOf(body.store_id)) hasAllStores.value = false
      // An empty one stands for all stores.
      if ('store_id' in body && !(keepsStore && place.value.store_id)) place.value = { ...place.value, store_id: numberOf(body.store_id) }
      figures.value = body.stats ?? {}
      isCounted.value = !isBlank(body.stats ?? {})
      isKnown.value = true
      canManage.value = flagIn(body.permissions, 'manage')
      return extractList<Row>(answer) as Row[]
    },
  })

  function chooseStore(id: number): void {
    place.value = { ...place.value, store_id: id }
    void list.reset()
  }

  const storeName = computed(() => {
    const [only, ...others] = stores.value
    const store = stores.value.find(({ id }) => id === place.value.store_id) ?? (others.length ? undefined : only)
    return store ? nameOfStore(store) : ''
  })

  return { ...list, place, stores, storeName, hasAllStores, figures, isKnown, isCounted, isBarred, canManage, chooseStore }
}
