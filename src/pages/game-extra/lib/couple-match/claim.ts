/** What became of a friend's invitation, out of the server's answer. */
import type { GameInviteClaim } from '@/api/modules/game'
import { isPlainObject, isYes, numberIn, type Foreign } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'

export interface ClaimResult {
  /** "login": whoever has no account yet is asked to come in first. "unsent": nobody has answered, so that it can be tried again. */
  type: 'rewarded' | 'capped' | 'already' | 'failed' | 'login' | 'unsent'
  text: string
  followsText: string
}

function typeOf(claim: Foreign<GameInviteClaim>): ClaimResult['type'] {
  if (isYes(claim.rewarded)) return 'rewarded'
  if (claim.capped === true || claim.limit_reached || claim.limitReached) return 'capped'
  return claim.already || claim.repeat || claim.claimed || claim.rewarded === false ? 'already' : 'failed'
}

const TEXTS = {
  rewarded: 'claimRewarded',
  capped: 'claimCapped',
  already: 'claimAlready',
  failed: 'claimFailed',
  login: 'claimLogin',
  unsent: 'claimUnsent',
} as const

export function claimOf(type: ClaimResult['type'], claim: Foreign<GameInviteClaim> = {}): ClaimResult {
  const say = textsOf('coupleMatchPage')
  const eggs = { invitee: numberIn(claim, 'invitee_reward'), inviter: numberIn(claim, 'inviter_reward') }
  const followsText = type === 'rewarded' && isYes(claim.mutual_follow) ? say('claimMutualFollow') : ''
  return { type, text: say(TEXTS[type], eggs), followsText }
}

export function readClaim(answer: Foreign<GameInviteClaim> | null | undefined): ClaimResult {
  const claim: Foreign<GameInviteClaim> = (isPlainObject(answer?.data) ? answer.data : answer) ?? {}
  return claimOf(typeOf(claim), claim)
}
