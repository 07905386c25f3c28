/** The difficulties of the go lesson. */
import { type TextKey, type TextKeys } from '@/utils/i18n'

export interface GoCaptureLevel {
  id: string
  /** The key of its name. */
  label: TextKey
  icon: string
  boardSize: number
  /** So many white stones are to be taken, with so many moves. */
  captureGoal: number
  /** Free points that the white chain has left: so many stones take it. */
  liberties: number
  maxMoves: number
  /** Seconds. */
  timeLimit: number
  hints: number
  scoreMultiplier: number
}

const row = (
  id: string,
  label: TextKeys['gameKit'],
  icon: string,
  [boardSize, captureGoal, liberties, maxMoves, timeLimit, hints, scoreMultiplier]: [
    number,
    number,
    number,
    number,
    number,
    number,
    number,
  ],
): GoCaptureLevel => ({
  id,
  label: `gameKit.${label}`,
  icon,
  boardSize,
  captureGoal,
  liberties,
  maxMoves,
  timeLimit,
  hints,
  scoreMultiplier,
})

export const GO_CAPTURE_DIFFICULTIES: GoCaptureLevel[] = [
  row('easy', 'easy', 'smile', [7, 2, 1, 6, 90, 5, 1]),
  row('normal', 'medium', 'fire', [7, 3, 2, 8, 120, 4, 1.2]),
  row('hard', 'hard', 'crown', [9, 4, 2, 10, 150, 3, 1.5]),
  row('expert', 'expert', 'skull', [11, 5, 3, 12, 180, 2, 1.8]),
]

export const goCaptureLevelOf = (id: string): GoCaptureLevel =>
  GO_CAPTURE_DIFFICULTIES.find((level) => level.id === id) ?? GO_CAPTURE_DIFFICULTIES[1]!
