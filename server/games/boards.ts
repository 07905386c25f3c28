/** Board games for two. Only the duck pays: whoever plays people wins the game and nothing else. */
import type { GameRows } from '../play/game-rows'

export default {
  connect_four: {
    line: ['点一列落子，先连成四个就赢', 'Drop a piece, and make four in a row'],
    about: [
      '棋子落到一列最下面的空位，横、竖、斜先连成四个的一方获胜。可以和小鸭下，也可以和朋友用一台手机下，或者凭房间码在线对战。',
      'Pieces fall as low as they can, and four in a row win. Play the duck, a friend on the same phone, or somebody online by a room code.',
    ],
    // Four in a row with the last piece.
    most: 540,
    fastest: 5,
    eggsPer100: 3,
    pays: ['win', 'draw'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
