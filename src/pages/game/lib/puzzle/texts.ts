/*
 * Registers the words of the colour slide as it loads, each in Chinese and then in English. The
 * levels in the rules point to keys such as `puzzlePage.diffEasy`, so a key renamed here has to be
 * renamed there too.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({
  puzzlePage: {
    title: ['彩块拼图', 'Colour slide'],
    chooseDifficulty: ['选一关', 'Pick a level'],
    say: ['按数字排好，就是一道彩虹', 'In order, the numbers make a rainbow'],
    diffEasy: ['简单', 'Easy'],
    diffMedium: ['普通', 'Medium'],
    diffHard: ['困难', 'Hard'],
    numberPuzzle: ['{size}×{size} 数字', '{size}×{size} tiles'],
    startGame: ['开始', 'Start'],

    movesLabel: ['步数', 'Moves'],
    timeLabel: ['时间', 'Time'],
    scoreLabel: ['得分', 'Score'],
    difficultyLabel: ['大小', 'Size'],

    shuffle: ['打乱', 'Shuffle'],
    reset: ['重来', 'Restart'],
    changeDiff: ['换一关', 'Levels'],

    winTitle: ['彩虹拼好了', 'A rainbow'],
    moveCountLabel: ['步数', 'Moves'],
    timeUsedLabel: ['用时', 'Time'],
    nextLevel: ['下一关', 'Next level'],
    playAgain: ['再来一局', 'Play again'],
  },
})
