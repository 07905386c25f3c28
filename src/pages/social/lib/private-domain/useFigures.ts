/** A merchant's figures for a stretch of time. Each part comes by itself, and none stands under another time than its own. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { privateDomainApi, type HeatCell, type PrivateDomainStatistics } from '@/api/modules/private-domain'
import { useFreshness } from '@/composables/useFreshness'
import { endLoading } from '@/composables/useLoadTimeout'
import { numberOf, type Foreign } from '@/utils/fields'
import { logger } from '@/utils/log'
import { merchantOnly } from '@/subjects/merchants/merchant-only'
import { hushFailure } from '@/utils/request/failure-words'
import { usePrivateDomainStore } from '../privateDomain'

export const RANGES = ['1d', '7d', '30d', '90d'] as const
export type Range = (typeof RANGES)[number]

type Cell = Foreign<HeatCell> & { weekday?: unknown; hour_of_day?: unknown; count?: unknown }

/**
 * Each field has a second name that is read when the first gives no number. A given intensity is
 * taken as it is; otherwise it is the count over 100, at most 1, so 40 gives 0.4.
 */
export const heatCells = (answer: unknown): HeatCell[] =>
  extractList<Cell>(answer).map(({ day, weekday, hour, hour_of_day, intensity, count }) => ({
    day: numberOf(day, weekday),
    hour: numberOf(hour, hour_of_day),
    intensity: numberOf(intensity ?? Math.min(1, numberOf(count) / 100)),
  }))

export function useFigures() {
  const store = usePrivateDomainStore()
  const range = ref<Range>('7d')
  const busy = ref(true)
  endLoading(busy, false)
  // The number of the latest load. Each load carries its own, and an answer counts only while the
  // two agree.
  let loads = 0

  /** What was read, and for which time. While another one is on its way the page shows it pale. */
  function part<T>(failure: string, load: (period: Range) => Promise<T>) {
    // The period is kept with the value, as the range may have changed by the time the value is
    // shown.
    const got = shallowRef<{ period: Range; value: T }>()
    async function open(period: Range, current: number) {
      try {
        const value = await merchantOnly(load(period))
        // After a quick change from 30d to 90d the answer for 30d may come last; its number is old
        // by then, and it is dropped.
        if (current === loads) got.value = { period, value }
      } catch (error) {
        logger.warn(failure, error)
        // The page says it in the place of what is missing.
        hushFailure()
        // The failure ends here and is not thrown on, so one lost part does not cut short the wait
        // for the others in load. freshness is declared further down, so open must not be called
        // before that line has run.
        freshness.failed()
      }
    }
    const isCurrent = () => got.value?.period === range.value
    const forget = () => void (got.value = undefined)
    // While a load runs, the old value stays. Once it has ended, only a value of the chosen range
    // is shown: if 30d fails after 7d, nothing is left to see, while a failed reload of 7d keeps
    // what was there.
    return { open, forget, value: computed(() => (isCurrent() || busy.value ? got.value?.value : undefined)) }
  }

  const summary = part('加载数据失败:', async (time_range) =>
    bodyOf((await store.fetchStatistics({ time_range })) as PrivateDomainStatistics),
  )
  /** Servers write these in ways of their own: what is no list does not say that nobody came. */
  const isGrowthTold = ref(false)
  const isHeatTold = ref(false)
  // A list may be the answer itself or stand under "list" in its body.
  const isList = (answer: unknown) => Array.isArray(answer) || Array.isArray(bodyOf<{ list?: unknown }>(answer as { list?: unknown }).list)
  const growth = part('加载增长趋势失败:', async (period) => {
    const answer = await privateDomainApi.getGrowthTrend({ period })
    isGrowthTold.value = isList(answer)
    return extractList(answer)
  })
  const sources = part('加载来源分析失败:', async (period) => extractList(await privateDomainApi.getSourceAnalysis({ period })))
  const tags = part('加载标签效果失败:', async (period) => extractList(await privateDomainApi.getTagEffectStats({ period })))
  const heat = part('加载活跃时段失败:', async (period) => {
    const answer = await privateDomainApi.getActivityHeatmap({ period })
    isHeatTold.value = isList(answer)
    return heatCells(answer)
  })

  const all = [summary, growth, sources, tags, heat]
  // Takes the way to load anew and the way to drop all that is held.
  const freshness = useFreshness(load, () => all.forEach(({ forget }) => forget()))

  async function load(): Promise<void> {
    // Counting up first makes all earlier loads outdated: they can neither store a value nor end
    // the busy state.
    const current = ++loads
    busy.value = true
    freshness.loading()
    await Promise.all(all.map(({ open }) => open(range.value, current)))
    if (current === loads) busy.value = false
  }
  function choose(next: Range) {
    // Must be set before load, which reads the range when it starts.
    range.value = next
    return load()
  }

  const parts = { summary: summary.value, growth: growth.value, sources: sources.value, tags: tags.value, heat: heat.value }
  // An empty list is a value and not missing; only a part without any value counts here.
  const missing = computed(() => Object.values(parts).filter(({ value }) => !value).length)
  return {
    range,
    busy,
    load,
    choose,
    ...parts,
    isGrowthTold,
    isHeatTold,
    hasAny: computed(() => missing.value < Object.keys(parts).length),
    isPartLost: computed(() => !busy.value && missing.value > 0),
  }
}
