/** A table asked for in advance. */
import { reactive, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { reservationApi, type ReservationAnswer, type ReservationRecord } from '@/api/modules/reservation'
import { requestSubscribeConsent } from '@/api/modules/subscribe'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { withoutNulls } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isCallbackPhone } from '@/utils/phone'
import { reasonOr } from '@/utils/request'
import { firstDate, HALL_TYPES, PARTIES, timesOn } from './choices'
import type { StoreChoice } from './useStoreChoice'

const say = textsOf('tabBooking')

function reservationIn(answer: unknown): ReservationRecord | undefined {
  const found = ((answer as { data?: unknown } | undefined)?.data ?? answer) as ReservationRecord | undefined
  return found?.reservation_no || found?.id ? found : undefined
}

/** Beside null, which is an answer: there is none. */
const LOST = 'lost' as const

export function useReservation(choice: StoreChoice) {
  const reservation = shallowRef<ReservationRecord>()
  /** What the store did with the last one, while no other is open. */
  const answered = shallowRef<ReservationAnswer>()
  const form = reactive({ date: '', time: '', hall_type: HALL_TYPES[0]!, name: '', phone: '', remark: '' })
  const keptForm = useKeptForm()
  const keep = () => keptForm.keep('table', form, 'name', 'phone', 'remark')
  keep()

  /** Times pass while the page is open. */
  function chooseDate(date = form.date) {
    const hours = choice.store.value?.business_hours
    const first = firstDate(hours)
    form.date = date > first ? date : first
    const times = timesOn(form.date, hours)
    form.time = times.includes(form.time) ? form.time : times[0]!
  }
  chooseDate()

  /** A failed question says nothing about the booking: it stays. */
  async function load({ quiet = false } = {}) {
    const storeId = choice.storeId.value
    const ask = quiet ? reservationApi.pollReservationStatus : reservationApi.getReservationStatus
    const answer = storeId && getAccessToken() ? await ask(storeId).catch(() => LOST) : undefined
    if (storeId !== choice.storeId.value || answer === LOST) return
    reservation.value = reservationIn(answer)
    answered.value = bodyOf(answer).answer
  }

  function clear() {
    reservation.value = undefined
    answered.value = undefined
  }

  async function refresh() {
    await load()
    if (reservation.value?.status_text) showToast(reservation.value.status_text)
  }

  const { busy: submitting, run: submit } = useAction(async (partyIndex: number) => {
    if (reservation.value) return refresh()
    if (!getAccessToken()) return void openLogin()
    const storeId = choice.storeId.value
    const name = form.name.trim()
    const phone = form.phone.trim()
    if (!storeId) return showToast(say('noStoreTip'))
    if (choice.paused.value) return showToast(t('place.paused'))
    if (!name) return showToast(say('nameMissing'))
    if (!isCallbackPhone(phone)) return showToast(say('phoneWrong'))
    try {
      await requestSubscribeConsent('dining_reservation')
      const wish = {
        store_id: storeId,
        guest_count: PARTIES[partyIndex]?.[1] ?? 2,
        reservation_date: form.date,
        reservation_time: form.time,
        hall_type: form.hall_type,
        contact_name: name,
        contact_phone: phone,
        remark: form.remark.trim(),
      }
      const found = reservationIn(await reservationApi.createReservation(wish))
      keptForm.forget()
      if (storeId === choice.storeId.value) {
        // Some servers answer with its number alone.
        reservation.value = found && { ...wish, ...withoutNulls(found) }
        // What became of the one before would pass for the answer to this one.
        answered.value = undefined
      }
      showToast(say('reserved'), { done: true })
      if (!reservation.value) void load()
    } catch (error) {
      showToast(reasonOr(error, say('reserveClosed')))
      // It may have been refused because there is one already.
      void load()
    }
  })

  async function cancel() {
    const heldTable = reservation.value
    if (!heldTable?.id) return
    const isSure = await confirmDialog({
      title: say('cancelReservation'),
      note: say('cancelReservationAsk'),
      yes: say('yesCancel'),
      no: say('keep'),
    })
    if (!isSure) return
    try {
      await reservationApi.cancelReservation(heldTable.id)
      reservation.value = undefined
      keep()
      showToast(say('reservationCancelled'))
    } catch (error) {
      showToast(reasonOr(error, say('cancelFailed')))
      // The store may have answered it meanwhile.
      void load()
    }
  }

  return { reservation, answered, submitting, form, chooseDate, clear, load, submit, cancel }
}
