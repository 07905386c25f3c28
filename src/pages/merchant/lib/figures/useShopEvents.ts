/** What guests do around the shop's goods, read again every half minute while the page is live. */
import { computed, ref, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { merchantApi, type ShopEvent, type ShopEvents } from '@/api/modules/merchant'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { merchantOnly } from '@/subjects/merchants/merchant-only'
import { withoutNulls } from '@/utils/fields'
import { serverNow } from '@/utils/server-time'

/** As the server knows them. */
export const EVENT_RANGES = ['今天', '本周', '本月', '全部'] as const
export type EventRange = (typeof EVENT_RANGES)[number]

const [RELOAD_MS, SAMPLE_MS] = [30_000, 5000]
const MOST_EVENTS = 10
const NOTHING: ShopEvents = { overview: {}, events: [], pages: [], recent: [] }

/** One of the page's own is no true one, and says so. */
export type ShownEvent = ShopEvent & { isSample?: boolean }

const oneOf = <Item,>(items: readonly Item[]) => items[Math.floor(Math.random() * items.length)]!
/** Between the true ones, so that the list shows how it moves. */
const sampleEvent = (): ShownEvent => ({
  isSample: true,
  timestamp: serverNow(),
  event_name: oneOf(['sign_daily_click', 'sign_daily_success', 'page_view']),
  user_id: `user_${Math.floor(Math.random() * 1000)}`,
  properties: { page_name: oneOf(['sign_home', 'sign_rewards', 'sign_ranking']) },
})

export function useShopEvents() {
  const range = ref<EventRange>('今天')
  const isLive = ref(true)
  const isOnline = ref(true)
  const shown = ref<Omit<ShopEvents, 'recent'> & { recent: ShownEvent[] }>(NOTHING)
  const { every } = usePageTimers()

  const { record, state, open } = useRecord(
    async (askedRange: EventRange): Promise<ShopEvents> => {
      try {
        const answer = await merchantOnly(merchantApi.getAnalyticsDashboard<ShopEvents>({ range: askedRange }))
        isOnline.value = true
        if (!answer && record.value) return record.value
        // One answer may hold these and, as `data`, the figures of the dashboard.
        return { ...NOTHING, ...withoutNulls({ ...bodyOf(answer), ...answer }) }
      } catch (error) {
        isOnline.value = false
        throw error
      }
    },
    { failure: '加载埋点数据失败:' },
  )
  watch(record, (answer) => {
    shown.value = answer ?? NOTHING
  })

  const load = () => open(range.value)
  function choose(next: EventRange) {
    range.value = next
    return load()
  }

  function addSample() {
    const { recent } = shown.value
    if (recent.length) shown.value = { ...shown.value, recent: [sampleEvent(), ...recent].slice(0, MOST_EVENTS) }
  }

  let timers: (() => void)[] = []
  function live(isOn: boolean) {
    isLive.value = isOn
    timers.forEach((stop) => stop())
    timers = isOn ? [every(RELOAD_MS, load), every(SAMPLE_MS, addSample)] : []
  }

  return {
    range,
    isLive,
    isOnline,
    shown,
    choose,
    live,
    load,
    start() {
      void load()
      live(true)
    },
    isReady: computed(() => !!record.value),
    isLoading: computed(() => state.value === 'loading'),
    /** Only here: the next load brings everything back. */
    clear() {
      shown.value = { ...NOTHING, overview: { todayEvents: 0, totalEvents: 0, sessionDuration: 0 } }
    },
  }
}
