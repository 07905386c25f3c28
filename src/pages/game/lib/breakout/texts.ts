import { defineTexts } from '@/utils/i18n'

defineTexts({
  breakoutPage: {
    gameTitle: ['打砖块', 'Brick breaker'],
    startDesc: ['左右拖动，别让小球掉下去', 'Drag to keep the ball up'],
    startNote: ['打掉全部砖块，就过关', 'Break every brick to clear the level'],
    startGame: ['开始游戏', 'Start'],
    levelLabel: ['关卡', 'Level'],
    levelDesc: ['第 {n} 关', 'Level {n}'],
    controlHint: ['左右拖动，接住小球', 'Drag to catch the ball'],
    again: ['球掉了，还有 {n} 条命', 'Ball lost, {n} {n:life|lives} left'],

    winTitle: ['砖块全打掉了', 'Every brick is gone'],
    gameOver: ['球都掉完了', 'Out of balls'],
    winMessage: ['第 {n} 关过了，下一关球更快', 'Level {n} is done. The next ball is faster'],
    winAgain: ['第 {n} 关过了', 'Level {n} is done'],
    overMessage: ['还剩 {n} 块砖', '{n} {n:brick|bricks} left'],
    livesLeft: ['剩余生命', 'Lives left'],
    playAgain: ['再玩一次', 'Play again'],

    rulesText: [
      '手指在画面上左右拖，木板就跟着走。键盘上用左右键。\n小球打在木板边上，会斜着飞；打在中间，就直直往上。\n越高的砖分数越多：从下往上是 10、20、30、40、50 分。\n小球掉下去就丢一条命，三条命用完就输了。砖块全打掉就过关，分数和剩下的命带到下一关。',
      'Drag left and right on the screen: the paddle follows. On a keyboard, use the arrows.\nOff an end of the paddle the ball flies at an angle, off the middle straight up.\nHigher bricks bring more: 10, 20, 30, 40 and 50 points from the lowest row up.\nA ball that falls costs one of three lives. Break every brick to clear the level; your points and the lives you have left come with you.',
    ],
  },
})
