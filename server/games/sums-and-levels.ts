/** Sums, riddles and levels that one solves alone against the clock. */
import type { GameRows } from '../play/game-rows'

export default {
  twenty_four: {
    line: ['四张牌，算出二十四', 'Four cards, make 24'],
    about: [
      '用加减乘除和括号，把四张牌算成 24，每张牌只用一次。想不出来就看提示，越快算出来分数越高。',
      'Make 24 of four cards with plus, minus, times, divided by and brackets, each card once. Stuck? Take a hint. Speed scores more.',
    ],
    // The hardest hand without a second lost.
    most: 1374,
    fastest: 3,
    eggsPer100: 1.8,
    pays: ['win'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
