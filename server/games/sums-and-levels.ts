/** Sums, riddles and levels that one solves alone against the clock. */
import type { GameRows } from '../play/game-rows'

export default {
  twenty_four: {
    line: ['四张牌，算出 24 点', 'Four cards, make 24'],
    about: [
      '用加减乘除和括号，把四张牌算成 24，每张牌只用一次。想不出来就看提示，越快算出来分数越高。',
      'Make 24 of four cards with plus, minus, times, divided by and brackets, each card once. Stuck? Take a hint. Speed scores more.',
    ],
    // The hardest hand without a second lost.
    most: 1374,
    fastest: 3,
    eggsPer100: 1.8,
    pays: ['win'],
    hintsSolve: true,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  brain_levels: {
    line: ['三十关，换个想法就过', 'Thirty levels, each with a trick'],
    about: [
      '每一关都有个小机关：点、拖、划、摇，有时什么都别动。全部过关，越快分数越高。',
      'Each level has a trick: tap, drag, swipe, shake, or leave it all alone. Clear them all. Speed scores more.',
    ],
    // Some levels want to be waited for.
    most: 1036,
    fastest: 40,
    eggsPer100: 1.3,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  puzzle_100: {
    line: ['一百关谜题，一关一道', 'A hundred levels, one riddle each'],
    about: [
      '推算数字、观察图案、点亮灯阵，解开一关就打开下一关。越快、越少失误，分数和星星越多。',
      'Numbers, pictures and lights: solve a riddle and the next level opens. Quick and right scores more, with up to three stars.',
    ],
    // The last level without a second lost. The odd one out is found at a glance.
    most: 1210,
    fastest: 0.5,
    // A level is quickly solved and never changes, so none pays more than three.
    eggsPer100: 1,
    mostEggs: 3,
    pays: ['win'],
    paysOnceFor: ['level_id'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
