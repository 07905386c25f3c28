import { defineTexts } from '@/utils/i18n'

defineTexts({
  fruitNinjaPage: {
    title: ['切水果', 'Fruit slice'],
    swipeHint: ['划过水果，切开它', 'Swipe to slice the fruit'],
    startNote: ['别碰炸弹，漏掉 10 个水果就输', 'Mind the bombs. Miss ten fruits and you lose'],
    scoreLabel: ['得分', 'Score'],
    comboLabel: ['连击', 'Combo'],
    timeLabel: ['时间', 'Time'],
    bombHit: ['碰到炸弹了', 'That was a bomb'],
    missed: ['漏掉一个，再漏 {n} 个就输', 'Missed one. {n} more and you lose'],
    recovering: ['游戏运行异常，正在自动恢复', 'Something went wrong. It goes on in a moment'],

    winTitle: ['全部撑下来了', 'You made it'],
    loseTitle: ['这一局结束了', 'Game over'],
    scoreLine: ['切开 {n} 个水果', '{n} {n:fruit|fruits} sliced'],
    lostByMissing: ['漏掉了 10 个水果，一共切开 {n} 个', 'Ten fruits fell. You sliced {n}'],
    lostByBombs: ['碰到 3 个炸弹，一共切开 {n} 个', 'Three bombs went off. You sliced {n} {n:fruit|fruits}'],
    sliced: ['切开', 'Sliced'],
    bestCombo: ['最高连击', 'Best combo'],
    playAgain: ['再来一局', 'Play again'],

    rules: [
      '手指在画面上划过，碰到的水果就被切开。\n一刀接着切得越多，分数涨得越快；手指抬起，连击就从头算。\n碰到炸弹丢一条命，一共三条。\n漏掉十个水果也输。撑满 60 秒就赢。',
      'Swipe across the screen: every fruit that your finger meets is sliced.\nThe more you slice without lifting your finger, the more each one brings.\nA bomb costs one of your three lives.\nTen fruits that fall unsliced end the round. Last 60 seconds and you win.',
    ],
  },
})
