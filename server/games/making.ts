/** Games in which one makes something, or sells it. */
import type { GameRows } from '../play/game-rows'

/**
 * Prizes are written out by hand and must agree with the figures above them. In the factory 2000
 * points at 0.5 per 100 make 10 eggs, and used scales them, with 2 levels free out of 10: 8 levels
 * give (8 + 2) / 10 and all 10 eggs, 4 levels give 6, none gives 2. The sandbox has nothing free,
 * so 12 kinds of material bring 10 eggs and 6 kinds bring 5. Changing most, eggsPer100 or used
 * therefore means working out the prizes again. The shop has neither used nor prizes, and only the
 * factory sets paysWhenLeft, as its text promises.
 */
export default {
  duck_factory: {
    line: ['点鸭窝收蛋，添设备让蛋自己来', 'Tap the nest, then let machines lay for you'],
    about: [
      '从一个鸭窝开始：点一下就有蛋，攒够了就添孵蛋机、喂食机和流水线，蛋会自己滚过来。什么时候收工由你定。中途离开，已经得的分也算。一局玩几秒，最多就得几枚金蛋。',
      'It begins with one nest: tap it for eggs, and spend them on an incubator, a feeder and an egg line, until the eggs roll in by themselves. You decide when to finish. Points count even if you leave early. A round brings a gold egg a second at most.',
    ],
    // Two thumbs fill it in two seconds.
    most: 2000,
    fastest: 1,
    eggsPer100: 0.5,
    used: { figure: 'equipment_total_levels', all: 10, free: 2 },
    prizes: [
      { eggs: 10, words: '得 2,000 分，设备一共升 8 级' },
      { eggs: 6, words: '得 2,000 分，设备一共升 4 级' },
      { eggs: 2, words: '得 2,000 分，只点鸭窝' },
    ],
    paysWhenLeft: true,
    since: '2026-12-25',
  },
  duck_sandbox: {
    line: ['画沙、画水、点火，看它们怎么反应', 'Paint sand, water and fire, and see what happens'],
    about: [
      '十二种材料，用手指画进沙盒：沙子会落，水会流，火会沿着木头烧，种子浇了水会发芽。60 秒里找出所有反应。一局玩几秒，最多就得几枚金蛋。',
      'Twelve materials to paint with a finger: sand falls, water flows, fire runs along wood, and watered seeds grow. Sixty seconds to find all that reacts. A round brings a gold egg a second at most.',
    ],
    // A stroke of oil and one of fire: they would pay the whole day.
    most: 2000,
    fastest: 1,
    eggsPer100: 0.5,
    used: { figure: 'material_kinds', all: 12 },
    prizes: [
      { eggs: 10, words: '得 2,000 分，12 种材料都用上' },
      { eggs: 5, words: '得 2,000 分，用 6 种材料' },
    ],
    since: '2026-12-25',
  },
  duck_shop: {
    line: ['挑货、补货、定价，把钱赚够', 'Pick goods, set prices and reach the target'],
    about: [
      '货架上卖什么、卖多贵，都由你定。客人一波一波来，货对了路才肯掏钱。赚来的积蓄能把货架越扩越大，一共三十关。',
      'You decide what lies on the shelf, and for how much. Guests come in waves and pay for what they like. What you earn buys a larger shelf, through thirty levels.',
    ],
    // Whoever buys little for the last customers keeps some 1,540.
    most: 1700,
    fastest: 50,
    eggsPer100: 15,
    countsParts: true,
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
