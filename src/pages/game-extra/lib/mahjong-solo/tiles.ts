/** The 34 kinds of tiles, four of each: characters, bamboos and dots from 1 to 9, then the winds and the dragons. */

/** The number of its kind. */
export type Tile = number

export const KINDS = 34
const HONOURS = 27

export const isHonour = (tile: Tile): boolean => tile >= HONOURS
/** 0 to 2. Honours have none. */
export const suitOf = (tile: Tile): number | undefined => (isHonour(tile) ? undefined : Math.floor(tile / 9))
/** From 1 in its suit, and among the honours. */
export const rankOf = (tile: Tile): number => (tile % 9) + 1

/** How many of each kind there are. */
export function countTiles(hand: readonly Tile[]): number[] {
  const counts = Array.from({ length: KINDS }, () => 0)
  for (const tile of hand) counts[tile]!++
  return counts
}

export const kindsIn = (counts: readonly number[]): Tile[] => counts.flatMap((count, tile) => (count ? [tile] : []))
export const sortTiles = (hand: readonly Tile[]): Tile[] => [...hand].sort((one, other) => one - other)

/** The hand without one tile of that kind. */
export function without(hand: readonly Tile[], tile: Tile): Tile[] {
  const at = hand.indexOf(tile)
  return hand.filter((_, i) => i !== at)
}
