import { defineTexts } from '@/utils/i18n'

defineTexts({
  gamePrecisionShotPage: {
    gameTitle: ['精准投篮', 'Sharp shot'],
    scoreLabel: ['得分', 'Score'],
    comboLabel: ['连击', 'Combo'],
    timeLabel: ['时间', 'Time'],
    startHint: ['点击屏幕射击目标', 'Tap the targets to hit them'],
    startNote: ['撑满 60 秒就赢，漏掉 5 个就输', 'Last 60 seconds to win. Miss five and you lose'],
    missed: ['漏掉一个，还有 {n} 条命', 'Missed one, {n} {n:life|lives} left'],

    winTitle: ['恭喜通关', 'You made it'],
    overTitle: ['游戏结束', 'Game over'],
    winMessage: ['60 秒里投中 {n} 个', '{n} {n:hit|hits} in 60 seconds'],
    overMessage: ['投中 {n} 个，撑了 {s} 秒', '{n} {n:hit|hits} in {s} {s:second|seconds}'],
    hits: ['命中', 'Hits'],
    bestCombo: ['最高连击', 'Best combo'],
    againBtn: ['再来一局', 'Play again'],

    rulesTitle: ['游戏规则', 'Rules'],
    rulesText: [
      '1. 点击目标靶心进行射击\n2. 越靠近中心得分越高\n3. 连续命中中心获得连击\n4. 漏掉目标扣一条命\n5. 撑满 60 秒通关',
      '1. Tap the middle of a target to hit it\n2. The nearer to the middle, the more points\n3. Hits in a row make a combo, and bring more\n4. A target that you miss costs a life\n5. Last 60 seconds to win',
    ],
  },
})
