/** How the computer plays an endgame. All that it does follows from the position, so the same moves bring the same game. */
import { hashText, linearRandom, type Random } from '@/game-kit/rules/random'
import { listPlays, rankOf, type Play } from './plays'
import { layCards, legalPlays, passTurn, playedBy, type PaodekuaiRound } from './round'

/** The naive one, which no difficulty names, always lays the lowest. */
export type Policy = 'naive' | 'novice' | 'steady' | 'sharp'

// ── what was worked out once is kept, as long as the app runs ──
const MOST_KEPT = 40_000
function remember<T>(memo: Map<string, T>, key: string, work: () => T): T {
  if (!memo.has(key)) {
    const value = work()
    if (memo.size > MOST_KEPT) memo.clear()
    memo.set(key, value)
  }
  return memo.get(key)!
}
const playsKept = new Map<string, Play[]>()
const countsKept = new Map<string, number>()

const playsOf = (hand: readonly string[], target?: Play) =>
  remember(playsKept, `${hand.join()}|${target ? [target.type, target.cards.length, target.rank].join(':') : '-'}`, () =>
    listPlays(hand, target),
  )

// ── orders: of equals the first one counts ──
const orderBy = (plays: readonly Play[], ...values: ((play: Play) => number)[]) =>
  [...plays].sort((one, other) => values.reduce((found, value) => found || value(one) - value(other), 0))
const lowest = (plays: readonly Play[]): Play | undefined =>
  orderBy(
    plays,
    ({ rank }) => rank,
    ({ cards }) => cards.length,
  )[0]
const largestFirst = (plays: readonly Play[]) =>
  orderBy(
    plays,
    ({ cards }) => -cards.length,
    ({ rank }) => rank,
  )

const without = (hand: readonly string[], { cards }: Play) => hand.filter((card) => !cards.includes(card))

/** In about so many plays a hand can be emptied. */
export function playsToEmpty(hand: readonly string[]): number {
  if (!hand.length) return 0
  return remember(
    countsKept,
    hand.join(),
    () =>
      1 +
      Math.min(
        ...largestFirst(playsOf(hand))
          .slice(0, 6)
          .map((play) => playsToEmpty(without(hand, play))),
      ),
  )
}

/** It takes no pair, triple or bomb apart. */
function keepsGroups({ type, rank }: Play, hand: readonly string[]): boolean {
  const size = { single: 1, pair: 2, triple: 3, triple_one: 3, straight: 0, straight_pair: 0, bomb: 0 }[type]
  return !size || hand.filter((card) => rankOf(card) === rank).length === size
}

/** What a seat lays, out of `plays`; nothing when it passes. */
export function choosePlay(
  { hands, top }: PaodekuaiRound,
  seat: number,
  policy: Policy,
  random: Random,
  plays: readonly Play[] = playsOf(hands[seat]!, top?.play),
): Play | undefined {
  const hand = hands[seat]!
  const last = plays.find(({ cards }) => cards.length === hand.length)
  if (last || policy === 'naive') return last ?? lowest(plays)
  if (!top) return leadWith(plays, hand, policy)

  const usual = plays.filter(({ type }) => type !== 'bomb')
  const cardsLeft = hands[0]!.length
  const isClose = cardsLeft <= 2
  if (!usual.length) {
    const isTime = { novice: hand.length <= 3, steady: hand.length <= 4 || cardsLeft <= 3, sharp: hand.length <= 3 || isClose }[policy]
    return isTime ? lowest(plays) : undefined
  }
  if (policy === 'novice') {
    const play = lowest(usual)!
    const isDear = play.type === 'single' && play.rank >= 13 && hand.length > 4
    return isDear && random() < 0.5 ? undefined : play
  }
  const whole = lowest(usual.filter((play) => keepsGroups(play, hand)))
  if (whole) return whole
  const isPressed = isClose || (cardsLeft <= 4 && top.seat === 0)
  const spares = policy === 'steady' ? hand.length > 6 && random() < 0.35 : !isPressed && hand.length > 5 && random() < 0.75
  return spares ? undefined : lowest(usual)
}

function leadWith(plays: readonly Play[], hand: readonly string[], policy: Policy): Play | undefined {
  if (policy === 'novice') return lowest(plays.filter(({ cards }) => cards.length <= 2)) ?? lowest(plays)
  if (policy === 'steady') return largestFirst(plays)[0]
  return orderBy(
    plays,
    (play) => playsToEmpty(without(hand, play)),
    ({ cards }) => -cards.length,
  )[0]
}

function chanceIn(round: PaodekuaiRound): Random {
  const { hands, turn, top, passes } = round
  const beaten = top ? [top.play.type, top.play.cards.length, top.play.rank, top.seat].join('/') : '-'
  const position = [hands.map((hand) => hand.join('+')).join('|'), turn, beaten, passes, playedBy(round) ? 1 : 0].join('#')
  return linearRandom(hashText(position) || 1)
}

/** The turn of a seat that plays by itself. */
export function computerTurn(round: PaodekuaiRound, policy: Policy = round.difficulty): PaodekuaiRound {
  const plays = legalPlays(round)
  const play = choosePlay(round, round.turn, policy, chanceIn(round), plays) ?? (round.top ? undefined : plays[0])
  return (play ? layCards(round, round.turn, play.cards) : passTurn(round, round.turn)).round
}

/** What the member could do: the next step of the line that wins while they follow it, else what a sharp player would. No cards: pass. */
export function hintFor(round: PaodekuaiRound, step?: readonly string[]): string[] | undefined {
  const plays = legalPlays(round, 0)
  if (step && !step.length && round.top) return []
  if (!plays.length) return undefined
  const isLegal = (cards?: readonly string[]) => plays.some((play) => play.cards.join() === cards?.join())
  if (step && isLegal(step)) return [...step]
  const choice = choosePlay(round, 0, 'sharp', () => 0.5)
  return choice && isLegal(choice.cards) ? choice.cards : largestFirst(plays)[0]!.cards
}
