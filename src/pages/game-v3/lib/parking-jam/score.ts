/** What a round of the parking jam is worth. */
import type { ParkingDifficulty, ParkingLevel } from './levels'

interface Played {
  moves: number
  secondsLeft: number
  hintsUsed: number
  undosUsed: number
}

export function scoreParking(
  { baseScore, movePenalty }: ParkingDifficulty,
  { par }: ParkingLevel,
  { moves, secondsLeft, hintsUsed, undosUsed }: Played,
): number {
  return Math.max(0, Math.round(baseScore + 3 * secondsLeft - Math.max(0, moves - par) * movePenalty - 80 * hintsUsed - 50 * undosUsed))
}

export const parkingStarsOf = (won: boolean, moves: number, { par }: ParkingLevel): number =>
  !won ? 0 : moves <= par ? 3 : moves <= par + 2 ? 2 : 1
