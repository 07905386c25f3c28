/** How the computer plays dark chess: it weighs each action by what follows at once, and on the harder levels by the answer to it. */
import type { Random } from '@/game-kit/rules/random'
import { darkChessLevelOf, type Faction } from './levels'
import {
  DARK_CHESS_COLS,
  DARK_CHESS_ROWS,
  darkChessAllActions,
  darkChessApplyAction,
  darkChessMaterial,
  opponentOf,
  type DarkChessAction,
  type DarkChessState,
} from './rules'

interface RankedAction {
  action: DarkChessAction
  score: number
  /** With the other side's best answer taken off. */
  searchScore?: number
}

/** How many of the best actions are looked at, and how much the answer to them counts. */
const LOOKS = { near: { count: 10, weight: 0.58 }, far: { count: 12, weight: 0.72 } }

const worthOf = (action: DarkChessAction): number => {
  if (action.type === 'move') {
    const { from, to, capture, targetValue } = action
    const isStep = Math.abs(from.row - to.row) + Math.abs(from.col - to.col) === 1
    return (capture ? 120 + targetValue : 0) + (isStep ? 10 : 0)
  }
  const { row, col } = action
  return 34 + 8 * (Math.min(row, DARK_CHESS_ROWS - 1 - row) + Math.min(col, DARK_CHESS_COLS - 1 - col))
}

function scoreAfter(next: DarkChessState | undefined, action: DarkChessAction, faction: Faction): number {
  if (!next) return -Infinity
  const lead = darkChessMaterial(next, faction) - darkChessMaterial(next, opponentOf(faction))
  const answers = darkChessAllActions(next)
  const threat = Math.max(0, ...answers.map((one) => (one.type === 'move' ? one.targetValue : 0)))
  return 0.7 * lead + 0.8 * answers.length - 0.55 * threat + (next.winner === faction ? 5000 : 0) + worthOf(action)
}

export const darkChessActionScore = (state: DarkChessState, action: DarkChessAction, faction: Faction): number =>
  scoreAfter(darkChessApplyAction(state, action), action, faction)

/** The best first. */
export const darkChessRankActions = (state: DarkChessState, faction: Faction = state.turn): RankedAction[] =>
  darkChessAllActions(state, faction)
    .map((action) => ({ action, score: darkChessActionScore(state, action, faction) }))
    .sort((one, other) => other.score - one.score)

export function darkChessChooseAction(
  state: DarkChessState,
  faction: Faction = 'black',
  difficulty = 'normal',
  random: Random = Math.random,
): DarkChessAction | undefined {
  const { randomness, searchDepth } = darkChessLevelOf(difficulty)
  const actions = darkChessAllActions(state, faction)
  if (actions.length && randomness > 0 && random() < randomness) return actions[Math.floor(random() * actions.length)]
  const ranked = darkChessRankActions(state, faction)
  if (searchDepth <= 1) return ranked[0]?.action

  const { count, weight } = searchDepth >= 3 ? LOOKS.far : LOOKS.near
  const weigh = ({ searchScore, score }: RankedAction) => searchScore ?? score
  return ranked
    .slice(0, count)
    .map((one): RankedAction => {
      const next = darkChessApplyAction(state, one.action)
      if (!next || next.over) return one
      return { ...one, searchScore: one.score - (darkChessRankActions(next)[0]?.score ?? 0) * weight }
    })
    .sort((one, other) => weigh(other) - weigh(one))[0]?.action
}
