/** Venues belong to a shop. Whoever has none, as when a shared link led here, learns how to get one. */
import { isRefused, REFUSED } from '@/api/codes'
import { openPage } from '@/utils/navigation'
import { hushFailure } from '@/utils/request/failure-words'

export const inShop = <T,>(answer: Promise<T>): Promise<T> =>
  answer.catch((error: unknown) => {
    if (isRefused(error, REFUSED.notAllowed)) {
      hushFailure()
      void openPage('/pages/merchant/onboarding-guide', { replace: true })
    }
    throw error
  })
