/** What guandan cards are when they are laid together, which play beats which, and all that a hand can lay. */
import { isWild, naturalValue, playValue, RANKS, SUITS, type GuandanCard, type LevelRank, type Rank } from './cards'

export type PlayType =
  'single' | 'pair' | 'triple' | 'full_house' | 'straight' | 'pair_run' | 'triple_run' | 'bomb' | 'straight_flush' | 'joker_bomb'

export interface GuandanPlay {
  type: PlayType
  cards: GuandanCard[]
  /** Decides which of two is higher. */
  rank: number
  /** By which it is called: that of the triple in a full house, the highest of a run. */
  topRank: Rank
  /** How many pairs or triples a run has. */
  chain: number
  /** How many of its cards are wild. */
  wilds: number
}

const windowsOf = (line: readonly Rank[], length: number) =>
  Array.from({ length: line.length - length + 1 }, (_, i) => line.slice(i, i + length))

/** Plays of ranks that follow one another. Only in a straight may the ace lie below the two. */
const RUNS = [
  { type: 'straight', windows: windowsOf(['A', ...RANKS], 5), each: 1, chain: 0 },
  { type: 'pair_run', windows: windowsOf(RANKS, 2), each: 2, chain: 2 },
  { type: 'pair_run', windows: windowsOf(RANKS, 3), each: 2, chain: 3 },
  { type: 'triple_run', windows: windowsOf(RANKS, 2), each: 3, chain: 2 },
] as const
const ONE_RANK: PlayType[] = ['single', 'pair', 'triple', 'bomb', 'bomb', 'bomb', 'bomb', 'bomb']
const MOST_CARDS = 8

export function classifyPlay(cards: readonly GuandanCard[], level: LevelRank): GuandanPlay | undefined {
  const size = cards.length
  if (!size || size > MOST_CARDS) return undefined
  const rest = cards.filter((card) => !isWild(card, level))
  const counts = new Map<Rank, number>()
  for (const { rank } of rest) counts.set(rank, (counts.get(rank) ?? 0) + 1)
  const ranks = [...counts.keys()]
  const play = (type: PlayType, topRank: Rank, rank = playValue(topRank, level), chain = 0): GuandanPlay => ({
    type,
    cards: [...cards],
    rank,
    topRank,
    chain,
    wilds: size - rest.length,
  })

  if (size === 4 && counts.get('BJ') === 2 && counts.get('RJ') === 2) return play('joker_bomb', 'RJ')
  if (ranks.length < 2) {
    // Nothing stands for a joker.
    if (rest[0]?.suit === 'X' && rest.length < size) return undefined
    return play(ONE_RANK[size - 1]!, ranks[0] ?? level)
  }
  for (const { type, windows, each, chain } of RUNS) {
    if (windows[0]!.length * each !== size) continue
    // Wild cards fill what is missing, as high as that goes.
    const fitting = windows.filter((window) => ranks.every((rank) => window.includes(rank) && counts.get(rank)! <= each))
    const top = fitting.at(-1)?.at(-1)
    const isFlush = type === 'straight' && rest.every(({ suit }) => suit === rest[0]!.suit)
    if (top) return play(isFlush ? 'straight_flush' : type, top, naturalValue(top), chain)
  }
  if (size !== 5 || ranks.length > 2) return undefined
  const [triple] = ranks
    .filter((rank, i) => counts.get(rank)! <= 3 && counts.get(ranks[1 - i]!)! <= 2)
    .sort((a, b) => playValue(b, level) - playValue(a, level))
  return triple && play('full_house', triple)
}

/** Above 0 a play beats all that are none of these: bombs by their length, a straight flush between five and six. */
function bombPower({ type, cards }: GuandanPlay): number {
  if (type === 'bomb') return [1, 2, 4, 5, 6][cards.length - 4]!
  return type === 'straight_flush' ? 3 : type === 'joker_bomb' ? 7 : 0
}
export const isBomb = (play: GuandanPlay): boolean => bombPower(play) > 0

/** Whether it may be laid on the last one. On an empty table, anything may. */
export function playBeats(play: GuandanPlay, top?: GuandanPlay): boolean {
  if (!top) return true
  const gain = bombPower(play) - bombPower(top)
  if (gain) return gain > 0
  const isSameKind = isBomb(play) || (play.type === top.type && play.cards.length === top.cards.length)
  return isSameKind && play.rank > top.rank
}

export function checkPlay(cards: readonly GuandanCard[], top: GuandanPlay | undefined, level: LevelRank) {
  const play = classifyPlay(cards, level)
  return { play, reason: !play ? ('pattern' as const) : playBeats(play, top) ? ('' as const) : ('too_small' as const) }
}

/** In order of some numbers, the lowest first. */
export function orderPlays(plays: readonly GuandanPlay[], weigh: (play: GuandanPlay) => number[]): GuandanPlay[] {
  const weighed = plays.map((play) => ({ play, weights: weigh(play), id: play.cards[0]!.id }))
  weighed.sort((a, b) => {
    const differs = a.weights.findIndex((weight, i) => weight !== b.weights[i])
    return differs < 0 ? (a.id < b.id ? -1 : a.id > b.id ? 1 : 0) : a.weights[differs]! - b.weights[differs]!
  })
  return weighed.map(({ play }) => play)
}
export const cheapestPlay = (plays: readonly GuandanPlay[]): GuandanPlay | undefined =>
  orderPlays(plays, (play) => [bombPower(play), play.cards.length, play.rank])[0]

/** So many are looked at: in a long list, the strongest bombs fall away. */
const MOST_PLAYS = 240

/** Each play that the hand can make on the last one, once: many cards first, bombs at the end. */
export function listPlays(hand: readonly GuandanCard[], top: GuandanPlay | undefined, level: LevelRank): GuandanPlay[] {
  const wilds = hand.filter((card) => isWild(card, level))
  const others = hand.filter((card) => !isWild(card, level))
  const found = new Map<string, GuandanPlay>()
  /** Of two that count the same, the one that leaves wild cards and high ones in the hand. */
  const worthOf = ({ cards, wilds }: GuandanPlay) => cards.reduce((sum, { rank }) => sum + playValue(rank, level), 100 * wilds)

  const offer = (cards: readonly GuandanCard[]) => {
    const play = classifyPlay(cards, level)
    if (!play || !playBeats(play, top)) return
    const key = [play.type, cards.length, play.rank].join(':')
    const last = found.get(key)
    if (!last || worthOf(play) < worthOf(last)) found.set(key, play)
  }
  /** So many cards of each rank; wild ones take the place of those that are missing. */
  const gather = (demand: readonly (readonly [rank: Rank, count: number])[], from: readonly GuandanCard[] = others) => {
    let spare = 0
    const cards = demand.flatMap(([rank, count]) => {
      const ownCards = from.filter((card) => card.rank === rank).slice(0, count)
      return [...ownCards, ...wilds.slice(spare, (spare += count - ownCards.length))]
    })
    if (spare <= wilds.length) offer(cards)
  }

  for (const card of hand) offer([card])
  const ranks = [...new Set<Rank>([...others.map(({ rank }) => rank), level])].sort((a, b) => playValue(b, level) - playValue(a, level))
  for (const rank of ranks) for (let count = 2; count <= MOST_CARDS; count++) gather([[rank, count]])
  for (const triple of ranks)
    for (const pair of ranks)
      if (pair !== triple)
        gather([
          [triple, 3],
          [pair, 2],
        ])
  for (const { type, windows, each } of RUNS) {
    const demands = windows.map((window) => window.map((rank) => [rank, each] as const))
    for (const demand of demands) gather(demand)
    if (type !== 'straight') continue
    for (const suit of SUITS) {
      const ofSuit = others.filter((card) => card.suit === suit)
      for (const demand of demands) gather(demand, ofSuit)
    }
  }
  offer(hand.filter(({ suit }) => suit === 'X'))
  return orderPlays([...found.values()], (play) => [bombPower(play), -play.cards.length, play.rank]).slice(0, MOST_PLAYS)
}
