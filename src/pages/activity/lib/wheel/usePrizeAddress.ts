/** Where a prize from the wheel goes. */
import { reactive } from 'vue'
import { luckyWheelApi, type LuckyWheelAddressForm } from '@/api/modules/lucky-wheel'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { goBack, openLogin } from '@/utils/navigation'
import { requestKeys } from '@/utils/request-key'

export function usePrizeAddress() {
  const { leave } = usePageTimers()
  const form = reactive<LuckyWheelAddressForm>({ recordId: '', name: '', phone: '', province: '', city: '', address: '' })
  const once = requestKeys()
  const keptForm = useKeptForm()
  function open(recordId: string): void {
    form.recordId = recordId
    keptForm.keep(`prize_${recordId}`, form, 'name', 'phone', 'province', 'city', 'address')
  }

  const { busy: submitting, run: submit } = useAction(
    async () => {
      if (!form.name.trim() || !form.phone.trim() || !form.address.trim()) return showToast(t('luckyWheelPrizesPage.fillAddressTip'))
      if (!getAccessToken()) return void openLogin()
      const answer = await luckyWheelApi.submitLuckyWheelAddress(once({ ...form }))
      // Nobody has said that the prize is on its way.
      if (!answer) return showToast(t('luckyWheelPrizesPage.submitFailed'))
      keptForm.forget()
      showToast(t('luckyWheelPrizesPage.submitSuccess'), { done: true })
      await leave(goBack, 1500)
    },
    { unsaid: 'luckyWheelPrizesPage.submitFailed' },
  )

  return { form, open, submitting, submit }
}
