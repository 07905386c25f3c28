/** What happened at the brand's counters: codes, charges and top-ups, and whether the money of the counter adds up. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { staffCodesApi, type StaffActionLog, type StaffLogPage } from '@/api/modules/staff-codes'
import { usePagedList } from '@/composables/usePagedList'
import { useRecord } from '@/composables/useRecord'
import { copyText } from '@/utils/clipboard'
import { showToast } from '@/utils/dialog'
import { numberOf, withoutNulls } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { dayText, serverNow } from '@/utils/server-time'

/**
 * In milliseconds, to count back whole days from the server's time.
 */
const DAY = 24 * 3600_000
const say = textsOf('staffIndexPage')

/** The first one stands for all. */
export const ACTIONS: [code: string, word: TextKeys['staffIndexPage']][] = [
  ['', 'actionAll'],
  ['stored_value_consume', 'actionConsume'],
  ['stored_value_topup', 'actionTopUp'],
  ['stored_value_return', 'actionReturn'],
  ['coupon_verify', 'actionCoupon'],
  ['merchant_coupon_verify', 'actionMerchantCoupon'],
  ['benefit_verify', 'actionBenefit'],
  ['redeem_verify', 'actionRedeem'],
  ['combo_verify', 'actionCombo'],
  ['scene_verify', 'actionScene'],
  ['activity_verify', 'actionActivity'],
]
/**
 * An empty code gives an empty text and not the word for all, since it is sorted out before the
 * list is searched. A code that the list lacks is shown as it came: `coupon_verify` becomes its
 * word, `other_verify` stays `other_verify`.
 */
export function actionText(code = ''): string {
  const word = code && ACTIONS.find(([action]) => action === code)?.[1]
  return word ? say(word) : code
}

/**
 * The brand is asked for anew with each request, and so are the days and the action. A change of
 * these does nothing by itself: `setDay` and `setAction` have to read the list again.
 */
export function useStaffLogs(brandId: () => number) {
  const from = ref(dayText())
  const to = ref(dayText())
  const action = ref('')
  const summary = ref('')

  const list = usePagedList<StaffActionLog>(
    (page) =>
      staffCodesApi.getLogs({
        brand_id: brandId(),
        date_from: from.value,
        date_to: to.value,
        action_type: action.value,
        page,
        per_page: 20,
      }),
    {
      read(answer) {
        const { list = [], summary: sums } = bodyOf(answer as StaffLogPage)
        const points = numberOf(sums?.points)
        const days = { from: from.value, to: to.value }
        // Above rows, a number that is missing is not 0.
        const isCounted = sums?.total !== undefined || !list.length
        // With a total of 12 and 30 points both sentences stand there. Rows without a total leave
        // just the days, as in `2026-05-01~2026-05-03`, and points of 0 or less add nothing.
        summary.value =
          (isCounted ? say('logSummary', { ...days, total: numberOf(sums?.total) }) : `${days.from}~${days.to}`) +
          (points > 0 ? say('logPoints', { points }) : '')
        return list
      },
      hasMore: (answer) => !!bodyOf(answer as StaffLogPage).has_more,
      failure: '加载核销记录失败:',
    },
  )

  /** The sum of other days must not stand above these. */
  function readAnew(): void {
    // Cleared before the new request goes out, so that the old sum is gone while the answer is
    // awaited.
    summary.value = ''
    void list.reset()
  }
  // Days compare as text because year, month and day stand in that order. With 1 to 3 May chosen,
  // a `from` of 5 May moves `to` to 5 May as well, and the request never runs backwards.
  function setDay(end: 'from' | 'to', day: string): void {
    ;(end === 'from' ? from : to).value = day
    // The other end follows, so that there is always a day between them.
    if (from.value > to.value) (end === 'from' ? to : from).value = day
    readAnew()
  }
  function setAction(code: string): void {
    action.value = code
    readAnew()
  }

  // Copies the rows loaded so far; further pages are not fetched for it.
  async function copy(): Promise<void> {
    if (!list.items.value.length) return showToast(say('logsEmpty'))
    const head = (['Time', 'Type', 'Store', 'Staff', 'Amount', 'Points'] as const).map((name) => say(`column${name}`))
    // The cells keep the order of `head`: whoever adds a column has to add it in both places.
    const rows = list.items.value.map(({ created_at, action_type, store_id, staff_name, amount, points }) => [
      ...[created_at ?? '', actionText(action_type), store_id ?? '', staff_name ?? ''],
      ...[numberOf(amount).toFixed(2), numberOf(points)],
    ])
    // Tabs between cells and a line for each row, which a spreadsheet takes apart into columns.
    await copyText([head, ...rows].map((cells) => cells.join('\t')).join('\n'), say('copyOk'))
  }

  return { ...list, from, to, action, summary, setDay, setAction, copy }
}

/** Today and so many days before it. */
export const WINDOWS = [6, 14, 29]

export function useReconcile(brandId: () => number) {
  const days = ref(WINDOWS[0]!)
  const isFailed = ref(false)
  const latest = shallowRef(0)
  // The card names its days, and stays until that of the others is there: nothing below it moves under a finger.
  const { record, state, open } = useRecord(
    async () => {
      // Counts the requests, so that a failure of an older one cannot hide the card of a newer
      // choice.
      const current = ++latest.value
      isFailed.value = false
      try {
        // Both ends count: 6 days back and today make a window of 7 days.
        const body = { brand_id: brandId(), date_from: dayText(serverNow() - days.value * DAY), date_to: dayText() }
        // Later entries win: what the server says of the days replaces what was asked for. Nulls
        // are dropped first, or they would wipe out the empty `trend` and the days.
        return { trend: [], ...body, ...withoutNulls(bodyOf(await staffCodesApi.getReconcile(body))) }
      } catch (error) {
        if (current === latest.value) isFailed.value = true
        throw error
      }
    },
    { failure: '加载储值对账失败:' },
  )
  function choose(back: number) {
    days.value = back
    return open()
  }

  const card = computed(() => {
    // After a failure the old record is held back, as it belongs to another choice of days.
    const found = isFailed.value ? undefined : record.value
    if (!found) return undefined
    const { date_from = '', date_to = '', totals, reconcile, metric_scope } = found
    const trend = found.trend ?? []
    // The 0 keeps an empty trend from giving minus infinity. Bars are percentages of the highest
    // day: with 200 as the most, 50 becomes 25; where nothing was paid, each bar is 0.
    const most = Math.max(0, ...trend.map(({ pay_amount }) => numberOf(pay_amount)))
    // The server's own `matched` goes first; where it is left out, a `diff` of 0 counts as
    // matched.
    const { diff = 0, matched = !diff, order_count = 0, log_count = 0 } = reconcile ?? {}
    return {
      matched: !!matched,
      headline: say('reconcileHead', {
        from: date_from,
        to: date_to,
        amount: numberOf(totals?.pay_amount).toFixed(2),
        count: totals?.cnt ?? 0,
      }),
      note:
        say('reconcileNote', { scope: metric_scope?.primary || say('reconcileScope'), orders: order_count, logs: log_count }) +
        (matched ? say('reconcileMatched') : say('reconcileDiff', { diff })),
      bars: trend.map(({ date = '', pay_amount }) => ({
        date,
        height: most > 0 ? Math.round((numberOf(pay_amount) / most) * 100) : 0,
      })),
    }
  })
  return { days, card, isFailed: computed(() => isFailed.value || state.value === 'error'), load: open, choose }
}
