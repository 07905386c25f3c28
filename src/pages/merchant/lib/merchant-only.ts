/** A page of the workbench that was opened by somebody without a shop, as from a shared link: they learn how to get one. */
import { isRefused, REFUSED } from '@/api/codes'
import { openPage } from '@/utils/navigation'
import { hushFailure } from '@/utils/request/failure-words'

let leading: Promise<boolean> | undefined

/** const list = await merchantOnly(merchantApi.getMerchantTasks()) */
export const merchantOnly = <T,>(answer: Promise<T>): Promise<T> =>
  answer.catch((error: unknown) => {
    if (isRefused(error, REFUSED.notAllowed)) {
      hushFailure()
      // A page asks for several things at once.
      leading ??= openPage('/pages/merchant/onboarding-guide', { replace: true }).finally(() => {
        leading = undefined
      })
    }
    throw error
  })
