/** Board games for two. Only the duck pays: whoever plays people wins the game and nothing else. */
import type { GameRows } from '../play/game-rows'

export default {
  connect_four: {
    line: ['点一列落子，先连成四个就赢', 'Drop a piece, and make four in a row'],
    about: [
      '棋子落到一列最下面的空位，横、竖、斜先连成四个的一方获胜。可以和小鸭下，也可以和朋友用一台手机下，或者凭房间码在线对战。赢小鸭或下平了有金蛋，和别人下没有。',
      'Pieces fall as low as they can, and four in a row win. Play the duck, a friend on the same phone, or somebody online by a room code. Wins and draws against the duck earn gold eggs, games with people do not.',
    ],
    // Four in a row with the last piece.
    most: 540,
    fastest: 5,
    eggsPer100: 3,
    pays: ['win', 'draw'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
  gomoku: {
    line: ['和小鸭下一盘，先连成五个就赢', 'Five in a row, against the duck'],
    about: [
      '黑白双方轮流在交叉点上落子，横、竖、斜先连成五个的一方获胜。棋盘有 9 路、13 路和 15 路，对手可以是小鸭、身边的朋友，也可以是凭房间码来的人。赢小鸭或下平了有金蛋，和别人下没有。',
      'Black and white take turns on the points of the grid, and five in a row win. Three board sizes, against the duck, a friend beside you, or somebody online by a room code. Wins and draws against the duck earn gold eggs, games with people do not.',
    ],
    // The largest board, full but for the point that wins.
    most: 2370,
    fastest: 25,
    eggsPer100: 2,
    pays: ['win', 'draw'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
  reversi: {
    line: ['两头夹住，中间的都翻成你的', 'Shut pieces in, and they turn to your colour'],
    about: [
      '每一步都要夹住对方的棋子，夹在中间的全部翻成你的颜色。没有地方可下就跳过，谁都下不了时，棋子多的一方获胜。可以和小鸭下，也可以和朋友下。赢小鸭或下平了有金蛋，和别人下没有。',
      'Each move must shut in pieces of the other colour, which turn to yours. Whoever cannot move is skipped, and in the end the larger colour wins. Play the duck or a friend. Wins and draws against the duck earn gold eggs, games with people do not.',
    ],
    // All pieces but a few, on the hardest level.
    most: 1800,
    fastest: 12,
    eggsPer100: 2,
    pays: ['win', 'draw'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
