/** The stop that a walk leads to next: the way there, checking in by hand or when the phone comes near, and lighting the place up. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { footprintApi } from '@/api/modules/footprint'
import type { TripArriveResult, TripItem } from '@/api/modules/trip'
import { readOwnPlace, type OwnPlace } from '@/components/map/own-place'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { confirmDialog, noticeDialog, showToast } from '@/utils/dialog'
import { countIn, numberIn, textIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { distanceBetween } from '@/utils/location'
import { showPlace } from '@/utils/location/place'
import { arriveAt, keptStops, sendKeptArrivals, withKept } from '../arrivals'
import { markReached, readTrip } from '../package'
import { aheadIn, pointOf, stopsIn, wordsFor } from '../plan'
import './texts'
import { useTripRecord } from './useTripRecord'

const say = textsOf('tripNext')
const NEAR_M = 150
const LOOK_MS = 20_000

/** Who lit a place up, as which of all, and for how many eggs. */
export interface LitPlace {
  name: string
  seq: number
  isFirst: boolean
  reward: number
  isCapped: boolean
}

export function useNextStop() {
  const { planId, refusal, record, state, open } = useTripRecord(readTrip, { refused: () => say('loadFailed') })
  const stops = shallowRef<TripItem[]>([])
  /** Arrivals that wait on the phone. */
  const waiting = ref(0)
  const ahead = computed(() => aheadIn(record.value?.days, stops.value))
  const current = computed<TripItem | undefined>(() => ahead.value[0])
  const point = computed(() => current.value && pointOf(current.value))

  /** Where the member was when the phone last looked, on the way to this stop. */
  const ownPlace = shallowRef<OwnPlace>()
  const away = computed(() =>
    ownPlace.value && point.value
      ? distanceBetween({ latitude: ownPlace.value.lat, longitude: ownPlace.value.lng }, point.value)
      : undefined,
  )
  const isNear = computed(() => away.value !== undefined && away.value <= NEAR_M)
  const lit = shallowRef<LitPlace>()

  const { every } = usePageTimers()
  let stopLooking = () => {}
  /** Nobody is asked twice, however often the page comes back. */
  let wasAsked = false

  function rest() {
    stopLooking()
    ownPlace.value = undefined
  }
  async function look() {
    const stop = current.value
    const place = await readOwnPlace({ quiet: true, offersSettings: false })
    if (!place || !isShown || stop !== current.value || wasAsked) return
    ownPlace.value = place
    if (!isNear.value || isArriving.value) return
    wasAsked = true
    stopLooking()
    const note = say('nearNote', { name: stop!.name })
    if (await confirmDialog({ title: say('near'), note, yes: say('checkIn'), no: say('walkOn') })) await arrive()
  }

  /** What was kept counts as reached, and the phone looks out for the stop that is next then. */
  function follow() {
    rest()
    stops.value = withKept(stopsIn(record.value?.days))
    waiting.value = keptStops().length
    if (point.value && !wasAsked && isShown) stopLooking = every(LOOK_MS, look)
  }
  async function load() {
    await open(planId.value)
    follow()
  }

  let isShown = false
  async function show() {
    isShown = true
    await load()
    // Also those that the server did not take are no longer kept.
    if (!waiting.value) return
    if (await sendKeptArrivals()) await load()
    else follow()
  }
  function hide() {
    isShown = false
    rest()
  }

  async function lightUp({ id, spot_id, name }: TripItem, place: OwnPlace): Promise<void> {
    const token = `trip-${planId.value}-${id}`
    const answer = bodyOf(
      await footprintApi
        .lightSpotQuietly({ spot_type: 'spot', spot_id, ...place, trip_plan_id: planId.value, client_token: token })
        .catch(() => undefined),
    )
    const seq = countIn(answer, 'seq_no')
    // A restaurant itself can't be lit: then it is what stands beside it, which is no news where it shone before.
    if (seq <= 0 || (answer.already && !spot_id)) return
    const where = textIn(answer, 'name') || name
    lit.value = {
      name: where,
      seq,
      isFirst: seq === 1 || !!answer.is_first,
      reward: numberIn(answer, 'reward'),
      isCapped: !!answer.capped,
    }
  }
  const arrivalText = ({ reward }: Partial<TripArriveResult>) =>
    Number(reward) > 0 ? say('checkedInEggs', { n: Number(reward) }) : say('checkedIn')

  const { busy: isArriving, run: arrive } = useAction(
    async () => {
      const stop = current.value
      if (!stop) return
      const place = await readOwnPlace({ quiet: true, onSpot: true })
      if (!place) {
        await noticeDialog({ title: say('noPlace'), note: say('noPlaceNote'), ok: say('understood') })
        return
      }
      lit.value = undefined
      const result = await arriveAt(planId.value, stop.id, place, say('notCheckedIn'))
      if (result) {
        await lightUp(stop, place)
        if (record.value) record.value = markReached(record.value, stop.id)
        showToast(arrivalText(result), { done: true })
      }
      follow()
    },
    { afterwards: load },
  )

  async function navigate() {
    if (!current.value || !point.value) return showToast(say('noPoint'))
    const { name } = current.value
    const find = wordsFor(current.value, record.value?.plan)
    await showPlace({ ...point.value, name, address: name, find }).catch(() => showToast(say('noMap')))
  }

  return {
    planId,
    refusal,
    record,
    state,
    load,
    show,
    hide,
    stops,
    ahead,
    current,
    point,
    waiting,
    ownPlace,
    away,
    isNear,
    lit,
    isArriving,
    arrive,
    navigate,
  }
}
