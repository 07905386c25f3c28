/** What is said of the member's own actions. */
import { handValue } from '@/game-kit/rules/blackjack/hand'
import { activeHand, legalActions, type BlackjackAction, type BlackjackRound } from '@/game-kit/rules/blackjack/round'
import { sceneById } from '@/game-kit/rules/blackjack/scenes'
import { type TextKeys } from '@/utils/i18n'

/** Why a seat can't do this now; nothing where it can. */
export function refusalOf(round: BlackjackRound, seat: number, action: BlackjackAction): TextKeys['blackjackPage'] | undefined {
  const legal = legalActions(round, seat)
  if (legal.includes(action)) return undefined
  if (!legal.length) return 'toastNotYet'
  if (action === 'double') return 'toastNoDouble'
  return round.seats[seat]!.hands.length < sceneById(round.sceneId).maxSplitHands ? 'toastNoPair' : 'toastSplitMax'
}

const TOLD = { hit: 'toastHit', stand: 'toastStand', double: 'toastDouble', split: 'toastSplit' } as const
/** The hand that was played stays where it was, whichever comes next. */
export function toldOf(action: BlackjackAction, seat: number, before: BlackjackRound, after: BlackjackRound): TextKeys['blackjackPage'] {
  if (action !== 'hit') return TOLD[action]
  const { isBust, isBlackjack } = handValue(after.seats[seat]!.hands[activeHand(before.seats[seat]!)]!)
  return isBust ? 'toastBust' : isBlackjack ? 'toastBlackjack' : TOLD.hit
}
