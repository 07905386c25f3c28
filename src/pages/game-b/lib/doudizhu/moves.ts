/** What a hand can lay, what each of that costs it, and the hint for the member. */
import {
  beatsCombo,
  chainsOf,
  groupByRank,
  makeCombo,
  orderOf,
  ranksIn,
  takeOfRank,
  windowsOf,
  withoutRepeats,
  type DoudizhuCombo,
  type RankGroups,
} from '@/game-kit/rules/doudizhu/combos'
import { comboToBeat, type DoudizhuRun } from '@/game-kit/rules/doudizhu/round'

/** What seats know when they choose a play. */
export type PlayView = Pick<DoudizhuRun, 'hands' | 'landlord' | 'lastPlay' | 'ply' | 'seed'>

/**
 * What accompanies each trio of a plane: nothing, one card or one pair.
 */
type Wings = 'none' | 'single' | 'pair'

/** So many ways are tried to add cards to one trio, four or plane. */
const MOST_KICKERS = 240

function withoutCards(groups: RankGroups, cards: string[]): RankGroups {
  const groupsLeft = Object.entries(groups).map(([rank, rankCards]) => [rank, rankCards.filter((card) => !cards.includes(card))] as const)
  // Ranks left empty are dropped, so the searches for kickers meet only ranks that still have
  // cards.
  return Object.fromEntries(groupsLeft.filter(([, rankCards]) => rankCards.length))
}

/** So many cards out of the rest, low ones first, and several of one rank before others. */
function singleKickers(groups: RankGroups, need: number): string[][] {
  const ranks = ranksIn(groups)
  const found: string[][] = []
  // Decides rank by rank how many cards to take, from as many as fit down to none. With 3 3 5 left
  // and two needed it finds 3 3, then 3 5. Only the first cards of a rank are taken, so suits add
  // no further choices. A branch that runs out of ranks with cards missing adds nothing.
  const walk = (at: number, chosen: string[]) => {
    const missing = need - chosen.length
    if (!missing) found.push(chosen)
    else if (at < ranks.length) {
      const rankCards = groups[ranks[at]!]!
      for (let n = Math.min(missing, rankCards.length); n >= 0 && found.length < MOST_KICKERS; n--)
        walk(at + 1, [...chosen, ...rankCards.slice(0, n)])
    }
  }
  walk(0, [])
  return found
}

/** So many pairs out of the rest, each of another rank. */
function pairKickers(groups: RankGroups, need: number): string[][] {
  // A rank offers one pair at most, even when four of its cards are left.
  const pairs = ranksIn(groups).flatMap((rank) => (groups[rank]!.length >= 2 ? [takeOfRank(groups, rank, 2)] : []))
  const found: string[][] = []
  // Going on from `i + 1` keeps pairs in rising order, so no set of pairs comes up twice.
  const walk = (from: number, chosen: string[], missing: number) => {
    if (!missing) found.push(chosen)
    else for (let i = from; i < pairs.length && found.length < MOST_KICKERS; i++) walk(i + 1, [...chosen, ...pairs[i]!], missing - 1)
  }
  walk(0, [], need)
  return found
}

/**
 * The body is removed first, so no card is used twice. A fourth card of the trio's rank stays
 * available, though: 9 9 9 can take the last 9 as its single.
 */
const kickers = (groups: RankGroups, body: string[], wings: Wings, need: number) =>
  (wings === 'pair' ? pairKickers : singleKickers)(withoutCards(groups, body), need)

function trioWith(groups: RankGroups, rank: string, wings: 'single' | 'pair'): DoudizhuCombo[] {
  const body = takeOfRank(groups, rank, 3)
  if (body.length < 3) return []
  return kickers(groups, body, wings, 1).map((more) => makeCombo(`trio_${wings}`, orderOf(rank), [...body, ...more]))
}

/**
 * Two singles make six cards and may share a rank; two pairs make eight and may not.
 */
function fourWithTwo(groups: RankGroups, rank: string, wings: 'single' | 'pair'): DoudizhuCombo[] {
  const body = takeOfRank(groups, rank, 4)
  if (body.length < 4) return []
  return kickers(groups, body, wings, 2).map((more) => makeCombo(`four_two_${wings}`, orderOf(rank), [...body, ...more]))
}

/** Straights and runs of pairs, of one length or of all. */
function chainCandidates(groups: RankGroups, kind: 'straight' | 'straight_pair', length = 0, above = 0): DoudizhuCombo[] {
  // Cards per rank, and the fewest ranks that make a chain: five singles or three pairs.
  const [width, shortest] = kind === 'straight' ? [1, 5] : [2, 3]
  return chainsOf(groups, width!).flatMap((run) => {
    // `length` counts ranks, not cards, and 0 asks for every length. A run of seven ranks gives
    // straights of 5, 6 and 7, that is 3 + 2 + 1 = 6 of them.
    const lengths = length ? [length] : Array.from({ length: Math.max(0, run.length - shortest! + 1) }, (_, i) => shortest! + i)
    return lengths
      .flatMap((each) => windowsOf(run, each))
      .filter((ranks) => orderOf(ranks.at(-1)!) > above)
      .map((ranks) =>
        makeCombo(
          kind,
          orderOf(ranks.at(-1)!),
          ranks.flatMap((rank) => takeOfRank(groups, rank, width!)),
          ranks,
        ),
      )
  })
}

/**
 * `above` is the top rank to beat, and its 0 also means that the hand is leading, which decides
 * below whether a bare plane is offered.
 */
function planeCandidates(groups: RankGroups, trios: number, wings: Wings, above = 0): DoudizhuCombo[] {
  const all = Object.values(groups).flat().length
  return chainsOf(groups, 3)
    .flatMap((run) => windowsOf(run, trios))
    .filter((ranks) => orderOf(ranks.at(-1)!) > above)
    .flatMap((ranks) => {
      const body = ranks.flatMap((rank) => takeOfRank(groups, rank, 3))
      const top = orderOf(ranks.at(-1)!)
      // Whoever leads gets rid of other cards with it. Without wings it is worth laying only as the last play, or on another.
      if (wings === 'none') return above || body.length === all ? [makeCombo('plane', top, body, ranks)] : []
      // One kicker for each trio: two trios take two singles or two pairs.
      return kickers(groups, body, wings, trios).map((more) => makeCombo(`plane_${wings}`, top, [...body, ...more], ranks))
    })
}

/**
 * Takes just the cards needed, so a pair can come out of a trio or a four; with too few cards the
 * list is empty.
 */
const ofRank = (groups: RankGroups, type: 'single' | 'pair' | 'trio' | 'bomb', rank: string): DoudizhuCombo[] => {
  const size = { single: 1, pair: 2, trio: 3, bomb: 4 }[type]
  const cards = takeOfRank(groups, rank, size)
  return cards.length === size ? [makeCombo(type, orderOf(rank), cards)] : []
}
/**
 * Groups are keyed in capitals, while the cards themselves are written small.
 */
const rocket = (groups: RankGroups): DoudizhuCombo[] => (groups.BJ && groups.RJ ? [makeCombo('rocket', 17, ['bj', 'rj'])] : [])

const sorted = (combos: DoudizhuCombo[]) => withoutRepeats(combos).sort((a, b) => a.size - b.size || a.main - b.main)

/** Everything that a hand can begin with, small plays first. */
export function listLeads(hand: readonly string[]): DoudizhuCombo[] {
  const groups = groupByRank(hand)
  // Numbers of trios worth trying, from 2 up to 6: eight cards give only 2, twenty give 2 to 6,
  // and fewer than six cards give none.
  const planes = Array.from({ length: Math.max(0, Math.min(6, Math.floor(hand.length / 3)) - 1) }, (_, i) => i + 2)
  return sorted([
    ...ranksIn(groups).flatMap((rank) => [
      ...(['single', 'pair', 'trio'] as const).flatMap((type) => ofRank(groups, type, rank)),
      ...trioWith(groups, rank, 'single'),
      ...trioWith(groups, rank, 'pair'),
      ...ofRank(groups, 'bomb', rank),
      ...fourWithTwo(groups, rank, 'single'),
      ...fourWithTwo(groups, rank, 'pair'),
    ]),
    ...rocket(groups),
    ...chainCandidates(groups, 'straight'),
    ...chainCandidates(groups, 'straight_pair'),
    ...planes.flatMap((trios) => (['none', 'single', 'pair'] as const).flatMap((wings) => planeCandidates(groups, trios, wings))),
  ])
}

/**
 * Answers of the same type and length with a higher main rank. Bombs and rockets fall to the
 * default, because `listBeats` adds them for every previous play.
 */
function sameKind(groups: RankGroups, { type, main, size }: DoudizhuCombo): DoudizhuCombo[] {
  const higher = ranksIn(groups).filter((rank) => orderOf(rank) > main)
  switch (type) {
    case 'single':
    case 'pair':
    case 'trio':
      return higher.flatMap((rank) => ofRank(groups, type, rank))
    case 'trio_single':
    case 'trio_pair':
      return higher.flatMap((rank) => trioWith(groups, rank, type === 'trio_pair' ? 'pair' : 'single'))
    case 'four_two_single':
    case 'four_two_pair':
      return higher.flatMap((rank) => fourWithTwo(groups, rank, type === 'four_two_pair' ? 'pair' : 'single'))
    case 'straight':
      return chainCandidates(groups, type, size, main)
    case 'straight_pair':
      // Sizes count cards, so they are divided by the cards per rank: 2 here, and for planes 3, 4
      // or 5 per trio with its wings. A `plane_pair` of ten cards has two trios.
      return chainCandidates(groups, type, size / 2, main)
    case 'plane':
      return planeCandidates(groups, size / 3, 'none', main)
    case 'plane_single':
      return planeCandidates(groups, size / 4, 'single', main)
    case 'plane_pair':
      return planeCandidates(groups, size / 5, 'pair', main)
    default:
      return []
  }
}

/** Everything in a hand that beats the last play, small plays first. */
export function listBeats(hand: readonly string[], previous?: DoudizhuCombo): DoudizhuCombo[] {
  if (!previous) return listLeads(hand)
  const groups = groupByRank(hand)
  const bombs = ranksIn(groups).flatMap((rank) => ofRank(groups, 'bomb', rank))
  // Bombs and the rocket are added unchecked; the filter drops those that don't beat the play,
  // such as a lower bomb.
  return sorted([...sameKind(groups, previous), ...bombs, ...rocket(groups)].filter((combo) => beatsCombo(combo, previous)))
}

/** The fewest cards that anybody else holds. */
export const fewestElsewhere = ({ hands }: PlayView, seat: number): number =>
  Math.min(99, ...hands.filter((_, other) => other !== seat).map(({ length }) => length))

/** What a play costs a hand; the cheapest is best. */
export function playCost({ cards, size, main, type }: DoudizhuCombo, hand: readonly string[], view: PlayView, seat: number): number {
  // Going out undercuts every other cost.
  if (size === hand.length) return -1000
  // High ranks cost, and many cards at once save. A bomb of nines comes to 10.8 - 8 + 30 = 32.8,
  // so `choosePlay` holds it back as an answer until somebody else is down to two cards.
  let cost = 1.2 * main - 2 * size + (type === 'bomb' ? 30 : type === 'rocket' ? 45 : 0)
  const [used, heldGroups] = [groupByRank(cards), groupByRank(hand)]
  for (const rank of Object.keys(used)) {
    const all = heldGroups[rank]!.length
    // Splitting a four costs 8, any smaller group 3: it gives up a bomb, a trio or a pair.
    if (all > used[rank]!.length) cost += all === 4 ? 8 : 3
  }
  const fewest = fewestElsewhere(view, seat)
  // The same amount comes off every play that doesn't go out, so the ranking stays as it is; it
  // only helps a play to pass under the limit in `choosePlay`.
  return cost - (fewest <= 2 ? 18 : fewest <= 4 ? 8 : 0)
}

/** What the member could lay now, if anything. */
export function hintFor(view: PlayView): DoudizhuCombo | undefined {
  const hand = view.hands[0]!
  const candidates = listBeats(hand, comboToBeat(view, 0)).map((combo) => ({ combo, cost: playCost(combo, hand, view, 0) }))
  // Equal costs go to the lower rank. There is no limit here, so even a dear play is suggested,
  // and undefined means that nothing can be laid.
  return candidates.sort((a, b) => a.cost - b.cost || a.combo.main - b.combo.main)[0]?.combo
}
