/** Where a member goes once logged in. */
import { consumerClaimApi } from '@/api/modules/consumer-claim'
import { returnAfterLogin } from '@/utils/auth'
import { callPlatform } from '@/utils/platform'

/** Gold eggs from purchases made before joining are worth a look, unless another page is waiting for the member. */
export async function hasPointsWaiting(): Promise<boolean> {
  try {
    const answer = await consumerClaimApi.getConsumerClaimProfile()
    const { found, claimable_points } = (answer as unknown as { data?: typeof answer }).data ?? answer
    return found === true && Number(claimable_points) > 0
  } catch {
    return false
  }
}

export async function leaveLogin(target: string, pointsWait: Promise<boolean>): Promise<void> {
  if (!target && (await pointsWait)) {
    try {
      await callPlatform('redirectTo', { url: '/pages/user/consumer-equity' })
      return
    } catch {
      /* the way back is always there */
    }
  }
  await returnAfterLogin(target)
}
