/** Games against the duck with dice, hidden pieces or a lesson. */
import type { GameRows } from '../play/game-rows'

export default {
  dark_chess: {
    line: ['翻开棋子，大的吃小的', 'Turn pieces up, and take the weaker ones'],
    about: [
      '三十二颗象棋子全部扣着，每次翻开一颗，或者走一步自己的棋。大的吃小的，兵却能吃将。炮要隔着棋子跳过去吃。对手是小鸭，有四种难度。',
      'All thirty-two pieces lie face down. Turn one up, or move one of your own. The strong take the weak, but soldiers take the general, and cannons jump. You play the duck, on four levels.',
    ],
    // All pieces turned up and all but one taken, in 940 moves: ten minutes hold no more.
    most: 4300,
    // The same in 300.
    best: 2370,
    fastest: 60,
    eggsPer100: 0.8,
    countsParts: true,
    pays: ['win', 'draw'],
    difficulty: 'medium',
    since: '2026-12-25',
  },
  go_capture: {
    line: ['堵住白棋最后一口气，把它提走', "Fill white's last free point, and take it"],
    about: [
      '学围棋先学吃子：把一块白棋旁边的空点全部堵住，它就被提走。白棋不还手，慢慢看清楚再下。棋盘有大有小，从提两子到提五子。',
      'Go begins with taking stones: fill every free point beside a white group, and it leaves the board. White never answers, so take your time. Boards grow from two stones to five.',
    ],
    // The largest board, with the stones in its corners taken first. Up to three stones solve it, at once for whoever knows where, so
    // it brings little.
    most: 11_000,
    fastest: 1,
    eggsPer100: 0.05,
    countsParts: true,
    pays: ['win'],
    since: '2026-12-25',
  },
  flying_chess: {
    line: ['掷骰子，先飞到奖杯就赢', 'Roll the die, and be first at the trophy'],
    about: [
      '和狐狸、熊猫、企鹅轮流掷骰子，先飞完五十五格的人赢。路上有顺风、逆风、护盾，还能和前面的对手换位，落后了也别急。',
      'Take turns to roll with the fox, the panda and the penguin; the first to fly fifty-five cells wins. Winds, shields and swaps on the way give everybody another chance.',
    ],
    // A race with many setbacks. It is luck, so it brings little.
    most: 2200,
    fastest: 15,
    eggsPer100: 0.5,
    countsParts: true,
    pays: ['win'],
    since: '2026-12-25',
  },
} satisfies GameRows
