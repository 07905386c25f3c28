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

    rulesText: [
      '靶子随处冒出来，点一下就投中它。\n越靠近中心得分越高：10、30、50、100 分。\n连续命中有加分，点空了就从头算。\n靶子外圈走完就消失，丢一条命，而且越来越快。\n五条命用完就输了，撑满 60 秒就赢。',
      'Targets pop up anywhere: tap one to hit it.\nThe nearer to the middle, the more: 10, 30, 50 or 100 points.\nHits in a row bring extra points, until you tap beside them all.\nWhen the ring around a target has run out, it vanishes and costs a life. Rings get quicker.\nWithout your five lives you lose; last 60 seconds and you win.',
    ],
  },
})
