/** What the home of the trials shows: kinds, the products of the chosen kind, and machines nearby. */
import { computed, ref, shallowRef } from 'vue'
import { extractList, orRefused } from '@/api/helpers'
import type { VendingDeviceRecord } from '@/api/modules/device'
import { trialApi } from '@/api/modules/trial'
import { usePagedList } from '@/composables/usePagedList'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { logger } from '@/utils/log'
import { placeForDevices, toDevice } from '@/subjects/trials/trial-devices'
import { readTrial, readTrialCategory, type Trial, type TrialCategory } from '@/subjects/trials/trials'
import { takeTurns } from './merge'

const MOST_PRODUCTS = 20
const MOST_DEVICES = 5
/** In kilometres: nobody travels further for a sample. */
const NEARBY = 50
/** Some servers measure in metres: the words say which. */
const isFar = ({ distance_formatted = '' }: VendingDeviceRecord) =>
  /km|公里|千米/i.test(distance_formatted) && parseFloat(distance_formatted.replaceAll(',', '')) > NEARBY

export const FILTERS = [
  { id: 'all', key: 'trialIndexPage.filterAll' },
  { id: 'recommend', key: 'trialIndexPage.filterRecommend' },
  { id: 'hot', key: 'trialIndexPage.filterHot' },
  { id: 'new', key: 'trialIndexPage.filterNew' },
] as const

export function useTrialHome() {
  const filter = ref('all')
  /** 0 stands for all. */
  const category = ref(0)
  const categories = shallowRef<TrialCategory[]>([])
  const devices = shallowRef<VendingDeviceRecord[]>([])
  /** From the start, so that nothing moves when they come. */
  const devicesLoading = ref(true)
  /** Nothing until the member's own place is known: then samples come from the nearest machine. */
  const place = shallowRef<{ lat: number; lng: number }>()

  async function loadCategories(): Promise<void> {
    try {
      categories.value = extractList(await trialApi.getTrialCategories()).map(readTrialCategory)
    } catch (error) {
      logger.error('加载试用分类失败:', error)
    }
  }

  function askFor(id: number, silent: boolean) {
    const answer = trialApi.getCategoryProducts(
      { category_id: id, filter: filter.value, page: 1, limit: MOST_PRODUCTS, ...place.value },
      { silentBizError: silent },
    )
    // A kind that the server refuses has nothing to try.
    return id ? orRefused(answer) : answer
  }
  const loadCategoryProducts = async (id: number, silent = false): Promise<Trial[]> =>
    extractList(await askFor(id, silent)).map((product) => readTrial({ ...product, category_id: product.category_id ?? id }))

  /** A server that has no list of everything is asked for each kind. */
  async function everything(): Promise<Trial[]> {
    let failure: unknown
    const knownTrials = await loadCategoryProducts(0, true).catch((error: unknown) => void (failure = error))
    if (knownTrials?.length) return knownTrials
    if (!categories.value.length) await loadCategories()
    const answers = await Promise.allSettled(categories.value.map(({ id }) => loadCategoryProducts(id)))
    const merged = takeTurns(answers.flatMap((answer) => (answer.status === 'fulfilled' ? [answer.value] : [])))
    if (failure && !answers.some(({ status }) => status === 'fulfilled')) throw failure
    return merged
  }

  const products = usePagedList<Trial>(() => (category.value ? loadCategoryProducts(category.value) : everything()), {
    read: (answer) => (answer as Trial[]).slice(0, MOST_PRODUCTS),
    keyOf: ({ key }) => key,
    hasMore: () => false,
  })

  async function loadDevices(): Promise<void> {
    devicesLoading.value = true
    const { lat, lng, isKnown } = await placeForDevices()
    const isNews = isKnown && !place.value
    place.value = isKnown ? { lat, lng } : undefined
    const answer = await trialApi.getNearbyDevices({ lat, lng, radius: 0, limit: 2 * MOST_DEVICES }).catch(() => undefined)
    devices.value = extractList<VendingDeviceRecord>(answer)
      .map(toDevice)
      .filter((device) => !isFar(device) && device.product_count !== 0)
      .slice(0, MOST_DEVICES)
      // How far a machine is from somewhere else tells the member nothing.
      .map((device) => (isKnown ? device : { ...device, distance: undefined, distance_formatted: '' }))
    devicesLoading.value = false
    if (isNews && products.items.value.some(({ type }) => type === 'device')) await products.reload()
  }

  /** The machines wait for the member's place, and nobody waits for them. */
  async function refreshTrialHome(): Promise<void> {
    await Promise.allSettled([loadCategories(), products.reload()])
    void loadDevices()
  }
  const { refresh } = useRefreshOnShow(refreshTrialHome)

  function choose(choice: { filter?: string; category?: number }): void {
    if ((choice.filter ?? filter.value) === filter.value && (choice.category ?? category.value) === category.value) return
    filter.value = choice.filter ?? filter.value
    category.value = choice.category ?? category.value
    void products.reset()
  }

  return { filter, category, categories, products, devices, devicesLoading, isPlaceKnown: computed(() => !!place.value), refresh, choose }
}
