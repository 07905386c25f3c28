/** For what some servers leave to their service: whoever asked is led there. Of any other failure they read the reason. */
import { REFUSED } from '@/api/codes'
import { confirmDialog, showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openPage } from '@/utils/navigation'
import { isAlreadyTold, reasonOr, type ApiRequestError } from '@/utils/request/errors'

export async function orByService(error: ApiRequestError): Promise<never> {
  // With a code of its own the server speaks of the thing, not of the call.
  if (Number(error.statusCode) === REFUSED.notThere && !error.bizCode) {
    const question = {
      title: t('rentalDetailPage.byService'),
      note: t('rentalDetailPage.byServiceNote'),
      yes: t('rentalDetailPage.toService'),
      no: t('common.cancel'),
    }
    if (await confirmDialog(question)) void openPage('/pages/user/customer-service/index')
  } else if (!isAlreadyTold(error)) showToast(reasonOr(error, t('common.retryLater')))
  throw error
}
