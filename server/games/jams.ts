/** Games in which things stand in each other's way. */
import type { GameRows } from '../play/game-rows'

export default {
  parking_jam: {
    line: ['把别的车挪开，让小鸭开出去', 'Clear the way, and let the duck drive out'],
    about: [
      '车只能前后移动，拖一下就开到头。把挡路的车一辆辆挪开，让小鸭的红车从右边出口开出去。步数越少、剩的时间越多，分数越高。',
      "Cars only go forwards and backwards. Move them aside, one by one, until the duck's red car can leave at the right. Few moves and time to spare score more.",
    ],
    // The hardest car park in as few moves as it takes, and all of its time to spare.
    most: 2020,
    fastest: 4,
    eggsPer100: 1,
    paysOnceFor: ['level_id'],
    difficulty: 'medium',
    since: '2026-12-23',
  },
  sokoban: {
    line: ['把箱子推到圆点上，只能推不能拉', 'Push the boxes home; you can never pull'],
    about: [
      '小鸭一次推一个箱子，箱子后面要有空位。四个难度，每个 12 关，后一半每次都不一样。步数越少、剩的时间越多，分数越高。',
      'The duck pushes one box at a time, and only where there is room behind it. Four difficulties with 12 levels each, half of them new every time. Few steps and time to spare score more.',
    ],
    // The shortest of the hardest levels, and all of its time to spare.
    most: 1700,
    fastest: 3,
    eggsPer100: 1,
    paysOnceFor: ['level_id'],
    difficulty: 'medium',
    since: '2026-12-23',
  },
} satisfies GameRows
