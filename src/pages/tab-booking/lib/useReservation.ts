/** A table asked for in advance. */
import { reactive, ref, shallowRef } from 'vue'
import { reservationApi, type ReservationRecord } from '@/api/modules/reservation'
import { requestSubscribeConsent } from '@/api/modules/subscribe'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import { HALL_TYPES, localDate, PARTIES, RESERVATION_TIMES } from './choices'
import { wordsOf } from './useQueue'
import type { StoreChoice } from './useStoreChoice'

function reservationIn(answer: unknown): ReservationRecord | undefined {
  const found = ((answer as { data?: unknown } | undefined)?.data ?? answer) as ReservationRecord | undefined
  return found?.reservation_no || found?.id ? found : undefined
}

export function useReservation(choice: StoreChoice) {
  const reservation = shallowRef<ReservationRecord>()
  const submitting = ref(false)
  const form = reactive({ date: localDate(), time: RESERVATION_TIMES[0]!, hall_type: HALL_TYPES[0]!, name: '', phone: '', remark: '' })

  async function load() {
    const storeId = choice.storeId.value
    const found = storeId && getAccessToken() ? reservationIn(await reservationApi.getReservationStatus(storeId).catch(() => undefined)) : undefined
    if (storeId === choice.storeId.value)
      reservation.value = found
  }

  async function submit(partyIndex: number) {
    if (submitting.value)
      return
    if (reservation.value)
      return load()
    if (!getAccessToken())
      return void uni.navigateTo({ url: '/pages/login/index', fail: () => {} })
    const storeId = choice.storeId.value
    const name = form.name.trim()
    const phone = form.phone.trim()
    if (!storeId)
      return showToast(t('tabBooking.noStoreTip'))
    if (!name)
      return showToast(t('tabBooking.nameMissing'))
    if (!/^1\d{10}$/.test(phone))
      return showToast(t('tabBooking.phoneWrong'))
    submitting.value = true
    try {
      await requestSubscribeConsent('dining_reservation')
      const answer = await reservationApi.createReservation({
        store_id: storeId,
        guest_count: PARTIES[partyIndex]?.[1] ?? 2,
        reservation_date: form.date,
        reservation_time: form.time,
        hall_type: form.hall_type,
        contact_name: name,
        contact_phone: phone,
        remark: form.remark.trim(),
      })
      if (storeId === choice.storeId.value)
        reservation.value = reservationIn(answer)
      showToast(t('tabBooking.reserved'), { done: true })
    }
    catch (error) {
      showToast(wordsOf(error) || t('tabBooking.reserveClosed'))
    }
    finally {
      submitting.value = false
    }
  }

  async function cancel() {
    const held = reservation.value
    if (!held?.id)
      return
    const answer = await callPlatform('showModal', { title: t('tabBooking.cancelReservation'), content: t('tabBooking.cancelReservationAsk') }).catch(() => undefined)
    if (!answer?.confirm)
      return
    try {
      await reservationApi.cancelReservation(held.id)
      reservation.value = undefined
      showToast(t('tabBooking.reservationCancelled'))
    }
    catch (error) {
      showToast(wordsOf(error) || t('tabBooking.cancelFailed'))
    }
  }

  return { reservation, submitting, form, load, submit, cancel }
}
