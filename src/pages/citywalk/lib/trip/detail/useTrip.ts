/** One trip: read, changed and walked. */
import { computed, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { orMissing } from '@/api/helpers'
import { tripApi, type TripArriveResult, type TripDay, type TripItem } from '@/api/modules/trip'
import { readOwnPlace } from '@/components/map/own-place'
import { useRewardPopup } from '@/components/reward/useRewardPopup'
import { usePageTimers } from '@/composables/usePageTimers'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { confirmDialog, showToast } from '@/utils/dialog'
import { numberIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { whileLoading } from '@/utils/request'
import { isAlreadyTold, isSilent401, reasonOr, type ApiRequestError } from '@/utils/request/errors'
import { arriveAt, sendKeptArrivals, withKept } from '../arrivals'
import { markReached, markStops, readPlan } from '../package'
import { aheadIn, isReached, stopsIn } from '../plan'
import { insideOf } from '../record'
import './texts'

export const sayOfTripPage = textsOf('tripPage')
const say = sayOfTripPage

/** Whoever taps again at once gets no second layout. */
const PAUSE_S = 2

/**
 * `record` holds the trip as it was last read, and `days`, `stops` and `nextStop` are worked out
 * from it. The actions change `record` at once after the server's answer and have `reload` as
 * their `afterwards`, so a local change only bridges the time until the next reading.
 */
export function useTrip() {
  const planId = ref(0)
  const { later } = usePageTimers()
  const { showPopup } = useRewardPopup()
  const { record, state, open: load, reload } = useRecord((id: number) => orMissing(readPlan(id), REFUSED.notThere))

  async function open(id: number): Promise<void> {
    // Set before loading, since every action sends this id; with 0 nothing is asked and the trip
    // counts as missing.
    planId.value = id
    if (id) await load(id)
    else state.value = 'missing'
  }

  /** Changes when something is kept on the device or sent from there. */
  const keptChanges = ref(0)
  const days = computed<TripDay[]>(() => {
    // Read only so that this runs again when the counter moves: the arrivals that `withKept` adds
    // are not part of `record`.
    void keptChanges.value
    return (record.value?.days ?? []).map((day) => ({ ...day, items: withKept(day.items) }))
  })
  const stops = computed(() => stopsIn(days.value))
  const nextStop = computed<TripItem | undefined>(() => aheadIn(days.value)[0])

  async function show(): Promise<void> {
    const sent = await sendKeptArrivals()
    // Counted up even if nothing was sent; the trip is read again only when something was.
    keptChanges.value++
    if (sent && planId.value) await reload()
  }

  /** What the last stop brought: the end of a walk is a moment of its own, the stops before it are told in passing. */
  const reward = ref<Partial<TripArriveResult>>()
  const { busy: isArriving, run: arrive } = useAction(
    async (stop: TripItem) => {
      if (isReached(stop)) return
      const place = await readOwnPlace({ quiet: true, onSpot: true })
      if (!place) return showToast(say('needsPlace'))
      const result = await arriveAt(planId.value, stop.id, place)
      // This comes before the check of the result, so that `days` also follows an arrival that
      // brought no answer.
      keptChanges.value++
      if (!result) return
      if (record.value) record.value = markReached(record.value, stop.id)
      const { already, plan_finished, done_stops, total_stops } = result
      // The last stop fills `reward` and shows no popup; an earlier one gets the popup with its
      // count, such as 3 of 8.
      if (plan_finished) reward.value = result
      else
        showPopup(
          say(already ? 'arriveAgain' : 'arriveDone'),
          Number(result.reward) || 0,
          say('arriveSub', { done: Number(done_stops) || 0, all: Number(total_stops) || 0 }),
        )
    },
    { afterwards: reload },
  )

  const { run: move } = useAction(
    async ({ items }: TripDay, index: number, step: 1 | -1) => {
      const target = index + step
      if (!canMove(items, index, step)) return
      // The server gets the whole order of the day: ids 11, 12, 13 with index 1 and step 1 are
      // sent as 11, 13, 12.
      const ids = items.map(({ id }) => id)
      ;[ids[index], ids[target]] = [ids[target]!, ids[index]!]
      await whileLoading(say('moving'), () => tripApi.reorder(planId.value, ids))
      // `markStops` runs this on every day. In the other days `indexOf` gives -1 for each stop, so
      // all compare as equal and the stable sort leaves them as they were. The copy keeps the sort
      // from changing the array in `record`.
      if (record.value) record.value = markStops(record.value, (stops) => [...stops].sort((a, b) => ids.indexOf(a.id) - ids.indexOf(b.id)))
      showToast(say('orderSaved'))
    },
    { unsaid: 'tripPage.notMoved', afterwards: reload },
  )

  const { run: drop } = useAction(
    async ({ id, name }: TripItem) => {
      const question = { title: say('dropTitle'), note: say('dropNote', { name }), yes: say('drop'), no: say('keep'), danger: true }
      if (!(await confirmDialog(question))) return
      await whileLoading(say('dropping'), () => tripApi.deleteStop(planId.value, id))
      if (record.value) record.value = markStops(record.value, (stops) => stops.filter((stop) => stop.id !== id))
      showToast(say('dropped'))
    },
    { unsaid: 'tripPage.notDropped', afterwards: reload },
  )

  const pause = ref(0)
  // Calls itself each second until `pause` is 0: from 2 to 1 to 0, then no further timer is set.
  function count(): void {
    pause.value--
    if (pause.value) later(1000, count)
  }
  const { run: layOut } = useAction(
    async () => {
      if (!(await confirmDialog({ title: say('anew'), note: say('anewNote'), yes: say('anewYes'), no: say('anewNo') }))) return
      // The pause starts only after the yes, so whoever declines can ask again at once.
      pause.value = PAUSE_S
      later(1000, count)
      try {
        // Sent first, so that the new layout is asked for after the arrivals that waited on the
        // device.
        await sendKeptArrivals()
        const answer = insideOf(await whileLoading(say('planning'), () => tripApi.layOut(planId.value, { spot_ids: [] })))
        const [real, estimated, seconds] = [
          numberIn(answer.legs, 'real'),
          numberIn(answer.legs, 'estimated'),
          numberIn(answer, 'paused_seconds'),
        ]
        // Just one message is shown, and a pause goes first: with 30 paused seconds and 2
        // estimated legs only the 30 are told.
        if (seconds) showToast(say('anewPaused', { n: seconds }))
        else if (estimated) showToast(say('anewLegs', { real, n: estimated }))
        else showToast(say('anewDone'), { done: true })
      } catch (error) {
        // A silent 401 leads to the login, and an error that was already told gets no second
        // toast.
        if (isSilent401(error as ApiRequestError)) void openLogin()
        else if (!isAlreadyTold(error)) showToast(reasonOr(error, say('anewFailed')))
      }
    },
    { afterwards: reload },
  )

  const planAnew = () => void (pause.value ? showToast(say('tooSoon', { n: pause.value })) : layOut())

  return { planId, record, state, days, stops, nextStop, open, reload, show, reward, isArriving, arrive, move, drop, planAnew }
}

/** What was reached was reached in that order, and each day is ordered by itself. */
export function canMove(items: TripItem[], index: number, step: 1 | -1): boolean {
  // At either end the neighbour is undefined, so the first stop can't go up nor the last one down.
  // One reached stop may still change places with one that isn't; only two reached ones may not.
  const [stop, other] = [items[index], items[index + step]]
  return !!stop && !!other && !(isReached(stop) && isReached(other))
}
