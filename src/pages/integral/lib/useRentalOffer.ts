/** An offer to lend or borrow gold eggs, while it is filled in and published. */
import { computed, reactive } from 'vue'
import { rentalApi, type RentalOfferRequest } from '@/api/modules/rental'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { confirmDialog, showToast } from '@/utils/dialog'
import { parseAmount } from '@/utils/gold-eggs'
import { t, textsOf } from '@/utils/i18n'
import { openPage } from '@/utils/navigation'
import { dailyRateOf, interestOf, LEAST_OFFER } from '@/subjects/eggs/rental'
import { requestKeys } from '@/utils/request-key'
import { isAlreadyTold, reasonOr } from '@/utils/request/errors'

const say = textsOf('rentalCreatePage')

export function useRentalOffer() {
  const form = reactive({ type: 'lend' as RentalOfferRequest['type'], amount: '', duration: 7, description: '', agreed: false })
  const keptForm = useKeptForm()
  keptForm.keep('rental_offer', form, 'description')
  const isLending = computed(() => form.type === 'lend')
  // Whole eggs and never below zero: an input parsed as 12.9 counts as 12, one parsed as -3 as 0.
  // The request and the dialog use this number, not the text typed.
  const eggs = computed(() => Math.max(0, Math.trunc(parseAmount(form.amount))))
  const rate = computed(() => dailyRateOf(form.duration))
  const interest = computed(() => interestOf(eggs.value, form.duration))

  const once = requestKeys()
  const { leave } = usePageTimers()
  const { busy, run } = useAction(async () => {
    const agreed = await confirmDialog({
      title: say('confirmTitle'),
      note: say('confirmContent', {
        type: say(isLending.value ? 'rentTypeLend' : 'rentTypeBorrow'),
        amount: eggs.value,
        duration: form.duration,
        rate: rate.value,
      }),
      yes: say('publishBtn'),
      no: t('common.cancel'),
    })
    if (!agreed) return
    const { type, duration, description } = form
    try {
      // The rate goes out as computed from the duration, so what is sent follows the same formula
      // as what the dialog showed.
      const offer = once({ type, amount: eggs.value, duration, daily_rate: rate.value, description })
      // An empty answer doesn't say that it is out.
      if (!(await rentalApi.createRentalOffer(offer))) return void showToast(t('common.retryLater'))
    } catch (error) {
      // A failure the member has already been told of gets no second toast. The return skips
      // everything below, so the page stays open with the form filled in.
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('netError')))
      return
    }
    // Reached only after a truthy answer; a failed attempt has returned above and can be repeated.
    keptForm.forget()
    showToast(say('publishSuccess'), { done: true })
    await leave(() => openPage('/pages/integral/integral-rental/my', { replace: true }), 1500)
  })

  // An offer of exactly LEAST_OFFER is enough. Should the amount parse to NaN, the comparison is
  // false and nothing can be published.
  const canPublish = computed(() => eggs.value >= LEAST_OFFER && form.duration > 0 && form.agreed && !busy.value)
  // Checks again by itself, so a call made while the form is incomplete or an action is running
  // does nothing and gives false.
  const publish = () => canPublish.value && run()

  return { form, isLending, rate, interest, busy, canPublish, publish }
}
