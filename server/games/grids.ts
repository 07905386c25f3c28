/** Games on a grid in which things fly out or fall in. */
import type { GameRows } from '../play/game-rows'

export default {
  arrow_maze: {
    line: ['点一枚箭头，路上没挡就飞走', 'Tap an arrow; with a free way it flies off'],
    about: [
      '每枚箭头只朝自己指的方向飞，前面有别的箭头就走不了。想好先后，在时间和点击次数用完之前让它们全部离场。',
      'Each arrow flies only the way it points, and not through others. Find the order in which all of them get out before time or taps run out.',
    ],
    // The largest board without a tap in vain, and nearly all of its time to spare.
    most: 1520,
    fastest: 6,
    eggsPer100: 1.5,
    since: '2026-12-23',
  },
  falling_blocks: {
    line: ['接住落下的方块，拼满整行', 'Fill whole rows with what falls'],
    about: [
      '方块一块接一块往下落，移一移、转一转，拼满一整行就消掉。时间到之前消够目标就赢，别让它们堆到顶。',
      'Pieces sink one after the other. Move and turn them: a row that is full goes. Clear enough of them in time, and never let them pile up to the top.',
    ],
    // Twenty rows on the highest grid, four at a time, each piece dropped from the top.
    most: 7000,
    fastest: 40,
    eggsPer100: 0.6,
    difficulty: 'medium',
    since: '2026-12-23',
  },
} satisfies GameRows
