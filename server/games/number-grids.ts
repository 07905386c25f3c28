/** Grids that are filled with digits. */
import type { GameRows } from '../play/game-rows'

export default {
  sudoku: {
    line: ['安静地填满每一格', 'Fill the grid in peace'],
    about: [
      '每行、每列、每宫里，每个数字只出现一次。从 4×4 开始，熟了再试 6×6 和 9×9。每道题只有一个答案，不用猜。',
      'Each row, column and box holds every digit once. Begin with 4×4, then try 6×6 and 9×9. Each board has exactly one solution.',
    ],
    // The largest board of an expert, as fast as fingers tap.
    most: 2550,
    fastest: 20,
    eggsPer100: 1,
    pays: ['win'],
    difficulty: 'high',
    since: '2026-12-25',
  },
} satisfies GameRows
