import { defineTexts } from '@/utils/i18n'

defineTexts({
  pinballPage: {
    title: ['弹珠台大冒险', 'Pinball'],
    say: ['别让弹珠掉下去', 'Keep the ball on the table'],
    note: ['按住右下角蓄力发球，点左右两边挥挡板', 'Hold the lower right corner to launch, tap a side to flip'],
    targetFmt: ['目标 {n}', '{n} points'],
    ballsFmt: ['{n} 颗弹珠', '{n} balls'],

    goalFmt: ['目标 {n}', 'Goal {n}'],
    time: ['时间', 'Time'],
    combo: ['连击', 'Combo'],
    charge: ['按住弹射键蓄力，松开后发送弹珠', 'Hold the key above the spring, then let go'],
    launched: ['弹射力度 {n}', 'Launched with {n}'],
    hitCore: ['机关命中 +{n}', 'Star hit +{n}'],
    multiball: ['星核充能完成，多球开启', 'The star is full: one more ball'],
    overload: ['星核过载，追加奖励', 'The star overflows: extra points'],
    drained: ['弹珠离场，剩余 {n} 球', 'Ball lost, {n} left'],
    noBalls: ['弹珠机会已用完', 'That was the last ball'],

    wonTitle: ['目标达成', 'You made it'],
    lostTitle: ['弹珠用完了', 'Out of balls'],
    timeoutTitle: ['时间到了', "Time's up"],
    wonMessage: ['超过目标 {n} 分', '{n} points over the goal'],
    lostMessage: ['离目标还差 {n} 分', '{n} points short of the goal'],
    multiballs: ['多球', 'Extra balls'],
    bestCombo: ['最高连击', 'Best combo'],
    left: ['剩余时间', 'Time left'],

    sharePromo: ['挥动挡板，点亮星核', 'Flip the paddles, light the star'],
    shareNote: ['我得了 {score} 分，最高 {n} 连击', '{score} points, with a combo of {n}'],
    shareNoteHint: ['{mode}模式，目标 {n} 分', '{mode}: {n} points to make'],
    shareTitle: ['弹珠台大冒险 · {mode}模式', 'Pinball · {mode}'],
    shareMetaLives: ['{n} 颗弹珠', '{n} balls'],
    shareMetaTime: ['剩余 {time}', '{time} left'],

    rulesText: [
      '按住右下角压弹簧，松开就发球，按得越久弹得越高。\n弹珠落下来时点左半边或右半边，挥动挡板把它打回去。键盘上用左右键和空格。\n撞到圆柱和中间的星星得分，接连撞到分数更高，挡板挥空，连击就断，还要歇半秒才有力气。星星充满一圈，会多出一颗弹珠。\n弹珠全掉下去，才用掉一次机会。时间或弹珠用完时，达到目标分就赢。',
      'Hold the lower right corner to press the spring, and let go to launch: the longer, the higher.\nWhen the ball comes down, tap the left or right half to flip a paddle. On a keyboard, use the arrows and the space bar.\nBumpers and the star bring points, more in quick succession. A flip at nothing ends the streak, and leaves that paddle weak for half a second. When the ring around the star is full, another ball joins in.\nYou lose one only when no ball is left on the table. Have the goal when time or balls run out, and you win.',
    ],
  },
})
