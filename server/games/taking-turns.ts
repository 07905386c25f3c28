/** Games against the duck with dice, hidden pieces or a lesson. */
import type { GameRows } from '../play/game-rows'

export default {
  dark_chess: {
    line: ['翻开棋子，大的吃小的', 'Turn pieces up, and take the weaker ones'],
    about: [
      '三十二颗象棋子全部扣着，每次翻开一颗，或者走一步自己的棋。大的吃小的，兵却能吃将。炮要隔着棋子跳过去吃。对手是小鸭，有四种难度。',
      'All thirty-two pieces lie face down. Turn one up, or move one of your own. The strong take the weak, but soldiers take the general, and cannons jump. You play the duck, on four levels.',
    ],
    // All pieces turned up and all but one taken, in 300 moves.
    most: 2370,
    fastest: 60,
    eggsPer100: 0.8,
    countsParts: true,
    pays: ['win', 'draw'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
