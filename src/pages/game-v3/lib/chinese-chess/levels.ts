/**
 * The four difficulties: an endgame each, which red can force, and how well the duck defends it. A program that plays as beginners do
 * wins the first four times in five, the second every fourth time, the third every sixth, and the last hardly ever.
 */
import type { TextKey } from '@/utils/i18n'
import { boardFrom, type Board } from './rules'

interface Endgame {
  id: string
  /** The key of its name. */
  name: TextKey
  board: Board
}

export interface ChessLevel {
  id: string
  name: TextKey
  icon: string
  /** Seconds. */
  time: number
  hints: number
  /** Of both sides together. Whoever wins in fewer earns more. */
  moveTarget: number
  baseScore: number
  /** How long the duck seems to think, and how often it plays by chance. */
  thinkMs: number
  randomness: number
  endgame: Endgame
}

export const CHESS_LEVELS: ChessLevel[] = [
  {
    id: 'easy',
    name: 'gameKit.easy',
    icon: 'smile',
    time: 240,
    hints: 5,
    moveTarget: 15,
    baseScore: 400,
    thinkMs: 420,
    randomness: 0.7,
    endgame: {
      id: 'easy_rook_guard',
      name: 'chessPage.twoRooks',
      board: boardFrom([
        '. . . bA bK . . . .',
        '. . . . bA . . . .',
        '. . . . . . . . .',
        '. . . . . . . . .',
        '. . . . . . . . .',
        '. . . . . . . . .',
        'rR . . . . . . . .',
        '. . . . . . . . .',
        '. . . . . . . . .',
        '. . . rK . . . . rR',
      ]),
    },
  },
  {
    id: 'normal',
    name: 'gameKit.medium',
    icon: 'fire',
    time: 360,
    hints: 4,
    moveTarget: 15,
    baseScore: 500,
    thinkMs: 330,
    randomness: 0.2,
    endgame: {
      id: 'normal_rook_horse',
      name: 'chessPage.rookHorse',
      board: boardFrom([
        '. . . bK . . . . .',
        '. . . . bA . . . .',
        '. . . . . bA . . .',
        '. . . . . . . . .',
        '. . . . . . . . .',
        '. . . . . rH . . .',
        'rR . . . . . . . .',
        '. . . . . . . . .',
        '. . . . . . . . .',
        '. . . . rK . . . .',
      ]),
    },
  },
  {
    id: 'hard',
    name: 'gameKit.hard',
    icon: 'crown',
    time: 480,
    hints: 3,
    moveTarget: 20,
    baseScore: 650,
    thinkMs: 260,
    randomness: 0,
    endgame: {
      id: 'hard_four_pieces',
      name: 'chessPage.fourPieces',
      board: boardFrom([
        '. . . bK . bA bE . .',
        '. . . . . . . . .',
        '. . . bA bE . . . .',
        '. . . . . . . . rP',
        'bH . . . . . . . .',
        '. . . rR . . . rC .',
        '. . . . . . . . .',
        '. . . . . . . rR .',
        '. . bP . . . . . .',
        '. . . rK . . . . .',
      ]),
    },
  },
  {
    id: 'expert',
    name: 'gameKit.expert',
    icon: 'skull',
    time: 600,
    hints: 2,
    moveTarget: 25,
    baseScore: 800,
    thinkMs: 210,
    randomness: 0,
    endgame: {
      id: 'expert_three_kinds',
      name: 'chessPage.threeKinds',
      board: boardFrom([
        '. . rR . . bA bE . .',
        'rC . . . bK . . . .',
        '. . . . . bA . . .',
        '. . . . . . . . .',
        '. . . rH . . . . .',
        '. . . . . . . . .',
        '. . . . . . . . bR',
        '. . . . . . . . .',
        '. . . . . . . . .',
        '. . . rK . . . . .',
      ]),
    },
  },
]

export const chessLevelOf = (id: string): ChessLevel => CHESS_LEVELS.find((level) => level.id === id) ?? CHESS_LEVELS[1]!
