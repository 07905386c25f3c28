/*
 * Defines the page's texts as the module loads, each as a pair with Chinese first and English
 * second. It exports nothing, so it has to be imported for that effect.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({
  connectFourPage: {
    title: ['四子棋', 'Connect four'],
    say: ['点一列落子，先连成四个就赢', 'Tap a column. Four in a row win'],
    rulesText: [
      '两个人轮流往一列里放棋子，棋子会落到最下面的空位。横、竖、斜先连成四个的一方获胜，棋盘满了还没人连成就是平局。红方先行。和小鸭下或两人同玩，一局最多 15 分钟，时间到了不分胜负。',
      'Take turns dropping a piece into a column, where it falls as low as it can. Four in a row win, across, down or diagonally; a full board is a draw. Red begins. Against the duck or a friend beside you a game lasts 15 minutes at most; when the time is up, nobody has won.',
    ],
    red: ['红方', 'Red'],
    white: ['白方', 'White'],
    row: ['四子连线', 'Four in a row'],
    full: ['这一列满了', 'This column is full'],
  },
})
