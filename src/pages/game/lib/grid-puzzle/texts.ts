import { defineTexts } from '@/utils/i18n'

defineTexts({
  gridPuzzlePage: {
    title: ['九宫拼图', 'Nine tiles'],
    stepsLabel: ['步数', 'Moves'],
    timeUsedLabel: ['用时', 'Time'],
    bestLabel: ['最佳', 'Best'],
    chooseDifficulty: ['选择难度', 'Size'],
    restart: ['重新开始', 'Start again'],
    restartDesc: ['换一盘', 'A new tray'],
    rules: ['玩法', 'How to play'],
    rulesDesc: ['看看怎么排', 'In four lines'],

    winTitle: ['拼好了', 'Solved'],
    playAgain: ['再来一局', 'Play again'],

    rule1: ['点空格旁边的数字，它就滑进空格。', 'Tap a number beside the gap and it slides in.'],
    rule2: ['从左上角起，把数字按 1、2、3…… 排好。', 'Put the numbers in order from the upper left: 1, 2, 3…'],
    rule3: ['最后的空格留在右下角，就拼好了。', 'It is solved when the gap lies at the lower right.'],
    rule4: ['走得少、用时短，分数就高。', 'Few moves and a short time score more.'],
    gotIt: ['知道了', 'Got it'],
  },
})
