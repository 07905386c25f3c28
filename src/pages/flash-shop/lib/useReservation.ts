/** The form for a visit: what is still missing, and sending it. A refused one keeps all that was typed. */
import { computed, reactive } from 'vue'
import { VISIT_SLOTS } from '@/api/codes/popup-store'
import { deviceOrderApi } from '@/api/modules/popup-store'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { goBack, openLogin } from '@/utils/navigation'
import { requestKeys } from '@/utils/request-key'
import { dayText, parseServerTime, serverNow } from '@/utils/server-time'

const DAY = 24 * 3600_000
/** Days from today, by their names. */
export const VISIT_DAYS = ['common.today', 'common.tomorrow', 'flashShopReservePage.dayAfter'] as const
export const MOST_PEOPLE = 10
const PHONE_LENGTH = 11

export function useReservation(shopId: () => string) {
  // A day of -1 stands for none chosen, since 0 is already today.
  const form = reactive({ day: -1, slot: 0, people: 2, name: '', phone: '', remark: '', isAgreed: false })
  const keptForm = useKeptForm()
  // Day, slot and consent are not among the kept fields, so a new form starts them from the values
  // above.
  keptForm.keep('visit', form, 'people', 'name', 'phone', 'remark')
  const { leave } = usePageTimers()
  const once = requestKeys()

  /** Of today's, some have begun. */
  const slots = computed(() => {
    // The first five characters of a slot's time are its start, read as a time of today. A slot
    // that starts at this very moment has already begun.
    const hasBegun = (time: string) => parseServerTime(`${dayText()} ${time.slice(0, 5)}`)! <= serverNow()
    return VISIT_SLOTS.map((slot) => ({ ...slot, isPast: form.day === 0 && hasBegun(slot.time) }))
  })
  // Worked out anew from the slots: one picked for tomorrow is no longer chosen if the day becomes
  // today and it has begun. `form.slot` keeps its id, so going back to tomorrow finds it again.
  const chosen = computed(() => slots.value.find(({ id, isPast }) => id === form.slot && !isPast))

  /** The first thing that is missing. */
  const problem = computed(() => {
    // Each answer is the last part of a text key, which `submit` completes; an empty one lets the
    // form be sent.
    if (form.day < 0) return 'selectDatePlaceholder'
    if (!chosen.value) return 'timeRequired'
    if (!form.name) return 'contactRequired'
    if (form.phone.length !== PHONE_LENGTH) return 'phoneInvalid'
    return form.isAgreed ? '' : 'agreeRequired'
  })

  function chooseSlot({ id, full, isPast }: (typeof slots.value)[number]): void {
    if (isPast) showToast(t('flashShopReservePage.slotPastToast'))
    else if (full) showToast(t('flashShopReservePage.slotFullToast'))
    else form.slot = id
  }

  const { busy, run: submit } = useAction(
    async () => {
      // This comes before the login, so a visitor first completes the form.
      if (problem.value) return showToast(t(`flashShopReservePage.${problem.value}`))
      if (!getAccessToken()) return void openLogin()
      // `chosen` is certain here, as `problem` would have stopped at `timeRequired` without it.
      // The date counts from the server's time: day 2 adds 48 hours.
      const visit = await deviceOrderApi.createDeviceOrder(
        once({
          store_id: shopId(),
          date: dayText(serverNow() + form.day * DAY),
          time_slot: chosen.value!.time,
          people_count: form.people,
          contact_name: form.name,
          contact_phone: form.phone,
          remark: form.remark,
        }),
      )
      // Nobody has said that it is booked.
      if (!visit) return
      keptForm.forget()
      showToast(t('flashShopReservePage.submitSuccess'), { done: true })
      await leave(goBack, 1500)
    },
    { failure: '预约提交失败:' },
  )

  return { form, slots, chosen, problem, busy, chooseSlot, submit }
}
