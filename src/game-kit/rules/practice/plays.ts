/** What can be played together in the practice games, which differ in which of these they know. */
import type { CardSuit } from '../cards'

/** Ranks count from 3 to 14, the ace. Above it are the 2 and the two jokers, which have no suit. */
export interface PracticeCard {
  id: string
  rank: number
  suit: CardSuit | ''
}
const ACE = 14
const [SMALL_JOKER, BIG_JOKER] = [16, 17]

export type PlayType =
  | 'single'
  | 'pair'
  | 'triple'
  | 'triple_single'
  | 'triple_pair'
  | 'straight'
  | 'pair_straight'
  | 'airplane'
  | 'bomb'
  | 'rocket'
  | 'joker_bomb'

/** How many cards each type takes, from the fewest to the most. A game leaves out what it does not know. */
export type PlaySizes = Partial<Record<PlayType, readonly [least: number, most: number]>>

export interface PracticePlay {
  type: PlayType
  /** From the lowest to the highest. */
  cards: PracticeCard[]
  /** Decides which of two is higher: the rank of which there are most, or the first of a run. */
  key: number
}

export const isBomb = ({ type }: PracticePlay): boolean => type === 'bomb' || type === 'rocket' || type === 'joker_bomb'
export const sortCards = (cards: readonly PracticeCard[]): PracticeCard[] =>
  [...cards].sort((a, b) => a.rank - b.rank || (a.id < b.id ? -1 : 1))

/** The cards of each rank, from the lowest. */
function groupsOf(cards: readonly PracticeCard[]): PracticeCard[][] {
  const groups = new Map<number, PracticeCard[]>()
  for (const card of sortCards(cards)) groups.set(card.rank, [...(groups.get(card.rank) ?? []), card])
  return [...groups.values()]
}
const rankOf = (group: PracticeCard[]) => group[0]!.rank

/** Ranks that follow one another, up to the ace. */
const isRun = (groups: PracticeCard[][]) =>
  rankOf(groups.at(-1)!) <= ACE && groups.every((group, i) => rankOf(group) === rankOf(groups[0]!) + i)

const ALIKE = [undefined, 'single', 'pair', 'triple'] as const
const IN_A_RUN = [undefined, 'straight', 'pair_straight', 'airplane'] as const

function typeOf(groups: PracticeCard[][]): PlayType | undefined {
  const counts = groups.map(({ length }) => length)
  const [first = 0, second] = counts
  const areEven = counts.every((count) => count === first)
  if (counts.length === 1) return ALIKE[first] ?? 'bomb'
  if (counts.length === 2 && rankOf(groups[0]!) === SMALL_JOKER && areEven) return first === 1 ? 'rocket' : 'joker_bomb'
  if (counts.length === 2 && Math.max(first, second!) === 3 && !areEven) return first + second! === 4 ? 'triple_single' : 'triple_pair'
  return areEven && isRun(groups) ? IN_A_RUN[first] : undefined
}

/** What exactly these cards are, if a game with such sizes knows it. */
export function readPlay(cards: readonly PracticeCard[], sizes: PlaySizes): PracticePlay | undefined {
  if (!cards.length || new Set(cards.map(({ id }) => id)).size < cards.length) return undefined
  const groups = groupsOf(cards)
  const type = typeOf(groups)
  const [least, most] = (type && sizes[type]) ?? [Infinity, 0]
  if (!type || cards.length < least || cards.length > most) return undefined
  const holdsJokers = type === 'rocket' || type === 'joker_bomb'
  const body = type.startsWith('triple_') ? groups.find(({ length }) => length === 3)! : groups[0]!
  return { type, cards: groups.flat(), key: holdsJokers ? BIG_JOKER : rankOf(body) }
}

/** Bombs beat all else: the longer first, and jokers above them. */
const force = (play: PracticePlay) => (!isBomb(play) ? 0 : play.type === 'bomb' ? play.cards.length : Infinity)

/** Whether it may be laid on the last one. On an empty table, anything may. */
export function beats(play: PracticePlay, top?: PracticePlay): boolean {
  if (!top) return true
  if (force(play) !== force(top)) return force(play) > force(top)
  return play.type === top.type && play.cards.length === top.cards.length && play.key > top.key
}

/** Each kind of play that a hand holds, once for each rank, from the simplest to runs and jokers. */
export function listPlays(hand: readonly PracticeCard[], sizes: PlaySizes, top?: PracticePlay): PracticePlay[] {
  const groups = groupsOf(hand)
  const found: PracticeCard[][] = groups.flatMap((group) => group.map((_, i) => group.slice(0, i + 1)))

  for (const triple of groups.filter(({ length }) => length >= 3))
    for (const more of [1, 2])
      for (const other of groups) if (other !== triple && other.length >= more) found.push([...triple.slice(0, 3), ...other.slice(0, more)])

  for (const each of [1, 2, 3]) {
    const able = groups.filter(({ length }) => length >= each)
    for (let from = 0; from < able.length; from++)
      for (let to = from + 2; to <= able.length && isRun(able.slice(from, to)); to++)
        found.push(able.slice(from, to).flatMap((group) => group.slice(0, each)))
  }

  const jokers = groups.filter((group) => rankOf(group) >= SMALL_JOKER)
  if (jokers.length === 2) found.push(jokers.flat())

  return found.flatMap((cards) => readPlay(cards, sizes) ?? []).filter((play) => beats(play, top))
}

/** By which the computer ranks its plays, the lowest first: low cards, many of them when it leads, and bombs last. */
export const costOf = (play: PracticePlay, leads: boolean): number =>
  play.key - (leads ? 3 * play.cards.length : 0) + (isBomb(play) ? 30 : 0)
