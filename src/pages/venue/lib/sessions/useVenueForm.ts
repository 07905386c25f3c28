/** A venue of the merchant's own, new or to be changed. */
import { computed, reactive, ref } from 'vue'
import { dataOfResult, extractList } from '@/api/helpers'
import { venueApi, type VenueForm, type VenueType } from '@/api/modules/venue'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { checkDone, venueOf } from './records'

/** Board games and billiards are paid by the hour. */
const BY_THE_HOUR = [8, 9]
const say = textsOf('venueAddPage')

export function useVenueForm() {
  const id = ref(0)
  /** Nobody types over a venue that has not loaded: saving would write blanks into it. */
  const isReady = ref(false)
  const form = reactive<VenueForm>({
    venue_type_id: 0,
    venue_name: '',
    venue_no: '',
    capacity: 4,
    hourly_rate: '',
    description: '',
    status: 1,
  })
  const {
    record: types,
    state: typesState,
    open: readTypes,
  } = useRecord(async () => extractList<VenueType>(await venueApi.getVenueTypes()), { failure: '加载类型失败' })
  const {
    record: venue,
    state,
    open: read,
  } = useRecord(async (wantedId: number) => {
    const found = dataOfResult(await venueApi.getVenueDetail(wantedId))
    return found && venueOf(found)
  })
  const keptForm = useKeptForm()
  const needsRate = computed(() => BY_THE_HOUR.includes(form.venue_type_id))
  const isOn = computed(() => form.status === 1)

  async function open(wantedId: number): Promise<void> {
    id.value = wantedId
    void readTypes()
    if (wantedId) {
      await read(wantedId)
      if (!venue.value || isReady.value) return
      const { venue_type_id, venue_name, venue_no, capacity, hourly_rate, description, status, is_enabled } = venue.value
      // Whether somebody sits there is no choice of the merchant's, but what the switch says is.
      const isOpen = status === 2 ? (is_enabled ?? status) : status
      Object.assign(form, { venue_type_id, venue_name, venue_no, description, capacity, hourly_rate: hourly_rate ?? '', status: isOpen })
    } else keptForm.keep('venue', form, ...(Object.keys(form) as (keyof VenueForm)[]))
    isReady.value = true
  }

  function findProblem(): TextKeys['venueAddPage'] | undefined {
    if (!form.venue_type_id) return 'typePh'
    if (!form.venue_name.trim()) return 'nameRequired'
    if (!(Number(form.capacity) >= 1 && Number.isInteger(Number(form.capacity)))) return 'capacityPh'
    return needsRate.value && !(Number(form.hourly_rate) > 0) ? 'rateRequired' : undefined
  }

  const once = requestKeys()
  const { leave } = usePageTimers()
  const { busy, run: save } = useAction(async () => {
    const problem = findProblem()
    if (problem) return showToast(say(problem))
    try {
      const answer = await (id.value ? venueApi.updateVenue({ venue_id: id.value, ...form }) : venueApi.createVenue(once({ ...form })))
      // Without any answer nobody knows whether it was kept.
      if (!answer) return
      checkDone(answer)
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('opFailed')))
      return
    }
    keptForm.forget()
    showToast(say(id.value ? 'saveSuccess' : 'addSuccess'), { done: true })
    await leave(goBack, 1500)
  })

  return { id, isReady, state, form, types, typesState, readTypes, needsRate, isOn, open, busy, save }
}
