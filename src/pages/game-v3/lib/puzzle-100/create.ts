/** The hundred levels. Each is made once and kept: it is asked for at every tap. */
import { puzzle100BuildBrain } from './brain'
import { PUZZLE_100_LEVEL_COUNT, puzzle100DifficultyOfLevel } from './levels'
import { puzzle100BuildMechanism } from './lights'
import type { Puzzle100Level } from './state'
import { puzzle100BuildVisual } from './visual'

const BUILDERS = [puzzle100BuildBrain, puzzle100BuildVisual, puzzle100BuildMechanism]
const made = new Map<number, Puzzle100Level>()

/** What is no number counts as `otherwise`. */
export function clampLevel(level: unknown, otherwise = 1): number {
  const number = Math.floor(Number(level))
  return Math.min(PUZZLE_100_LEVEL_COUNT, Math.max(1, Number.isNaN(number) ? otherwise : number))
}

export function puzzle100BuildLevel(number: number): Puzzle100Level {
  const levelNumber = clampLevel(number)
  const knownLevel = made.get(levelNumber)
  if (knownLevel) return knownLevel
  const difficulty = puzzle100DifficultyOfLevel(levelNumber)
  // The kinds take turns.
  const build = BUILDERS[(levelNumber - 1) % BUILDERS.length]!
  const id = `puzzle-100-${String(levelNumber).padStart(3, '0')}`
  const level = { id, levelNumber, difficultyId: difficulty.id, ...build(levelNumber, difficulty) }
  made.set(levelNumber, level)
  return level
}
