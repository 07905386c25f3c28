/** Idioms, characters and riddles. */
import type { GameRows } from '../play/game-rows'

export default {
  idiom_chain: {
    line: ['接上最后一个字', 'Go on with the last character'],
    about: [
      '一分钟里接成语、猜成语、找出长得像的字，也可以三种轮着来。连着答对，分数越来越高。',
      'A minute of idioms: go on with the last character, solve riddles, spot look-alikes, or play all three in turn. Streaks score more.',
    ],
    // A right answer each 1.1 seconds.
    most: 10_800,
    // One each two seconds.
    best: 6000,
    fastest: 60,
    eggsPer100: 0.25,
    difficulty: 'high',
    since: '2026-12-25',
  },
} satisfies GameRows
