/** Which tile a computer player throws, and what the hint advises. */
import type { Random } from '@/game-kit/rules/random'
import { countTiles, isHonour, kindsIn, rankOf, suitOf, without, type Tile } from './tiles'
import { listWaits } from './wins'

/** What a tile is worth to the hand: its twins, then its neighbours. One that stands alone is worth least, a wind or dragon nothing. */
function worthOf(tile: Tile, counts: readonly number[]): number {
  const twins = [0, 0, 12, 24, 24][counts[tile]!]!
  if (isHonour(tile)) return twins
  const near = [1, 2, -1, -2].reduce((sum, step) => {
    const has = suitOf(tile + step) === suitOf(tile) && counts[tile + step]
    return sum + (has ? (Math.abs(step) === 1 ? 8 : 5) : 0)
  }, 0)
  // One in the middle of its suit finds neighbours more easily.
  return twins + near + Math.min(rankOf(tile), 10 - rankOf(tile), 3)
}

/** `mistakes`: how often it takes any tile, as long as none makes the hand ready. */
export function chooseDiscard(hand: readonly Tile[], mistakes: number, random: Random): Tile | undefined {
  const counts = countTiles(hand)
  const choices = kindsIn(counts)
    .map((tile) => ({ tile, worth: worthOf(tile, counts), waits: listWaits(without(hand, tile)).length }))
    .sort((one, other) => one.worth - other.worth || one.tile - other.tile)
  const mostWaits = Math.max(...choices.map(({ waits }) => waits))
  if (mostWaits > 0) return choices.find(({ waits }) => waits === mostWaits)?.tile
  const at = mistakes > 0 && random() < mistakes ? Math.floor(random() * choices.length) : 0
  return choices[at]?.tile
}
