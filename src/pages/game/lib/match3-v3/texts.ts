import { defineTexts } from '@/utils/i18n'

defineTexts({
  match3Page: {
    title: ['三消闯关', 'Match three'],
    say: ['换两个相邻的，三个一排就消掉', 'Swap two neighbours, line up three'],
    idle: ['选择难度后开始限定步数挑战', 'Gather what is asked for before your moves run out'],
    moves: ['{n} 步', '{n} moves'],

    stepsLabel: ['步数', 'Moves'],
    scoreLabel: ['得分', 'Score'],
    clearedLabel: ['消除', 'Cleared'],
    cascadeLabel: ['最高连消', 'Best chain'],
    timeLabel: ['用时', 'Time'],

    movesLeft: ['剩余 {n} 步，优先消除目标图案', '{n} {n:move|moves} left. Targets first'],
    held: ['请选择相邻棋子进行交换', 'Now tap the neighbour to swap with'],
    hinted: ['提示已标记一组可消除交换', 'These two make a line'],
    noLine: ['这次交换无法形成消除', 'That swap makes no line'],
    autoShuffled: ['没有可用交换，已自动重排棋盘', 'No swap was left, so the board is mixed'],
    stuckShuffled: ['当前没有可用交换，已自动重排', 'No swap was left, so the board is mixed'],
    cascades: ['{n} 连消除，额外得分', '{n} in a chain, extra points'],
    shuffled: ['棋盘已重排', 'All mixed up'],
    noHints: ['提示用完了', 'No hints left'],
    noShuffles: ['重排用完了', 'No shuffles left'],
    won: ['本局目标已经完成', 'You gathered them all'],
    lost: ['本局步数已经用完', 'Out of moves'],

    shuffle: ['重排', 'Shuffle'],
    restart: ['重来', 'Restart'],

    quitTitle: ['退出本局', 'Leave this round?'],
    quitContent: ['离开后本局将结束，当前进度不会继续保存。', 'The round ends, and what you have gathered is not kept.'],
    quitConfirm: ['确认退出', 'Leave'],
    quitCancel: ['继续游戏', 'Play on'],

    rulesText: [
      '点一个棋子，再点它旁边的，两个就换位置；也可以直接推过去。\n三个以上一样的排成一排就消掉，没排成就换回来，不算步数。\n步数用完之前，把上面要的图案收集够就赢。\n一次消四个、五个，或者接着连消，分数更高。剩下的步数也加分，提示和重排会扣一点。',
      'Tap a piece, then the one beside it, and they change places. Or just push it there.\nThree or more of a kind in a line go. A swap that makes no line is undone and costs no move.\nGather what is shown above before your moves run out.\nFour, five and chains score more. Moves that are left score too; hints and shuffles cost a little.',
    ],
  },
})
