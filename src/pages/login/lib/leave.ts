/** Where a member goes once logged in. */
import { consumerClaimApi } from '@/api/modules/consumer-claim'
import { returnAfterLogin } from '@/utils/auth'
import { openPage } from '@/utils/navigation'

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
  // The way back is always there.
  if (!target && (await pointsWait) && (await openPage('/pages/user/consumer-equity', { replace: true, missing: '' }))) return
  await returnAfterLogin(target)
}
