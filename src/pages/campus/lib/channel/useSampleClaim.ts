/** Taking the sample of an event on campus: students get a code, and all others learn how to become one. */
import { ref } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { CAMPUS_REFUSED } from '@/api/codes/campus'
import { campusChannelApi, type CampusActivity } from '@/api/modules/campus-channel'
import type { CampusSample } from '@/api/modules/university'
import { useRowAction } from '@/composables/useRowAction'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { textOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { openLogin, openPage } from '@/utils/navigation'
import { isRefusal, type ApiRequestError } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'

const say = textsOf('campusSample')
export const VERIFY = '/pages/campus/verify'
/** It is for verified students. Some servers say it in words only. */
export const isForStudents = (error: unknown): boolean =>
  isRefused(error, CAMPUS_REFUSED.notStudent) || /学生认证|认证学生/.test(textOf((error as Error | null)?.message))

/** Not every server takes claims: there the sample is had at its stall alone. */
export const isAtStall = ref(false)
const takesNone = ({ statusCode, bizCode }: ApiRequestError) => statusCode === REFUSED.notThere && bizCode === undefined

/**
 * `reload` is given the sample that was claimed, and marks it whatever becomes of the reading. `verifyPage` is where to verify, for
 * a page that knows at which school.
 */
export function useSampleClaim(
  isStudent: () => boolean | undefined,
  reload: (claimed?: CampusSample) => Promise<unknown>,
  verifyPage = () => VERIFY,
) {
  const once = requestKeys<{ placement_id: number }>()
  const { isBusy: isClaiming, run: claim } = useRowAction(async ({ id }: Pick<CampusActivity, 'id'>) => {
    if (!getAccessToken()) return void openLogin()
    if (isStudent() === false) return void openPage(verifyPage())
    try {
      const { claim_id = 0, pickup_code = '' } = (await campusChannelApi.claimSample(once({ placement_id: id }))) ?? {}
      void reload({ placement_id: id, claim_id, pickup_code, status: 0 })
      showToast(say('done'), { done: true })
    } catch (error) {
      if (isForStudents(error)) return void (await openPage(verifyPage()))
      if (!takesNone(error as ApiRequestError)) {
        // The last one may be gone.
        if (isRefusal(error)) void reload()
        throw error
      }
      isAtStall.value = true
      showToast(say('atStall'))
    }
  })

  return { isClaiming, claim }
}
