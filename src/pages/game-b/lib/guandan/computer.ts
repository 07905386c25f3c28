/** How the computer plays guandan. It draws chance from the round, so the same seed and moves give the same answers. */
import type { TextKeys } from '@/utils/i18n'
import { playValue } from '@/game-kit/rules/guandan/cards'
import { cheapestPlay, isBomb, listPlays, orderPlays, type GuandanPlay } from '@/game-kit/rules/guandan/plays'
import { layCards, partnerOf, passTurn, rivalsOf, type GuandanRound, type Step } from '@/game-kit/rules/guandan/round'
import { drawRandom, type Random } from '@/game-kit/rules/random'

/** Greedy ones bomb whenever they can, cautious ones never bomb a play and never beat their partner. */
type Policy = 'smart' | 'greedy' | 'cautious' | 'random'

interface Difficulty {
  id: string
  name: TextKeys['guandanPage']
  note: TextKeys['guandanPage']
  icon: string
  mistakes: number
  /** How each seat plays, from seat 0, which is the member's. */
  policies: Policy[]
}
/** Who plays well against them wins some four, three or two rounds of five. */
export const DIFFICULTIES: readonly Difficulty[] = [
  {
    id: 'novice',
    name: 'difficultyNovice',
    note: 'difficultyNoviceNote',
    icon: 'smile',
    mistakes: 0.45,
    policies: ['smart', 'random', 'smart', 'cautious'],
  },
  {
    id: 'standard',
    name: 'difficultyStandard',
    note: 'difficultyStandardNote',
    icon: 'think',
    mistakes: 0.2,
    policies: ['smart', 'smart', 'smart', 'greedy'],
  },
  {
    id: 'expert',
    name: 'difficultyExpert',
    note: 'difficultyExpertNote',
    icon: 'crown',
    mistakes: 0.05,
    policies: ['smart', 'smart', 'smart', 'smart'],
  },
]
export const difficultyOf = (id: string) => DIFFICULTIES.find((difficulty) => difficulty.id === id) ?? DIFFICULTIES[1]!
/** The member's partner hardly slips, whoever the rivals are. */
const PARTNER_MISTAKES = 0.02
const MOST_MISTAKES = 0.9

export interface Manner {
  policy?: Policy
  /** How often they slip, from 0 to 1. */
  mistakes?: number
}

/** What a seat lays; nothing when it passes. */
export function choosePlay(
  round: GuandanRound,
  seat: number,
  { policy = 'smart', mistakes = 0 }: Manner,
  random: Random,
): GuandanPlay | undefined {
  const { hands, levelRank, trick } = round
  const plays = listPlays(hands[seat]!, trick.top?.play, levelRank)
  if (!plays.length) return undefined
  const anyPlay = () => plays[Math.floor(random() * plays.length)]

  const slips = Math.min(mistakes, MOST_MISTAKES)
  if (slips > 0 && random() < slips) return trick.top && random() < 0.65 ? undefined : anyPlay()
  if (policy === 'random') return random() < 0.2 ? undefined : anyPlay()

  const usual = plays.filter((play) => !isBomb(play))
  if (!trick.top) return leadWith(plays, usual, hands[seat]!.length, policy)

  const isDanger = rivalsOf(seat).some((rival) => hands[rival]!.length <= 2)
  if (trick.top.seat === partnerOf(seat) && policy !== 'greedy') {
    const isHigh = trick.top.play.rank >= playValue('10', levelRank)
    if (policy === 'cautious' || isHigh || !isDanger) return undefined
  }
  if (usual.length || policy === 'cautious') return cheapestPlay(usual)
  return policy === 'greedy' || isDanger || random() < 0.3 ? cheapestPlay(plays) : undefined
}

/** All cards at once if they go together, else as many as possible, the lowest first. */
function leadWith(plays: GuandanPlay[], usual: GuandanPlay[], cardsLeft: number, policy: Policy): GuandanPlay {
  const smallest = (some: GuandanPlay[]) => orderPlays(some, (play) => [play.cards.length, play.rank])[0]
  return (
    smallest(plays.filter((play) => play.cards.length === cardsLeft)) ??
    (policy === 'greedy' ? smallest(plays.filter(isBomb)) : undefined) ??
    orderPlays(usual.length ? usual : plays, (play) => [-play.cards.length, play.rank])[0]!
  )
}

/** The turn of a seat that plays by itself. */
export function computerTurn(last: GuandanRound, { policy, mistakes }: Manner = {}): Step {
  const random = { ...last.random }
  const round = { ...last, random }
  const seat = round.turn
  const slips = mistakes ?? (seat === 2 ? PARTNER_MISTAKES : difficultyOf(round.difficulty).mistakes)
  const play = choosePlay(round, seat, { policy, mistakes: slips }, () => drawRandom(random))
  if (play) return layCards(round, seat, play.cards)
  const passed = passTurn(round, seat)
  // Whoever leads can't pass.
  return passed.reason === 'must_play'
    ? layCards(round, seat, listPlays(round.hands[seat]!, undefined, round.levelRank).at(-1)!.cards)
    : passed
}
