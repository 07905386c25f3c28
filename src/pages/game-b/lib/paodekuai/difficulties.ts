/** How well the computer plays, and what a round is worth. */
import { leftToRivals, playedBy, type PaodekuaiRound } from './round'

export const DIFFICULTIES = [
  { id: 'novice', name: 'difficultyNovice', note: 'difficultyNoviceNote', icon: 'smile', points: 40, seconds: 240, thinkMs: 380 },
  { id: 'steady', name: 'difficultySteady', note: 'difficultySteadyNote', icon: 'think', points: 55, seconds: 300, thinkMs: 460 },
  { id: 'sharp', name: 'difficultySharp', note: 'difficultySharpNote', icon: 'lion', points: 70, seconds: 360, thinkMs: 540 },
] as const
export type DifficultyId = (typeof DIFFICULTIES)[number]['id']

export const difficultyOf = (id: string) => DIFFICULTIES.find((difficulty) => difficulty.id === id) ?? DIFFICULTIES[0]

export const HINTS = 3

export const scoreOf = (round: PaodekuaiRound): number =>
  round.winner === 0 ? Math.min(2000, leftToRivals(round) * difficultyOf(round.difficulty).points) : Math.min(120, 6 * playedBy(round, 0))
