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
export function merchantOnly<T>(answer: Promise<T>): Promise<T> {
  const page = getCurrentPages().at(-1)
  return answer.catch((error: unknown) => {
    if (isRefused(error, REFUSED.notAllowed)) {
      hushFailure()
      // Whoever went back meanwhile is reading another page, which must not be replaced.
      const isGone = page && !getCurrentPages().includes(page)
      // A page asks for several things at once.
      if (!isGone)
        leading ??= openPage('/pages/merchant/onboarding-guide', { replace: true }).finally(() => {
          leading = undefined
        })
    }
    throw error
  })
}
