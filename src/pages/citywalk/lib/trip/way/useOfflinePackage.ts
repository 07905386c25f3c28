/** The package of a trip: what is in it, whether this phone holds it, and keeping it here. */
import { computed, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { tripWayApi, type OfflinePackage, type OfflineStop } from '@/api/modules/trip-way'
import { readOwnPlace } from '@/components/map/own-place'
import { useAction } from '@/composables/useAction'
import { copyText } from '@/utils/clipboard'
import { showToast } from '@/utils/dialog'
import { numberIn, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { fetchPackage, isKept, keepPackage, readOrKept } from '../package'
import './texts'
import { useTripRecord } from './useTripRecord'

const say = textsOf('tripOffline')

/** In KB; something always takes some room. */
export const sizeOf = (answer: object): number => Math.max(1, Math.round(JSON.stringify(answer).length / 1024))
/**
 * A stop without a time gives its name alone, as the trim takes off the space left over.
 */
export const copyOf = ({ name, arrive_time }: Pick<OfflineStop, 'name' | 'arrive_time'>): string => `${name} ${arrive_time ?? ''}`.trim()

/**
 * Fills in every field from a row whose types can't be relied on, so the page can use them
 * directly. `transit_mode` is only cast, so an unknown word passes through unchanged.
 */
const stopOf = (stop: Foreign<OfflineStop>): OfflineStop => ({
  item_id: numberIn(stop, 'item_id'),
  name: textIn(stop, 'name'),
  address: textIn(stop, 'address'),
  phone: textIn(stop, 'phone'),
  arrive_time: textIn(stop, 'arrive_time'),
  distance_m: numberIn(stop, 'distance_m'),
  transit_mode: textIn(stop, 'transit_mode') as OfflineStop['transit_mode'],
  guide: textIn(stop, 'guide'),
})

export function useOfflinePackage() {
  /** What is shown is the copy on the phone, as no answer came. */
  const isFromPhone = ref(false)
  // Whether the phone holds the very version that is shown; an older package kept here doesn't
  // count.
  const isReady = ref(false)
  const {
    planId,
    refusal,
    record: answer,
    state,
    open,
  } = useTripRecord(
    async (id) => {
      const ask = async () => bodyOf(await tripWayApi.getOffline(id))
      // The stored package has the same shape as the server's answer, so it is handed over whole.
      // Both flags are set before the answer is returned, so they already fit it when it appears.
      const found = await readOrKept<Partial<OfflinePackage>>(id, ask, (storedPackage) => storedPackage)
      isFromPhone.value = found.isKept
      isReady.value = isKept(id, found.answer.version)
      return found.answer
    },
    { refused: () => say('refused') },
  )
  const stops = computed(() => rowsOf(answer.value?.stops).map(stopOf))
  const supplies = computed(() => rowsOf(answer.value?.supply?.stops))

  // Fetches anew rather than storing what is on the screen. A failed call and a refusal both end
  // in a toast, the refusal with the server's own message if it has one.
  const { busy: isSaving, run: save } = useAction(async () => {
    const fresh = await fetchPackage(planId.value).catch(() => undefined)
    if (!fresh || fresh.ok === false) return showToast(fresh?.message || say('saveFailed'))
    if (!keepPackage(planId.value, fresh)) return showToast(say('full'))
    // Reached only once the phone has stored the package, so a failed save leaves the page and its
    // flags as they were.
    answer.value = fresh
    isReady.value = true
    isFromPhone.value = false
    showToast(say('saved'), { done: true })
  })

  const copyStop = (stop: OfflineStop) => copyText(copyOf(stop), say('copied'))
  // Numbers start at 1 and follow the order shown; a stop without a time gets a dash, so that each
  // line keeps its form.
  const copyAll = () =>
    copyText(
      stops.value.map(({ name, arrive_time }, index) => say('allLine', { no: index + 1, name, time: arrive_time || '—' })).join('\n'),
      say('copied'),
    )
  // Five decimals are about a metre of latitude, fine enough to be found by.
  async function copyHere() {
    const place = await readOwnPlace({ quiet: true })
    if (!place) return showToast(say('noPlace'))
    await copyText(say('hereText', { lat: place.lat.toFixed(5), lng: place.lng.toFixed(5) }), say('hereCopied'))
  }

  return { planId, refusal, answer, state, open, stops, supplies, isFromPhone, isReady, isSaving, save, copyStop, copyAll, copyHere }
}
