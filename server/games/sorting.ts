/** Games of things that are put in order: colours, water, screws, drawers. */
import type { GameRows } from '../play/game-rows'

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
  screw_puzzle: {
    line: ['拆下螺丝，把挡板一层层拿走', 'Take out the screws, plate by plate'],
    about: [
      '没被压住的螺丝，点一下再点同色的槽，就拆下来了。一块板的螺丝拆完，它就松了，可以拿走，露出下面的螺丝。',
      'Tap a screw that nothing covers, then the slot of its colour, and it is out. A plate without screws is loose: take it away, and see what lies below.',
    ],
    // The two hardest boards without a step too many, and all of the time to spare.
    most: 2000,
    fastest: 3,
    eggsPer100: 1,
    paysOnceFor: ['level_id'],
    since: '2026-12-23',
  },
  tidy_master: {
    line: ['把东西都装进箱子里', 'Fit everything into the case'],
    about: [
      '行李箱、抽屉和冰箱各有 20 关。把托盘里的东西拖进格子，放下就不能再挪，全部装好就赢了。后面的关卡还要分类摆放。',
      'A suitcase, a drawer and a fridge, 20 levels each. Drag the things from the tray into the grid, where they stay. You win when all are in. Later levels want them sorted, too.',
    ],
    // Nine large things at the first attempt, and nearly all of the time to spare.
    most: 1220,
    fastest: 4,
    eggsPer100: 1.2,
    paysOnceFor: ['scene', 'level_no'],
    since: '2026-12-23',
  },
} satisfies GameRows
