/** Quiet boards that one plays alone against the clock. */
import type { GameRows } from '../play/game-rows'

export default {
  minesweeper: {
    line: ['数字会说话，避开每一个雷', 'Numbers tell where the mines are'],
    about: [
      '数字告诉你周围藏着几个雷。翻开所有安全的格子就赢，拿不准的地方先做个标记。第一格一定安全。',
      'Each number tells how many mines lie around it. Open every safe cell to win, and flag what you are not sure of. The first cell is always safe.',
    ],
    // The largest field with one tap and all of its time to spare.
    most: 2120,
    fastest: 6,
    eggsPer100: 1.3,
    pays: ['win'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
