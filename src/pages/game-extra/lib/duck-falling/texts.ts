import { defineTexts } from '@/utils/i18n'

defineTexts({
  duckFallingPage: {
    title: ['小鸭落块', 'Duck blocks'],
    say: ['左右滑移动，点一下转身', 'Swipe to move, tap to turn'],
    sub: ['消满 10 行就赢', 'Clear ten rows to win'],
    subNote: ['往下滑直接落到底，有些方块带着惊喜', 'Swipe down to drop. Some carry a surprise'],

    linesLabel: ['消行', 'Rows'],
    nextLabel: ['下一块', 'Next'],
    levelLabel: ['等级', 'Level'],
    piecesLabel: ['方块', 'Pieces'],
    bestLabel: ['最佳', 'Best'],

    targetFmt: ['还差 {n} 行', '{n} {n:row|rows} to go'],
    onEgg: ['带金蛋的那行多得 40 分', 'Egg row: 40 more'],
    onBomb: ['炸弹落地，清掉周围', 'The bomb clears around it'],
    onSpeed: ['火箭落得快，消行分更高', 'Rocket rows pay more'],

    resultWinTitle: ['10 行都消掉了', 'All ten rows cleared'],
    resultLoseTitle: ['堆到顶了', 'Piled to the top'],
    resultWin: ['一共用了 {n} 块', 'With {n} {n:piece|pieces}'],
    resultLose: ['消了 {lines} 行，下次先填下面的空', '{lines} {lines:row|rows}. Fill the gaps below first'],

    quitTitle: ['不玩这局了？', 'Leave this round?'],
    quitContent: ['这局按现在的分结算', 'It is settled with the points you have'],
    quitConfirm: ['离开', 'Leave'],
    quitCancel: ['接着玩', 'Go on'],

    rulesText: [
      '方块自己往下落。左右滑一次移一格，点一下转身，往下滑直接落到底。\n拼满一行就消掉，消满 10 行就赢；新方块放不下，就输了。\n有的方块带着东西：金蛋那行多得 40 分，炸弹落地清掉周围一圈，火箭落得快、消行分是 1.5 倍。\n消得越多，落得越快。',
      'Pieces sink by themselves. A swipe to the side moves them one column, a tap turns them, a swipe down drops them.\nA full row goes, and ten of them win. When a new piece finds no room, the round is lost.\nSome carry something: a row with an egg is worth 40 more, a bomb clears all around it, a rocket falls fast and its rows pay half as much again.\nThe more rows you clear, the faster pieces sink.',
    ],
  },
})
