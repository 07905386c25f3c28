/** Games of bringing three of a kind together. */
import type { GameRows } from '../domain/game-rows'

export default {
  match3: {
    line: ['换一换位置，三个一样的就消掉', 'Swap two to line up three of a kind'],
    about: [
      '换两个相邻的图案，三个以上一样的排成一排就消掉，上面的落下来还会接着消。步数用完之前收集够目标就赢了，一次消得越多，分数越高。',
      'Swap two neighbours: three or more of a kind in a line go, and what falls may line up again. Gather what is asked for before your moves run out. The more at once, the higher the score.',
    ],
    // One long chain can bring thousands: the luckiest of many perfect rounds stayed below this.
    most: 25_000,
    fastest: 20,
    eggsPer100: 0.35,
    difficulty: 'medium',
    since: '2026-12-23',
    showsProducts: true,
  },
} satisfies GameRows
