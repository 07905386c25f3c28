import { defineTexts } from '@/utils/i18n'

defineTexts({
  linklinkPage: {
    title: ['对对碰', 'Find the pairs'],
    timeLeft: ['剩余时间', 'Time left'],
    pairsLeft: ['剩余对数', 'Pairs left'],
    combo: ['连击', 'Combo'],
    score: ['得分', 'Score'],

    difficultyTitle: ['选个难度', 'Pick a difficulty'],
    besides: ['不用找路线，两张一样就能消', 'No lines to find, any two of a kind will do'],
    say: ['点两张一样的图，在哪儿都能消', 'Tap two of a kind, wherever they lie'],
    diffEasy: ['简单', 'Easy'],
    diffMedium: ['普通', 'Medium'],
    diffHard: ['困难', 'Hard'],
    diffMeta: ['{cols}×{rows}\n{time} 秒', '{cols}×{rows}\n{time} s'],
    startGame: ['开始', 'Start'],

    hintCount: ['消一对', 'Take two'],
    shuffleCount: ['洗牌', 'Shuffle'],
    changeDifficulty: ['换难度', 'Level'],

    wonTitle: ['全部找到了', 'You found them all'],
    timeUp: ['时间到', "Time's up"],
    maxCombo: ['最高连击', 'Best combo'],
    cleared: ['找到对数', 'Pairs found'],
    nextLevel: ['下一关', 'Next level'],
    playAgain: ['再来一局', 'Play again'],
  },
})
