/** Games of numbers that slide, and of pipes that turn. */
import type { GameRows } from '../play/game-rows'

export default {
  grid_puzzle: {
    line: ['推着数字走，从 1 排到最后', 'Slide the numbers into order'],
    about: [
      '只有一个空格，点它旁边的数字，数字就滑进去。在时间用完之前按顺序排好就赢了，走得越少、剩的时间越多，分数越高。',
      'One cell is free: tap a number beside it and it slides in. Put them in order before the time is up. Few moves and time to spare score more.',
    ],
    // The largest tray in fewer moves than it was mixed with, and nearly all of its time to spare.
    most: 2620,
    fastest: 5,
    eggsPer100: 1,
    difficulty: 'medium',
    since: '2026-12-23',
  },
  jiugongge: {
    line: ['不限时的数字滑块，慢慢排', 'Slide the numbers, with no clock to beat'],
    about: [
      '点空格旁边的数字，让它们从 1 起按顺序站好。没有时间限制，三种大小随时换。',
      'Tap the numbers beside the free cell until they stand in order. There is no time limit, and three sizes to choose from.',
    ],
    most: 270,
    // The smallest tray, without a detour.
    best: 190,
    fastest: 3,
    eggsPer100: 8,
    countsParts: true,
    since: '2026-12-23',
  },
  puzzle: {
    line: ['把彩色方块排成一道彩虹', 'Slide the colours into a rainbow'],
    about: [
      '每个数字有自己的颜色，排好了就是一道彩虹。三关从小到大，一关一关往上玩。',
      'Each number has its colour, and in order they make a rainbow. Three levels, each larger than the last.',
    ],
    most: 2400,
    fastest: 5,
    eggsPer100: 0.7,
    since: '2026-12-23',
  },
  number_merge: {
    line: ['把一样的数字推到一起', 'Push equal numbers together'],
    about: [
      '往一个方向滑，所有数字一起走，两个一样的碰到就合成一个。时间到之前合出目标数字就赢了。',
      'Swipe, and all numbers move together. Two equal ones that meet become one. Make the target number before the time is up.',
    ],
    // The highest target, with many large numbers beside it.
    most: 16_000,
    fastest: 60,
    eggsPer100: 0.6,
    difficulty: 'medium',
    since: '2026-12-23',
  },
  pipe_connect: {
    line: ['转一转水管，把彩虹引回家', 'Turn the pipes and lead the rainbow home'],
    about: [
      '点一下水管，它就转四分之一圈。让每一格都亮起来就赢了，转得越少越好。',
      'Tap a pipe and it makes a quarter turn. Light up every cell to win, with as few turns as you can.',
    ],
    most: 1480,
    fastest: 5,
    eggsPer100: 1,
    since: '2026-12-23',
  },
} satisfies GameRows
