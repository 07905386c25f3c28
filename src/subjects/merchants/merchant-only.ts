/** A page of the workbench that was opened by somebody without a shop, as from a shared link: they learn how to get one. */
import { isRefused, REFUSED } from '@/api/codes'
import { openPage } from '@/utils/navigation'
import { hushFailure } from '@/utils/request/failure-words'

/** For pages that show a sample to those without a shop: they get an empty answer. */
export const orNothing = <T,>(answer: Promise<T>): Promise<T> =>
  answer.catch((error: unknown) => {
    if (!isRefused(error, REFUSED.notAllowed)) throw error
    hushFailure()
    return {} as T
  })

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
