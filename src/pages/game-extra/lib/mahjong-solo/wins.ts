/** When a hand wins: four sets and a pair, or seven pairs. */
import { countTiles, isHonour, kindsIn, rankOf, suitOf, without, type Tile } from './tiles'

/** What a hand may win as, the first that fits. The codes are the server's too. */
export const HANDS = {
  qi_dui: { fan: 4 },
  qing_yi_se: { fan: 4 },
  peng_peng: { fan: 2 },
  ping_hu: { fan: 1 },
} as const
export type HandType = keyof typeof HANDS

export interface WinningHand {
  type: HandType
  fan: number
  /** Four sets and the pair, or seven pairs. */
  groups: Tile[][]
}

/** Three of a kind, or three in a row of one suit. The lowest tile must begin one of them, so no way is missed. */
function splitIntoSets(counts: number[]): Tile[][] | undefined {
  const first = counts.findIndex((count) => count > 0)
  if (first < 0) return []
  const hasRun = !isHonour(first) && rankOf(first) < 8 && counts[first + 1]! > 0 && counts[first + 2]! > 0
  const sets = [...(counts[first]! > 2 ? [[first, first, first]] : []), ...(hasRun ? [[first, first + 1, first + 2]] : [])]
  for (const set of sets) {
    for (const tile of set) counts[tile]!--
    const rest = splitIntoSets(counts)
    for (const tile of set) counts[tile]!++
    if (rest) return [set, ...rest]
  }
  return undefined
}

/** Four of a kind count as two pairs. */
function groupsOf(counts: number[], size: number): Tile[][] | undefined {
  if (size % 3 !== 2) return undefined
  if (size === 14 && counts.every((count) => count % 2 === 0))
    return counts.flatMap((count, tile) => Array.from({ length: count / 2 }, () => [tile, tile]))
  for (const pair of kindsIn(counts)) {
    if (counts[pair]! < 2) continue
    counts[pair]! -= 2
    const sets = splitIntoSets(counts)
    counts[pair]! += 2
    if (sets) return [...sets, [pair, pair]]
  }
  return undefined
}

export const isWinningHand = (hand: readonly Tile[]): boolean => !!groupsOf(countTiles(hand), hand.length)

export function readWin(hand: readonly Tile[]): WinningHand | undefined {
  const counts = countTiles(hand)
  const groups = groupsOf(counts, hand.length)
  if (!groups) return undefined
  const isFlush = !isHonour(hand[0]!) && hand.every((tile) => suitOf(tile) === suitOf(hand[0]!))
  const isTriplets = counts.filter((count) => count % 3).length === 1
  const type = groups.length === 7 ? 'qi_dui' : isFlush ? 'qing_yi_se' : isTriplets ? 'peng_peng' : 'ping_hu'
  return { type, fan: HANDS[type].fan, groups }
}

/** The kinds that would make a winning hand of 13 tiles. Nobody can draw a fifth tile of a kind. */
export function listWaits(hand: readonly Tile[]): Tile[] {
  const counts = countTiles(hand)
  const isNear = (tile: Tile) =>
    !!counts[tile] || (!isHonour(tile) && [-2, -1, 1, 2].some((step) => suitOf(tile + step) === suitOf(tile) && counts[tile + step]))
  return counts.flatMap((count, tile) => {
    if (count === 4 || !isNear(tile)) return []
    counts[tile]!++
    const wins = groupsOf(counts, hand.length + 1)
    counts[tile]!--
    return wins ? [tile] : []
  })
}

/** What a hand waits for. One with a tile too many names the discard after which it waits for most. */
export function readReady(hand: readonly Tile[]): { discard?: Tile; waits: Tile[] } {
  if (hand.length % 3 === 1) return { waits: listWaits(hand) }
  return kindsIn(countTiles(hand))
    .map((discard) => ({ discard, waits: listWaits(without(hand, discard)) }))
    .reduce((best, next) => (next.waits.length > best.waits.length ? next : best), { waits: [] } as { discard?: Tile; waits: Tile[] })
}
