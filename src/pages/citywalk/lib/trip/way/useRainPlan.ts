/** Another way through a trip when it rains, beside the planned one, and taking it. */
import { computed } from 'vue'
import { bodyOf } from '@/api/helpers'
import { tripWayApi } from '@/api/modules/trip-way'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { confirmDialog, showToast } from '@/utils/dialog'
import { flagIn, numberIn, rowsOf, textIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { backTo, goBack, openPage, pageUrl } from '@/utils/navigation'
import { isAlreadyTold, isRefusal, reasonOr } from '@/utils/request/errors'
import { sendKeptArrivals } from '../arrivals'
import './texts'
import { useTripRecord } from './useTripRecord'

const say = textsOf('tripRain')
/** More than a toast holds. */
const MOST_LETTERS = 28

/**
 * Turns `indoor` into a real boolean, whatever form the server wrote it in, because `outdoors`
 * counts by it.
 */
const stopsIn = <Stop extends { indoor: boolean }>(list: Stop[] | undefined) =>
  rowsOf(list).map((stop) => ({ ...(stop as Stop), indoor: flagIn(stop as Stop, 'indoor' as never) }))
const outdoors = (stops: { indoor: boolean }[]) => stops.filter(({ indoor }) => !indoor).length
/**
 * Anything but a list counts as empty, so the page can loop over it without a check.
 */
const textsIn = (list: string[] | undefined) => (Array.isArray(list) ? list : [])

export function useRainPlan() {
  const { planId, refusal, record, state, open, reload } = useTripRecord(
    async (id) => {
      // Arrivals still waiting on the phone go first, so that the server can take them into
      // account when it works out the other way.
      await sendKeptArrivals()
      return bodyOf(await tripWayApi.getRain(id))
    },
    { refused: () => say('refused') },
  )
  // Gives the page complete values even before an answer is there: empty lists, and numbers ready
  // to show. A growth of 12 reads "+12", while 0 and -3 keep their own form.
  const report = computed(() => {
    const { swaps, unswapped, rules } = record.value ?? {}
    const [original, variant] = [stopsIn(record.value?.original), stopsIn(record.value?.variant)]
    const growth = numberIn(record.value, 'growth_pct')
    return {
      original,
      variant,
      swaps: rowsOf(swaps),
      unswapped: textsIn(unswapped),
      rules: textsIn(rules),
      isAccepted: flagIn(record.value, 'accepted'),
      reason: textIn(record.value, 'reject_reason'),
      originalKm: numberIn(record.value, 'original_km'),
      variantKm: numberIn(record.value, 'variant_km'),
      more: Math.round(numberIn(record.value, 'delta_m')),
      growth: `${growth > 0 ? '+' : ''}${growth}`,
      outdoors: { original: outdoors(original), variant: outdoors(variant) },
    }
  })

  const { leave } = usePageTimers()
  const detail = () => pageUrl('/pages/citywalk/trip-detail', { id: planId.value })
  // Without swaps there is nothing to take. A variant that the report did not accept needs the
  // member's yes first, and the reason given for that stands in the question.
  const { busy: isTaking, run: take } = useAction(async () => {
    const { swaps, isAccepted, reason } = report.value
    if (!swaps.length) return
    const question = { title: say('farther'), note: reason || say('fartherNote'), yes: say('takeAnyway'), no: say('keep') }
    if (!isAccepted && !(await confirmDialog(question))) return
    try {
      // The second argument is true only where the member chose to take a variant that was not
      // accepted.
      const { applied, message } = bodyOf(await tripWayApi.applyRain(planId.value, !isAccepted))
      if (!applied) return showToast((message || say('takeFailed')).slice(0, MOST_LETTERS))
    } catch (error) {
      // An error that was already shown gets no second toast. What follows is the same either way:
      // a refusal leaves the page as it is, anything else reads the plan again.
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('takeFailed')).slice(0, MOST_LETTERS))
      // Without a refusal it may have been taken, and only the answer got lost.
      return isRefusal(error) ? undefined : reload()
    }
    showToast(say('taken'), { done: true })
    // The half second lets the toast be seen before the page goes back to the trip.
    await leave(() => backTo(detail()), 500)
  })
  // Opened directly, as from a shared card, this page has none beneath it to go back to, so the
  // trip's own page takes its place.
  const keepPlan = () => (getCurrentPages().length > 1 ? goBack() : void openPage(detail(), { replace: true }))

  return { planId, refusal, record, state, open, report, isTaking, take, keepPlan }
}
