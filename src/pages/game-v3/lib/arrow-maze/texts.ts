/*
 * Registers the words of the maze, each as a pair with Chinese first and English second. The
 * levels name their directions by full keys such as 'arrowMazePage.up', while the round adds the
 * prefix itself and passes the values for its notices. Renaming a key here means changing those
 * places too.
 */
import { defineTexts } from '@/utils/i18n'

// Names in braces must match the values passed, in both languages: way 'Left', n 3 and all 8 give
// 'Left and away: 3 of 8'. Rows and columns arrive already counted from 1, so a blocker at row 0,
// column 2 reads 'Row 1, column 3'. The edge variant of the hint is for an arrow with no cell to
// cross. The keys cleared, timeout and move_limit are spelled like the endings of a round.
defineTexts({
  arrowMazePage: {
    title: ['箭头离场', 'Arrow maze'],
    boardSize: ['{cols}×{rows} · {level}', '{cols}×{rows} · {level}'],

    say: ['选择难度后，点击箭头尝试离场', 'Tap one whose way is free'],
    difficultyNote: ['观察箭头方向，先处理路径清晰的箭头', 'Begin with arrows whose way is free'],
    taps: ['最多点 {n} 次', '{n} taps at most'],
    arrows: ['{n} 枚', '{n} arrows'],

    clearedLabel: ['离场', 'Out'],
    tapsLabel: ['还能点', 'Taps left'],
    timeLabel: ['时间', 'Time'],

    up: ['向上', 'Up'],
    right: ['向右', 'Right'],
    down: ['向下', 'Down'],
    left: ['向左', 'Left'],

    rule: ['寻找一条没有阻挡的离场路径', 'Find an arrow with a free way out'],
    empty: ['棋盘已经清空', 'The board is clear'],
    over: ['本局已经结束', 'This round is over'],
    begin: ['棋盘已经布置完成，点击箭头尝试离场', 'Ready! Tap an arrow to send it off'],
    flown: ['{way}离场，已清空 {n}/{all}', '{way} and away: {n} of {all}'],
    blocked: ['位置 {row} 行 {col} 列有箭头阻挡，换一枚箭头试试', 'Row {row}, column {col} is in the way'],
    hinted: ['提示：点击 {row} 行 {col} 列箭头，路径已经标出', 'Tap row {row}, column {col}: its way is free'],
    hintedEdge: ['提示：点击 {row} 行 {col} 列箭头，它紧邻出口', 'Tap row {row}, column {col}: it is at the edge'],
    noWay: ['当前棋盘没有找到安全路径，可以撤回一步再试', 'No way is free. Take a move back and try again'],
    noHints: ['本局提示次数已经用完', 'No hints left in this round'],
    undone: ['已恢复上一次棋盘和剩余时间', 'Board and time are as they were'],
    noUndos: ['本局撤回次数已经用完', 'No undos left in this round'],
    resumed: ['计时继续，当前棋盘保持不变', 'The clock goes on'],

    hintDesc: ['哪枚能走', 'Which can go'],
    undoDesc: ['时间也还你', 'Time too'],

    clearedTitle: ['箭头全部离场', 'All arrows are out'],
    timeoutTitle: ['时间到', "Time's up"],
    move_limitTitle: ['次数用完了', 'No taps left'],
    neat: ['路线规划干净利落，辅助使用也很少。', 'Neatly planned, with hardly any help.'],
    cleared: ['所有箭头已经离场，继续优化尝试顺序可以提高评价。', 'A better order and fewer tries will earn more stars.'],
    timeout: ['倒计时已经结束，留意最长路径上的阻挡箭头再试一次。', 'Next time look for what blocks the longest way.'],
    move_limit: ['尝试次数已经用完，优先处理当前位置没有阻挡的箭头。', 'Start with the arrows that nothing blocks.'],
    movesLabel: ['点击', 'Taps'],
    blockedLabel: ['受阻', 'Blocked'],
    leftLabel: ['剩余时间', 'Time left'],

    rulesText: [
      '点一枚箭头，它就朝自己指的方向飞出去。\n路上有别的箭头就飞不走，还白用一次点击。\n时间和点击次数用完之前，让所有箭头离场就赢。\n点得准、点得快，分数越高。',
      'Tap an arrow and it flies off the way it points.\nIf another one stands in its way it stays, and the tap is lost.\nYou win when all are out before time or taps run out.\nFew taps and speed score more.',
    ],
  },
})
