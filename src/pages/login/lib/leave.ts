/** Where a member goes once logged in. */
import { bodyOf } from '@/api/helpers'
import { consumerClaimApi } from '@/api/modules/consumer-claim'
import { userApi } from '@/api/modules/user'
import { returnAfterLogin } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { flagIn, numberIn, textIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { openPage } from '@/utils/navigation'
import { hushFailure } from '@/utils/request/failure-words'
import { within } from '@/utils/within'

const say = textsOf('loginPage')
const LAST_DAY_PATIENCE = 3000

/** Gold eggs from purchases made before joining are worth a look, unless another page is waiting for the member. */
export async function hasPointsWaiting(): Promise<boolean> {
  try {
    const answer = await consumerClaimApi.getConsumerClaimProfile()
    const profile = bodyOf(answer)
    return flagIn(profile, 'found') && numberIn(profile, 'claimable_points') > 0
  } catch {
    // "Logged in" stands there.
    hushFailure()
    return false
  }
}

export async function leaveLogin(target: string, pointsWait: boolean): Promise<void> {
  // The way back is always there.
  if (!target && pointsWait && (await openPage('/pages/user/consumer-equity', { replace: true, missing: '' }))) return
  await returnAfterLogin(target)
}

/** The day on which the account ends, when the member has asked for that. Nobody waits long for it: the privacy centre says it too. */
export async function readLastDay(): Promise<string | undefined> {
  const { pending, expected_complete_date } = bodyOf(await within(LAST_DAY_PATIENCE, userApi.getDeleteAccountStatus()))
  return pending ? expected_complete_date : undefined
}

/** Whoever logs in again may have forgotten, or thought better of it. */
export async function offerToStay(lastDay: string): Promise<void> {
  const stays = await confirmDialog({
    title: say('closingTitle', { date: lastDay }),
    note: say('closingNote'),
    yes: say('closingStay'),
    no: say('closingGo'),
  })
  if (!stays) return
  try {
    // A masked number ends in the same digits.
    const phone = textIn(bodyOf(await userApi.getSecurityInfo()), 'phone_full', 'phone', 'phoneNumber')
    await userApi.cancelDeleteAccount({ phone_tail: phone.slice(-4) })
    showToast(say('closingKept'), { done: true })
  } catch {
    // The request client has told of it. The wish can also be taken back in the privacy centre.
  }
}
