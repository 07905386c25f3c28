/** The difficulties of the box pushing. */
import { type TextKey, type TextKeys } from '@/utils/i18n'

export interface SokobanDifficulty {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: string
  /**
   * A built level takes its totalBoxes from the marks of its map and not from here: easy-01 has a
   * single mark.
   */
  boxes: number
  /** Seconds. */
  time: number
  hints: number
  undos: number
  /**
   * This limit and the one for pushes are copied into a level when it is built.
   */
  maxMoves: number
  maxPushes: number
  /**
   * Must match the number of maps listed for the difficulty. A level is fixed when a map exists at
   * its index, so with six maps index 6 is the first generated one.
   */
  fixedLevelCount: number
  /** How many generated levels follow the fixed ones. */
  proceduralLevels: number
  /** Steps backwards from the end, and pulls among them. */
  proceduralOperations: number
  /**
   * Until this many pulls are done the generator prefers pulling to walking, and it keeps trying
   * while an attempt has fewer. When its tries run out, the best attempt is used even if it falls
   * short.
   */
  proceduralMinPulls: number
  baseScore: number
  scorePerBox: number
  /** For each second left. */
  timeBonus: number
  stepPenalty: number
  pushPenalty: number
  hintPenalty: number
  undoPenalty: number
  /** What each star takes. */
  starScores: readonly [number, number, number]
}

/**
 * With 6 and 6 the levels of a difficulty have the indexes 0 to 11, and saved progress is held
 * within them.
 */
const SAME = {
  fixedLevelCount: 6,
  proceduralLevels: 6,
  scorePerBox: 50,
  timeBonus: 1,
  stepPenalty: 2,
  pushPenalty: 1,
  hintPenalty: 40,
  undoPenalty: 5,
}
/**
 * The type of ownFields leaves out the shared keys, so a difficulty has to state all the others
 * and cannot quietly change a shared one.
 */
const difficulty = (id: TextKeys['gameKit'], ownFields: Omit<SokobanDifficulty, 'id' | 'name' | keyof typeof SAME>): SokobanDifficulty => ({
  id,
  name: `gameKit.${id}`,
  ...SAME,
  ...ownFields,
})

/**
 * The first entry is the fallback for an unknown id. An id added here also needs a list in
 * SOKOBAN_FIXED_LEVELS, which is read without a check; a missing template falls back to the easy
 * one.
 */
export const SOKOBAN_DIFFICULTIES: SokobanDifficulty[] = [
  difficulty('easy', {
    icon: 'smile',
    boxes: 2,
    time: 180,
    hints: 5,
    undos: 8,
    maxMoves: 150,
    maxPushes: 75,
    proceduralOperations: 80,
    proceduralMinPulls: 14,
    baseScore: 600,
    starScores: [1, 650, 750],
  }),
  difficulty('medium', {
    icon: 'fire',
    boxes: 3,
    time: 240,
    hints: 4,
    undos: 6,
    maxMoves: 220,
    maxPushes: 110,
    proceduralOperations: 140,
    proceduralMinPulls: 26,
    baseScore: 700,
    starScores: [1, 750, 900],
  }),
  difficulty('hard', {
    icon: 'crown',
    boxes: 3,
    time: 300,
    hints: 3,
    undos: 5,
    maxMoves: 300,
    maxPushes: 150,
    proceduralOperations: 200,
    proceduralMinPulls: 36,
    baseScore: 900,
    starScores: [1, 900, 1050],
  }),
  difficulty('expert', {
    icon: 'skull',
    boxes: 4,
    time: 420,
    hints: 2,
    undos: 4,
    maxMoves: 420,
    maxPushes: 200,
    proceduralOperations: 240,
    proceduralMinPulls: 44,
    baseScore: 1100,
    starScores: [1, 1150, 1350],
  }),
]

export const sokobanDifficultyOf = (id: unknown): SokobanDifficulty =>
  SOKOBAN_DIFFICULTIES.find((one) => one.id === id) ?? SOKOBAN_DIFFICULTIES[0]!
