/** Games of balls that are thrown, and that fly back. */
import type { GameRows } from '../play/game-rows'

export default {
  brick_breaker: {
    line: ['别让小球掉下去', 'Keep the ball up'],
    about: [
      '小鸭顶着木板，把小球一次次弹上去，打掉天上的四十块砖。越高的砖分数越多。全部打掉就过关，下一关球更快。',
      'The duck carries a paddle on its head and sends the ball up to a wall of forty bricks. Higher ones bring more. Break them all to clear the level; the next ball is faster.',
    ],
    // A whole wall, with a ball that dances above it from the beginning: seldom, but seen in 25 seconds.
    most: 1200,
    fastest: 24,
    countsOn: true,
    // Two walls.
    best: 2400,
    eggsPer100: 0.85,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  basketball: {
    line: ['按住蓄力，把篮球投进篮筐', 'Hold to charge, let go to throw'],
    about: [
      '按住投篮键蓄力，一松手球就飞向篮筐。力气够大算三分，不然算两分，时间到了结束。进阶场里篮筐会走，还会起风。',
      'Hold the key to charge and let go to throw. A strong throw counts three, any other two, until the time is up. In the pro game the hoop moves and the wind blows.',
    ],
    most: 180,
    // Each throw a strong one, without a pause.
    best: 130,
    fastest: 85,
    eggsPer100: 7,
    countsParts: true,
    since: '2026-12-25',
  },
  precision_throw: {
    line: ['靶子一出现就投中它', 'Hit the targets before they vanish'],
    about: [
      '靶子随处冒出来，一会儿就消失。点中靶心分数最高，连续命中还有加分。漏掉五个就输了，撑满 60 秒就赢。',
      'Targets pop up anywhere and soon vanish. The middle brings most, and hits in a row bring more. Five missed targets end the round; last 60 seconds to win.',
    ],
    // Nearly five in the middle a second, without a miss.
    most: 400_000,
    fastest: 60,
    // Points grow with the square of the hits: ten in a row bring an egg, forty all of them.
    eggsPer100: 0.11,
    mostEggs: 12,
    countsParts: true,
    difficulty: 'high',
    since: '2026-12-25',
  },
} satisfies GameRows
