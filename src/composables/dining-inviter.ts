/** Who invited somebody to a restaurant. A visitor may log in days later, at its table: until then the invitation is kept. */
import { bodyOf } from '@/api/helpers'
import { diningReferralApi, type DiningInvitation } from '@/api/modules/dining-referral'
import { isRefusal } from '@/utils/request'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

const KEY = 'dining_invitations'
const WEEK = 7 * 86_400_000

const keptInvitations = () =>
  readStorageSafe<{ invitation: DiningInvitation; at: number }[]>(KEY, []).filter(({ at }) => Date.now() - at < WEEK)

const toOthers = (merchant: number) => keptInvitations().filter(({ invitation }) => invitation.merchant_id !== merchant)

export const isInvitationKept = (merchant: number): boolean => toOthers(merchant).length < keptInvitations().length

/** Answers whether the phone could keep it. */
export const keepInvitation = (invitation: DiningInvitation): boolean =>
  writeStorageSafe(KEY, [...toOthers(invitation.merchant_id), { invitation, at: Date.now() }])

const forget = (merchant: number) => writeStorageSafe(KEY, toOthers(merchant))

export async function bindInviter(invitation: DiningInvitation) {
  try {
    const answer = bodyOf(await diningReferralApi.bindInviter(invitation))
    forget(invitation.merchant_id)
    return answer
  } catch (error) {
    // What got no answer is told again after the next login.
    if (isRefusal(error)) forget(invitation.merchant_id)
    throw error
  }
}

export const bindKeptInviters = () => Promise.allSettled(keptInvitations().map(({ invitation }) => bindInviter(invitation)))
