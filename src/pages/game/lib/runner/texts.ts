/*
 * Registers the wording of the run under runnerPage, each entry a pair with Chinese first and
 * English second. The rules text repeats what rules.ts decides: three lives, a faster pace each
 * 500 metres, eagles that are met in a jump. Whoever changes those rules must change both
 * languages here too.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({
  runnerPage: {
    gameTitle: ['极速奔跑', 'Sprint'],
    startDesc: ['越跑越快，看你能跑多远', 'Faster and faster: how far can you run?'],
    tapJump: ['点一下就跳', 'Tap to jump'],
    collectCoins: ['接住钱袋', 'Catch bags'],
    avoidObstacles: ['躲开障碍', 'Dodge the rest'],
    startGame: ['开始跑', 'Run'],
    tapToJump: ['点画面，跳过石头和仙人掌', 'Tap to jump over rocks and cacti'],

    distance: ['距离/米', 'Metres'],
    coins: ['钱袋', 'Bags'],
    speed: ['速度', 'Speed'],

    gameOver: ['跑完了', 'What a run'],
    runMessage: ['一共跑了 {n} 米', 'You ran {n} m'],
    passedObstacles: ['越过障碍', 'Passed'],
    maxSpeed: ['最快速度', 'Top speed'],

    rulesText: [
      '小鸭自己往前跑，点画面任何地方，它就跳。\n石头和仙人掌要跳过去；老鹰飞得高，别跳，从下面跑过去。\n接到的钱袋会计数，分数就是跑了多少米。\n每 500 米快一点。撞三次就结束。',
      'The duck runs by itself. Tap anywhere and it jumps.\nJump over rocks and cacti. Eagles fly high: stay down and run below them.\nBags are counted, and your score is the distance in metres.\nEvery 500 m it gets a little faster. Three hits end the run.',
    ],
  },
})
