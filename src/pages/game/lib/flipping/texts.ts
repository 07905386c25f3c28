import { defineTexts } from '@/utils/i18n'

defineTexts({
  flippingPage: {
    title: ['记忆翻牌', 'Memory cards'],
    movesLabel: ['翻了几次', 'Tries'],
    timeLabel: ['用时', 'Time'],
    pairsLabel: ['对数', 'Pairs'],
    scoreLabel: ['得分', 'Score'],

    chooseDifficulty: ['选个难度', 'Pick a difficulty'],
    say: ['翻两张，一样的就留下', 'Turn two. Equal ones stay'],
    diffEasy: ['简单', 'Easy'],
    diffMedium: ['普通', 'Medium'],
    diffHard: ['困难', 'Hard'],
    pairsUnit: ['{n} 对', '{n} pairs'],
    startGame: ['开始', 'Start'],

    restart: ['重来', 'Restart'],
    hintBtn: ['看一对', 'Show two'],
    changeDifficulty: ['换难度', 'Level'],

    winTitle: ['全部翻对了', 'You found them all'],
    totalMoves: ['翻了几次', 'Tries'],
    timeUsed: ['用时', 'Time'],
    nextLevel: ['下一关', 'Next level'],
    playAgain: ['再来一局', 'Play again'],
  },
})
