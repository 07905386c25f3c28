/** A round of one level: what an answer or a press does, what helps, and what it is worth. */
import { puzzle100BuildLevel } from './create'
import { puzzle100Difficulty, puzzle100DifficultyOfLevel } from './levels'
import { puzzle100SolveLights, puzzle100Toggle } from './lights'
import type { Puzzle100Round, Words } from './state'

/**
 * A refused move carries the very round that was given, so a caller can skip it by the event
 * alone.
 */
export interface Outcome {
  round: Puzzle100Round
  event: { type: 'ignored' | 'win' | 'wrong' | 'toggle' | 'fail'; optionId?: string; cellIndex?: number; explanation?: Words }
}
const ignored = (round: Puzzle100Round): Outcome => ({ round, event: { type: 'ignored' } })

/**
 * Lights start from the level's own state. A question has no lights and keeps 0 there, which
 * nothing reads as an answer.
 */
export function puzzle100NewRound(number: number): Puzzle100Round {
  const { levelNumber, kind, mechanism } = puzzle100BuildLevel(number)
  return {
    levelNumber,
    kind,
    phase: 'playing',
    selectedOptionId: '',
    wrongCount: 0,
    mechanismState: mechanism?.initialState ?? 0,
    mechanismMoves: [],
  }
}

export const puzzle100LightState = ({ mechanismState }: Puzzle100Round): number => mechanismState

/**
 * Counts every wrong answer, the same one given again included; whoever calls it must hold back
 * double taps. An unknown option, a light level or a finished round leaves all as it was.
 */
export function puzzle100ChooseOption(round: Puzzle100Round, optionId: string): Outcome {
  const { kind, options, answerId, explanation, difficultyId } = puzzle100BuildLevel(round.levelNumber)
  if (kind === 'mechanism' || round.phase !== 'playing' || !options.some(({ id }) => id === optionId)) return ignored(round)
  if (optionId === answerId)
    return { round: { ...round, selectedOptionId: optionId, phase: 'won' }, event: { type: 'win', optionId, explanation } }
  const wrongCount = round.wrongCount + 1
  // The new count is compared, so with three mistakes allowed the third one ends the round and not
  // the fourth.
  const isOver = wrongCount >= puzzle100Difficulty(difficultyId).maxMistakes
  return {
    round: { ...round, selectedOptionId: optionId, wrongCount, phase: isOver ? 'failed' : 'playing' },
    event: { type: isOver ? 'fail' : 'wrong', optionId },
  }
}

/** The last press may still win. */
export function puzzle100PressCell(round: Puzzle100Round, index: number): Outcome {
  // The round holds only the level number, and the level is built anew from it. This relies on the
  // same number giving the same level each time.
  const { mechanism } = puzzle100BuildLevel(round.levelNumber)
  const cellIndex = Math.floor(index)
  if (!mechanism || round.phase !== 'playing') return ignored(round)
  const mechanismState = puzzle100Toggle(round.mechanismState, mechanism.size, cellIndex)
  // A press on the board flips at least its own light, so an unchanged state means that the index
  // lay outside. Such a press must not use up a move.
  if (mechanismState === round.mechanismState) return ignored(round)
  const mechanismMoves = [...round.mechanismMoves, cellIndex]
  const isSolved = mechanismState === mechanism.goalState
  // The goal is looked at before the limit, so a solving press wins even when it is the last one
  // allowed.
  const isOver = !isSolved && mechanismMoves.length >= mechanism.maximumMoves
  return {
    round: { ...round, mechanismState, mechanismMoves, phase: isSolved ? 'won' : isOver ? 'failed' : 'playing' },
    event: { type: isSolved ? 'win' : isOver ? 'fail' : 'toggle', cellIndex },
  }
}

export type Puzzle100Hint = { type: 'mechanism'; cellIndex: number; text: Words } | { type: 'choice'; optionId: string; text: Words }

/**
 * Only looks up the help and changes nothing; counting the hints is left to the caller. For a
 * question the hint is the right option itself.
 */
export function puzzle100FindHint(round: Puzzle100Round): Puzzle100Hint | undefined {
  const { mechanism, answerId, tip: text } = puzzle100BuildLevel(round.levelNumber)
  if (round.phase !== 'playing') return undefined
  if (!mechanism) return { type: 'choice', optionId: answerId, text }
  // Solved from the lights as they are now, so the hint also fits after wrong presses. Only the
  // first press is given, and an empty solution gives no hint.
  const [cellIndex] = puzzle100SolveLights(round.mechanismState, mechanism.size)
  return cellIndex === undefined ? undefined : { type: 'mechanism', cellIndex, text }
}

interface Played {
  levelNumber: number
  timeLeft: number
  hintsUsed?: number
  wrongCount?: number
  /** Presses more than needed. */
  extraMoves?: number
}

/**
 * Negative counts are taken as 0, so they cannot add points. The parts are returned beside the
 * score.
 */
export function puzzle100Score({ levelNumber, timeLeft, hintsUsed = 0, wrongCount = 0, extraMoves = 0 }: Played) {
  const row = puzzle100DifficultyOfLevel(levelNumber)
  const baseScore = row.baseScore + levelNumber * row.levelBonus
  const timeBonus = Math.max(0, Math.floor(timeLeft)) * row.timeBonus
  const penalties =
    Math.max(0, hintsUsed) * row.hintPenalty + Math.max(0, wrongCount) * row.wrongPenalty + Math.max(0, extraMoves) * row.movePenalty
  // However high the penalties, 100 points remain.
  const score = Math.max(100, Math.round(baseScore + timeBonus - penalties))
  // The best to be had: the whole time left and no penalty. With 1210 as the maximum, three stars
  // begin at 1089 and two at 847.
  const maximumScore = baseScore + row.time * row.timeBonus
  const ratio = score / maximumScore
  return { score, stars: ratio >= 0.9 ? 3 : ratio >= 0.7 ? 2 : 1, maximumScore, baseScore, timeBonus, penalties }
}
