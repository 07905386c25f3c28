/** The difficulties of twenty-four. */
import { type TextKey, type TextKeys } from '@/utils/i18n'

export interface TwentyFourDifficulty {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: string
  minNumber: number
  maxNumber: number
  /** Seconds. */
  timeLimit: number
  hints: number
  undos: number
  baseScore: number
  /** A hint shows the whole sum, and costs two thirds of what that brings. */
  hintPenalty: number
  undoPenalty: number
  /** For each second left. */
  timeBonus: number
  /** So quick a round without a hint earns three stars. */
  targetSeconds: number
}

type Row = [
  id: TextKeys['gameKit'],
  icon: string,
  minNumber: number,
  maxNumber: number,
  timeLimit: number,
  hints: number,
  undos: number,
  baseScore: number,
]
const ROWS: Row[] = [
  ['easy', 'smile', 1, 6, 120, 5, 8, 300],
  ['medium', 'fire', 1, 9, 150, 4, 6, 450],
  ['hard', 'crown', 1, 13, 180, 3, 5, 600],
  ['expert', 'skull', 1, 10, 240, 2, 4, 900],
]

export const TWENTY_FOUR_DIFFICULTIES = ROWS.map(
  ([id, icon, minNumber, maxNumber, timeLimit, hints, undos, baseScore]): TwentyFourDifficulty => ({
    id,
    name: `gameKit.${id}`,
    icon,
    minNumber,
    maxNumber,
    timeLimit,
    hints,
    undos,
    baseScore,
    hintPenalty: (baseScore * 2) / 3,
    undoPenalty: 5,
    timeBonus: 2,
    targetSeconds: timeLimit / 2,
  }),
)

export const twentyFourDifficultyOf = (id: unknown): TwentyFourDifficulty =>
  TWENTY_FOUR_DIFFICULTIES.find((row) => row.id === id) ?? TWENTY_FOUR_DIFFICULTIES[0]!

/** Dealt when chance finds no hand that fits. */
export const TWENTY_FOUR_FALLBACK_HANDS: Record<string, number[]> = {
  easy: [1, 2, 3, 4],
  medium: [3, 5, 7, 9],
  hard: [2, 6, 11, 13],
  expert: [3, 3, 8, 8],
}
