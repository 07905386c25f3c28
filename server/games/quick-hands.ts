/** Who is quick with their fingers. */
import type { GameRows } from '../play/game-rows'

export default {
  fruit_ninja: {
    line: ['划过水果切开它，别碰炸弹', 'Slice the fruit, not the bombs'],
    about: [
      '水果从下面飞上来，手指划过就切成两半，一刀切得越多分数越高。碰到炸弹丢一条命，漏掉十个水果也输。撑满 60 秒就赢。',
      'Fruit flies up from below: swipe to cut it in half, and the more with one swipe the better. A bomb costs a life, and ten missed fruits end the round. Last 60 seconds to win.',
    ],
    // With a finger that never lifts.
    most: 60_000,
    fastest: 60,
    // Sixty fruits cut one by one score 900, and ten times as much with a finger that never lifts: that is worth no ten times as much.
    eggsPer100: 1.2,
    mostEggs: 12,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  flash_reflex: {
    line: ['颜色、方向、连点，越快越好', 'Colours, arrows and taps, as quick as you can'],
    about: [
      '题目一个接一个：拍下说到的颜色，按出箭头的方向，或者连点几下。答得越快分数越高，连对还会翻倍。错太多就提前结束。',
      'One task after another: hit the colour that is named, press where the arrow points, or tap a number of times. Quick answers bring more, and so do right ones in a row. Too many mistakes end the round.',
    ],
    most: 26_000,
    fastest: 60,
    eggsPer100: 0.23,
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
