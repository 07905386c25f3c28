/** On the way to being a creator: an invitation, an application that waits, or how much is still missing. */
import { answered, bodyOf } from '@/api/helpers'
import { darenApi } from '@/api/modules/daren'
import { firstStanding, marksOf, standingAfter } from '@/subjects/creators/creator-standing'
import { isYes } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { hushFailure } from '@/utils/request/failure-words'

/** Part of the page that may fail by itself: then it shows nothing. */
export const orNothing = <Answer,>(answer: Promise<Answer>): Promise<Answer | undefined> => answer.catch(() => undefined)

/** The tags in front of a reason are for the back office. */
const withoutTags = (reason: unknown) =>
  String(reason ?? '')
    .trim()
    .replace(/^(?:【[^】]+】)+\s*/, '')
    .trim()

export interface Invite {
  reason: string
  createdAt: string
}

export async function loadInvite(): Promise<{ isCreator: boolean; invite?: Invite } | undefined> {
  const answer = await answered(darenApi.getDarenInvites())
  if (!answer) {
    // The page says it in its own place.
    hushFailure()
    return undefined
  }
  const { is_daren, invites } = bodyOf(answer)
  const [first] = Array.isArray(invites) ? invites : []
  return {
    isCreator: isYes(is_daren),
    invite: first && { reason: withoutTags(first.reason) || t('darenHubPage.inviteReason'), createdAt: String(first.created_at ?? '') },
  }
}

export interface Joining {
  isWaiting: boolean
  marks: ReturnType<typeof marksOf>
}

/** Nothing while nobody knows: a creator whose profile did not load must not be told to apply. */
export async function loadJoining(): Promise<Joining | undefined> {
  const answer = await orNothing(darenApi.checkDaren())
  const standing = bodyOf(answer)
  if (!answer || standing.is_daren) return undefined
  return { isWaiting: !!standing.is_pending, marks: marksOf(standingAfter(firstStanding(), standing)) }
}
