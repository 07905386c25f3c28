/** What clearings are worth in games that count chains: 10 points a piece, and 5 more for each clearing before it. */
export const newTally = () => ({ score: 0, combo: 0, bestCombo: 0, cleared: 0, largest: 0 })

/** The first clearing of a swap goes on with the chain of the last swap; those after it begin a new one. */
export function countStep(tally: ReturnType<typeof newTally>, pieces: number, index: number): { points: number; combo: number } {
  const combo = tally.combo + 1
  const points = 10 * pieces + 5 * (combo - 1)
  tally.score += points
  tally.cleared += pieces
  tally.bestCombo = Math.max(tally.bestCombo, combo)
  tally.largest = Math.max(tally.largest, pieces)
  tally.combo = index ? combo : 0
  return { points, combo }
}
