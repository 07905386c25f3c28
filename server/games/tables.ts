/** Balls, stones and pins, on tables and lanes. */
import type { GameRows } from '../play/game-rows'

export default {
  billiards: {
    line: ['瞄准、出杆，把球都打进袋', 'Aim, shoot and pocket every ball'],
    about: [
      '在球台上一拖一放就出杆，方向和力气都由手指定。在规定的杆数和时间里清台就赢，一杆连进几颗分数更高。难一些的球台上，还有会弹球的金柱子。',
      'Drag and let go: your finger sets direction and power. Clear the table before shots and time run out, and pocket several balls with one shot for more points. Harder tables have golden bumpers.',
    ],
    // A table that nobody touches scores as well.
    pays: ['win'],
    most: 6000,
    // Five lucky shots can clear eight balls.
    fastest: 15,
    eggsPer100: 0.5,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  curling: {
    line: ['把冰壶滑到圆心，比对手更近', 'Slide stones to the middle, nearer than your rival'],
    about: [
      '和电脑对手轮流投冰壶，一共两局。往前拖、松手，冰壶就滑出去；谁离圆心最近，谁就得分。也可以把对手的冰壶撞开。',
      'You and a computer rival slide stones in turn, for two ends. Drag forward and let go; whoever lies nearest to the middle scores. Knock their stones away if you can.',
    ],
    most: 11_000,
    fastest: 50,
    eggsPer100: 0.27,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  pinball: {
    line: ['挥动挡板，别让弹珠掉下去', 'Flip the paddles and keep the ball on the table'],
    about: [
      '压弹簧发球，用左右两块挡板把弹珠留在台上。撞圆柱得分，撞满星星再来一颗弹珠。90 秒内达到目标分就赢。',
      'Launch the ball with the spring and keep it on the table with two paddles. Bumpers bring points, and a full star another ball. Reach the goal within 90 seconds to win.',
    ],
    most: 17_000,
    fastest: 60,
    eggsPer100: 0.35,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  bowling: {
    line: ['绕开木桩，把十个球瓶都撞倒', 'Roll past the posts and knock all ten pins down'],
    about: [
      '每轮的球道都不一样，木桩会挡路，也能用来弹球。瞄准、定力度、投球：一球全倒是全中，后面两球还会再加分。',
      'Each frame has another lane: posts stand in the way, or help a ball round. Aim, set the power and throw. All ten at once are a strike, and the next two rolls count again.',
    ],
    most: 6300,
    fastest: 13,
    eggsPer100: 0.7,
    // Whoever never aims has ten frames done in half a minute, and 3,300 points all the same: aiming takes time.
    mostEggs: 18,
    secondsPerEgg: 4,
    since: '2026-12-25',
  },
} satisfies GameRows
