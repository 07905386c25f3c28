/** One session: its clock, which is the server's, and the member's way to end and pay it. */
import { computed, ref } from 'vue'
import { bodyOf, dataOfResult } from '@/api/helpers'
import { venueApi, type VenueOrderRecord, type VenueSessionSummary } from '@/api/modules/venue'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { confirmDialog, showToast } from '@/utils/dialog'
import { recordOf } from '@/utils/fields'
import { payAtHost, untilPaid } from '@/utils/host-payment'
import { textsOf } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { serverNow } from '@/utils/server-time'
import { sessionOf } from './records'
import { clockSince, isRunning, OPEN } from './states'

/** The merchant may close it at the counter meanwhile. */
const LOOK_MS = 20_000

const SUMMARY = [
  'venue_name',
  'venue_type_id',
  'duration_minutes',
  'amount',
  'actual_amount',
  'points_deducted',
  'points_earned',
  'first_scan_points',
  'consume_points',
  'points_missed',
] as const

const say = textsOf('venueOrderDetailPage')

async function readSession(id: number, isQuiet = false): Promise<VenueOrderRecord | undefined> {
  const found = bodyOf(await venueApi.getVenueOrder(id, isQuiet))
  return Object.keys(found).length ? { ...sessionOf(found), id } : undefined
}

export function useVenueSession() {
  /** Nobody has asked: a failure says nothing. */
  let isQuiet = false
  let sessionId = 0
  const {
    record: order,
    state,
    open,
    reload,
  } = useRecord(
    (id: number) => {
      sessionId = id
      return readSession(id, isQuiet)
    },
    { keeps: true },
  )
  const { every, isGone } = usePageTimers()
  const opened = serverNow()
  const now = ref(opened)
  every(1000, () => {
    now.value = serverNow()
  })
  every(LOOK_MS, async () => {
    if (order.value?.order_status !== OPEN || busy.value) return
    isQuiet = true
    await reload().finally(() => (isQuiet = false))
  })
  const clock = computed(() => (order.value ? clockSince(order.value.start_time, now.value, opened) : ''))

  async function showSummary(summary: Partial<VenueSessionSummary>): Promise<void> {
    if (isGone()) return
    const data = JSON.stringify(Object.fromEntries(SUMMARY.map((name) => [name, summary[name]])))
    await openPage(pageUrl('/pages/venue/complete', { data }), { replace: true })
  }

  /** Only the server knows that the money has come. */
  async function pay(id: number): Promise<void> {
    const { pay_params, ...summary } = recordOf(dataOfResult(await venueApi.endVenueScan({ order_id: id, pay_type: 'wechat' })))
    if (!pay_params) return showSummary(summary)
    // The clock has stopped, however the payment goes.
    void reload()
    const { success, canceled, errMsg } = await payAtHost(pay_params)
    const paid = async () => {
      const session = await readSession(id)
      return session?.pay_status === 1 ? session : undefined
    }
    const session = canceled ? undefined : await untilPaid(paid, isGone, { tries: success ? 6 : 1 })
    if (session) await showSummary(session)
    else showToast(success ? say('confirming') : errMsg || say('notPaid'))
  }

  const { busy, run: endAndPay } = useAction(
    async (id: number) => {
      try {
        await pay(id)
      } catch (error) {
        if (!isAlreadyTold(error)) showToast(reasonOr(error, say('opFailed')))
      }
    },
    { afterwards: () => isGone() || reload() },
  )

  /** Also where the session itself did not load: its clock runs on. */
  async function end(): Promise<void> {
    const title = say(order.value?.is_free ? 'endFreeContent' : 'endModalContent')
    const question = { title, note: say('endModalNote'), yes: say('confirmEnd'), no: say('continueUse') }
    const isOver = !!order.value && !isRunning(order.value)
    if (isOver || (await confirmDialog(question))) await endAndPay(sessionId)
  }

  return { order, state, open, reload, clock, busy, end }
}
