/** What can be tried, in a summary and in two lists: by post, and at machines around the member. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf, extractList, hasMorePages } from '@/api/helpers'
import type { VendingDeviceRecord } from '@/api/modules/device'
import { homeApi } from '@/api/modules/home'
import { trialApi, type TrialStats } from '@/api/modules/trial'
import { usePagedList } from '@/composables/usePagedList'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { countIn, recordOf, type Foreign } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { requestLocationPermission } from '@/utils/location'
import { offerPlaceSettings } from '@/utils/location/place'
import { logger } from '@/utils/log'
import { placeForDevices, toDevice } from '@/subjects/trials/trial-devices'
import { readTrial, readTrialCategory, type Trial } from '@/subjects/trials/trials'
import { within } from '@/utils/within'

const say = textsOf('venueTrialPage')
const PAGE_SIZE = 20
const METRES = 5000
/** In ms. A browser may leave its question about the place open for ever. */
let patience = 5000
// #ifndef H5
// On phones somebody reads it, and an iPhone looks for the place before it answers.
patience = 20_000
// #endif

/** Some answers count all rows under names of their own. */
const hasMore = (answer: unknown, page: number) =>
  hasMorePages(answer, page) ||
  countIn(recordOf(answer as { total_count?: unknown; count?: unknown }), 'total_count', 'count') > page * PAGE_SIZE

const trialsIn = (answer: unknown): Trial[] => extractList(answer).map(readTrial)

export function useVenueTrials() {
  const tab = ref<'online' | 'device'>('online')
  /** 0 stands for all. */
  const category = ref(0)
  const hot = shallowRef<Trial[]>([])
  const categories = shallowRef<{ id: number; name: string }[]>([])
  const stats = shallowRef<Foreign<TrialStats>>()
  const place = shallowRef<Awaited<ReturnType<typeof placeForDevices>>>()

  const online = usePagedList<Trial>(
    (page) =>
      trialApi.getTrialProducts({ page, page_size: PAGE_SIZE, type: 'online', ...(category.value && { category_id: category.value }) }),
    { read: trialsIn, keyOf: ({ key }) => key, hasMore, failure: '加载在线试用商品失败:' },
  )
  const devices = usePagedList<VendingDeviceRecord>(
    async (page) => {
      place.value ??= await placeForDevices()
      const { lat, lng } = place.value
      return trialApi.getNearbyDevices({ page, page_size: PAGE_SIZE, lat, lng, radius: METRES })
    },
    {
      read: (answer) =>
        extractList<VendingDeviceRecord>(answer)
          .map(toDevice)
          .map((device, index) => ({ ...device, name: device.name || say('deviceName', { n: index + 1 }) })),
      hasMore,
      failure: '加载附近设备失败:',
    },
  )

  /** Each part comes when it comes; what does not keeps what was there. */
  async function loadSummary(): Promise<void> {
    const load = (question: Promise<unknown>, show: (answer: unknown) => void) =>
      question.then(show).catch((error: unknown) => logger.error('加载试用数据失败:', error))
    await Promise.all([
      load(homeApi.getHotTrials({ limit: 10 }), (answer) => {
        hot.value = trialsIn(answer)
      }),
      load(trialApi.getTrialCategories(), (answer) => {
        categories.value = extractList(answer)
          .map(readTrialCategory)
          .map((kind, index) => ({ ...kind, name: kind.name || say('categoryName', { n: index + 1 }) }))
          // Machines have a list of their own.
          .filter(({ id, isOfDevices }) => id && !isOfDevices)
      }),
      load(trialApi.getTrialStats(), (answer) => {
        stats.value = bodyOf(answer as TrialStats)
      }),
    ])
  }

  /** Whoever comes back from applying finds it counted. */
  const summary = useRefreshOnShow(loadSummary, { mount: false, live: true })
  const refresh = () =>
    Promise.all([summary.refresh(), online.refresh(), ...(devices.items.value.length || tab.value === 'device' ? [locate()] : [])])

  async function locate(): Promise<void> {
    place.value = undefined
    await devices.refresh()
  }

  /** Without the member's place there are machines too, only not near. */
  async function askForPlace(): Promise<void> {
    const isAllowed = await within(patience, requestLocationPermission())
    if (isAllowed === false) void offerSettings()
    await locate()
  }

  async function offerSettings(): Promise<void> {
    const words = { title: say('locationDeniedTitle'), note: say('locationDeniedContent'), yes: say('goSettings'), no: say('later') }
    if (await offerPlaceSettings(words)) await locate()
  }

  function chooseTab(id: string | number): void {
    if (id === tab.value) return
    tab.value = id === 'device' ? 'device' : 'online'
    void (tab.value === 'device' ? askForPlace() : online.refresh())
  }

  function chooseCategory(id: number): void {
    if (id === category.value) return
    category.value = id
    void online.reset()
  }

  const loadMore = () => (tab.value === 'device' ? devices : online).loadMore()
  const isPlaceKnown = computed(() => !place.value || place.value.isKnown)

  return { tab, category, categories, hot, stats, online, devices, isPlaceKnown, refresh, loadMore, chooseTab, chooseCategory }
}
