/** A round of reversi, worth more the more pieces are turned and the clearer it ends. */
import { useBoardGame, type BoardResult } from '@/composables/useBoardGame'
import { countOf, leaderOf, reversi, REVERSI_SIZE } from '@/game-kit/rules/reversi'
import { t } from '@/utils/i18n'
import { reversiChooseMove } from './computer'

const A_TURNED_PIECE = 2
const DECIDED = 120
const A_PIECE_AHEAD = 7
const A_DRAW = 60
export const REVERSI_LEVEL_MULTIPLIERS: Record<string, number> = { easy: 1, normal: 1.18, hard: 1.36, expert: 1.58 }

/**
 * Looked up by the side that leads: 0 is a draw, 1 is black and a win, 2 is white and a loss. The
 * order must stay.
 */
const RESULTS: readonly BoardResult[] = ['draw', 'win', 'lose']

export const useReversi = () =>
  useBoardGame('reversi', {
    rules: reversi,
    first: () => t('reversiPage.black'),
    think({ cells }, level) {
      // No side is passed, so the computer plays its default, side 2, which is white.
      const cell = reversiChooseMove(cells, level)
      return cell === undefined ? undefined : { row: Math.floor(cell / REVERSI_SIZE), col: cell % REVERSI_SIZE }
    },
    timeUp: ({ cells }) => RESULTS[leaderOf(cells)]!,
    scoreOf({ position: { cells, turned }, levelId, mode, result }) {
      // One list per move, from both sides, so pieces the opponent turned count too.
      const points = A_TURNED_PIECE * turned.flat().length
      if (result === 'draw') return points + A_DRAW
      if (!result) return points
      // With 100 pieces turned and an end of 40 to 24 this is 200 + 120 + 112 = 432; against the
      // computer on hard, times 1.36, it rounds to 588.
      const sum = points + DECIDED + A_PIECE_AHEAD * Math.abs(countOf(cells, 1) - countOf(cells, 2))
      return mode === 'pve' ? Math.round(sum * (REVERSI_LEVEL_MULTIPLIERS[levelId] ?? 1)) : sum
    },
    opening: (mode) => (mode === 'friend' ? { difficulty: mode } : {}),
    figures: ({ position: { cells, moves, turned } }) => ({
      moves: moves.map(({ row, col, side }, i) => ({ row, col, player: side === 1 ? 'user' : 'ai', flipped: turned[i]!.length })),
      black_pieces: countOf(cells, 1),
      white_pieces: countOf(cells, 2),
    }),
  })
