/*
 * Hands the gomoku page's texts to defineTexts as the module loads, and exports nothing. Each text
 * is a pair, Chinese first and then English, and a placeholder such as {n} has to stand in both.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({
  gomokuPage: {
    title: ['五子棋', 'Gomoku'],
    say: ['点交叉点落子，先连成五个就赢', 'Five in a row on the grid win'],
    rulesText: [
      '黑白双方轮流在交叉点上落子，黑棋先行。横、竖、斜先连成五个或更多的一方获胜，棋盘下满了还没人连成就是平局。和小鸭下或两人同玩，一局最多 15 分钟，时间到了不分胜负。',
      'Take turns on the points of the grid; black begins. Five or more in a row win, across, down or diagonally, and a full board is a draw. Against the duck or a friend beside you a game lasts 15 minutes at most; when the time is up, nobody has won.',
    ],
    black: ['黑棋', 'Black'],
    white: ['白棋', 'White'],
    row: ['五子连珠', 'Five in a row'],
    size: ['{n} 路', '{n} lines'],
    taken: ['这里已经有棋子了', 'There is a stone already'],
  },
})
