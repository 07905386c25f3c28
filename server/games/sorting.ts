/** Games of things that are put in order: colours, water, screws, drawers. */
import type { GameRows } from '../domain/game-rows'

export default {
  color_sort: {
    line: ['把同色的球倒进同一个瓶子', 'Pour each colour into a bottle of its own'],
    about: [
      '点一个瓶子，再点另一个，顶上同色的球就倒过去。每种颜色各占一瓶就赢了。不限时，倒错了随时撤回。',
      'Tap a bottle, then another, and the colour on top moves over. You win when each colour has its own bottle. No clock to beat, and every pour can be taken back.',
    ],
    // Nine colours in no more moves than the reference.
    most: 1550,
    fastest: 5,
    eggsPer100: 1,
    since: '2026-12-23',
  },
  water_sort: {
    line: ['把同色的水倒进同一根试管', 'Pour each colour into a tube of its own'],
    about: [
      '点一根试管，再点另一根，顶层同色的水就倒过去。每种颜色各占一根就赢了。不限时，步数越少分数越高。',
      'Tap a tube, then another, and the colour on top flows over. You win when each colour has its own tube. No clock to beat; few moves score more.',
    ],
    // Ten colours in no more moves than it took to mix them.
    most: 1620,
    fastest: 5,
    eggsPer100: 1,
    since: '2026-12-23',
  },
} satisfies GameRows
