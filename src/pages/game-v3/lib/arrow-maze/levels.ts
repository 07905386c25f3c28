/** The difficulties of the arrow maze, and the ways in which its arrows fly. */
import { type TextKey, type TextKeys } from '@/utils/i18n'

export interface ArrowMazeDifficulty {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: string
  rows: number
  cols: number
  arrows: number
  /** Taps beyond one for each arrow. */
  moveSlack: number
  /** Seconds. */
  time: number
  hints: number
  undos: number
  baseScore: number
  scorePerArrow: number
  /** Points for each second that is left. */
  timeBonus: number
  blockedPenalty: number
  hintPenalty: number
  undoPenalty: number
  /** From which scores on there are one, two and three stars. */
  stars: number[]
}

function row(
  id: TextKeys['gameKit'],
  icon: string,
  [size, arrows, moveSlack, time]: [number, number, number, number],
  [hints, undos]: [number, number],
): ArrowMazeDifficulty {
  // Whoever lets the time run out without a tap keeps the base: it is too small for an egg.
  const points = { baseScore: 80, scorePerArrow: 30, timeBonus: 4, blockedPenalty: 10, hintPenalty: 30, undoPenalty: 15 }
  const cleared = points.baseScore + arrows * (points.scorePerArrow - 4)
  return {
    id,
    name: `gameKit.${id}`,
    icon,
    rows: size,
    cols: size,
    arrows,
    moveSlack,
    time,
    hints,
    undos,
    ...points,
    stars: [0, cleared + 0.2 * time * points.timeBonus, cleared + 0.5 * time * points.timeBonus],
  }
}

export const ARROW_MAZE_DIFFICULTIES: ArrowMazeDifficulty[] = [
  row('easy', 'smile', [4, 8, 4, 60], [5, 8]),
  row('medium', 'fire', [5, 14, 4, 90], [4, 6]),
  row('hard', 'crown', [6, 22, 4, 120], [3, 5]),
  row('expert', 'skull', [7, 32, 5, 150], [2, 4]),
]

export const getArrowDifficulty = (id: unknown): ArrowMazeDifficulty =>
  ARROW_MAZE_DIFFICULTIES.find((difficulty) => difficulty.id === id) ?? ARROW_MAZE_DIFFICULTIES[0]!

export const arrowStarsFor = (score: number, id: unknown): number => getArrowDifficulty(id).stars.filter((least) => score >= least).length

export type ArrowWay = 'up' | 'right' | 'down' | 'left'

/** `label` is the key of its name. */
export const ARROW_DIRECTIONS: { id: ArrowWay; rowStep: number; colStep: number; label: TextKey }[] = [
  { id: 'up', rowStep: -1, colStep: 0, label: 'arrowMazePage.up' },
  { id: 'right', rowStep: 0, colStep: 1, label: 'arrowMazePage.right' },
  { id: 'down', rowStep: 1, colStep: 0, label: 'arrowMazePage.down' },
  { id: 'left', rowStep: 0, colStep: -1, label: 'arrowMazePage.left' },
]

export const arrowDirectionOf = (id: unknown) => ARROW_DIRECTIONS.find((direction) => direction.id === id) ?? ARROW_DIRECTIONS[0]!
