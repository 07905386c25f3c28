/** Asks for all that can be withdrawn. The figures stay until the page is shown again. */
import { bodyOf } from '@/api/helpers'
import { diningReferralApi } from '@/api/modules/dining-referral'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { isAlreadyTold, reasonOr } from '@/utils/request'

export function useWithdrawal() {
  const { busy: withdrawing, run: withdraw } = useAction(async (merchant_id: number, amount: number) => {
    try {
      const { withdraw_note } = bodyOf(await diningReferralApi.withdrawReferralCommission({ merchant_id, amount }))
      showToast(withdraw_note || t('diningReferralPage.withdrawTip'))
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, t('diningReferralPage.withdrawTip')))
    }
  })
  return { withdrawing, withdraw }
}
