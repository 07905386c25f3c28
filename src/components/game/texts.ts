import { defineTexts } from '@/utils/i18n'

defineTexts({
  gameKit: {
    start: ['开始', 'Start'],
    rules: ['玩法', 'How to play'],
    gotIt: ['知道了', 'Got it'],

    score: ['得分', 'Score'],
    time: ['用时', 'Time'],
    steps: ['步数', 'Moves'],
    lives: ['还有 {n} 条命', '{n} {n:life|lives} left'],
    pause: ['暂停', 'Pause'],
    resume: ['继续', 'Go on'],
    restart: ['重新开始', 'Start again'],
    usedUp: ['用完了', 'Used up'],

    soundOn: ['开启游戏音效', 'Turn game sounds on'],
    soundOff: ['关闭游戏音效', 'Turn game sounds off'],
    soundIsOn: ['游戏音效已开启', 'Game sounds are on'],

    stars: ['三颗星得了 {n} 颗', '{n} of 3 stars'],
    resultTitle: ['本局完成', 'Round over'],
    reward: ['奖励', 'Reward'],
    best: ['最佳', 'Best'],
    backToHall: ['返回大厅', 'Back to the games'],
    again: ['再来一局', 'Play again'],
    sending: ['金蛋正在入账', 'Adding your gold eggs'],
    credited: ['金蛋已经入账', 'The gold eggs are yours'],
    nothingWon: ['这局没有金蛋', 'No gold eggs this time'],
    notCredited: ['金蛋还没入账', 'Not credited yet'],
    sendAgain: ['再发一次', 'Send again'],

    sharePromo: ['玩游戏赚金蛋', 'Play games, earn gold eggs'],
    heroEyebrow: ['游戏中心', 'Games'],
  },
})
