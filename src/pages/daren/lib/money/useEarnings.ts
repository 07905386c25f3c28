/** What a creator has earned: sums, the days, and the records of the chosen kind. */
import { computed, ref, shallowRef, watch } from 'vue'
import { readPagination } from '@/api/helpers'
import { darenApi, type CreatorEarnings, type TrendPoint } from '@/api/modules/daren'
import { useListPage } from '@/composables/useListPage'
import { isPlainObject, rowsOf, type Foreign } from '@/utils/fields'
import { orTurnedAway } from '../turned-away'
import { buildDailyTrend, earningOf, earningsPage, isWithdrawalOpen, mayShowEarning, summaryOf, type Earning } from './earnings'

const PAGE_SIZE = 20

export function useEarnings() {
  const type = ref('all')
  const period = ref<'week' | 'month'>('week')
  const summary = shallowRef<ReturnType<typeof summaryOf>>()
  const isOpen = ref(false)
  const isNoCreator = ref(false)
  const served = shallowRef<{ week?: TrendPoint[]; month?: TrendPoint[] }>({})
  /** All pages that are read together, and those that follow them. */
  let rounds = 0

  async function load(page: number): Promise<unknown> {
    if (page === 1) rounds++
    const round = rounds
    const query = { page, per_page: PAGE_SIZE, type: type.value === 'all' ? '' : type.value }
    const answer = await orTurnedAway(darenApi.getDarenEarnings(query), page > 1 || items.value.length > 0)
    const body = earningsPage(answer)
    if (round === rounds) take(body, !answer, page)
    return body
  }

  /** Servers may send the sums with each page, or with the first one alone. */
  function take(body: Foreign<CreatorEarnings>, isRefused: boolean, page: number): void {
    isNoCreator.value = isRefused
    isOpen.value = isWithdrawalOpen(body) ?? isOpen.value
    if (isPlainObject(body.summary)) summary.value = summaryOf(body.summary)
    else summary.value ??= summaryOf({})
    const points = (value: unknown) => (Array.isArray(value) ? (value as TrendPoint[]) : undefined)
    const { week, month } = page > 1 ? served.value : {}
    served.value = { week: points(body.week_trend) ?? week, month: points(body.month_trend) ?? month }
  }

  const { items, state, loadMore, refresh, reset } = useListPage<Earning>(load, {
    // Commission is released while nobody looks.
    live: true,
    read: (answer) => rowsOf((answer as Foreign<CreatorEarnings>).list).map(earningOf),
    hasMore: (answer, page) => page < readPagination(answer).last_page,
    // Incomes and withdrawals may each be numbered from 1.
    keyOf: ({ type, id }) => `${type}-${id}`,
    failure: '加载佣金数据失败:',
  })

  function choose(next: string): void {
    if (next === type.value) return
    type.value = next
    void reset()
  }

  /** Statistics hold records of all kinds, whatever was asked for. */
  const isChosen = (record: Earning) => type.value === 'all' || record.type === type.value
  const records = computed(() => items.value.filter((record) => isChosen(record) && mayShowEarning(record, isOpen.value)))
  // A page may hold nothing but what is not shown.
  watch([records, state], () => !records.value.length && state.value === 'more' && void loadMore())
  const trend = computed(() => served.value[period.value] ?? buildDailyTrend(items.value, period.value === 'week' ? 7 : 30))

  return { type, period, summary, isOpen, isNoCreator, items, records, trend, state, choose, loadMore, refresh }
}
