/** Games of things that grow and work, some of them while nobody looks. */
import type { GameRows } from '../play/game-rows'

export default {
  duck_garden: {
    line: ['种下种子，收一窝蛋', 'Plant seeds, harvest eggs'],
    about: [
      '十二块地，六种作物，离开也照样长。收来的蛋给花园升级，收工时还能换成金蛋。浇水、施肥长得更快，虫子要早点除。中途离开，已经得的分也算。',
      'Twelve plots and six crops that grow while you are away. Their eggs pay for a larger garden, and for gold eggs when you finish. Water and feed them, and mind the pests. Points count even if you leave early.',
    ],
    // Fifty eggs, which may lie ready when one comes.
    most: 1000,
    // A new garden of quick crops, well tended.
    fastest: 200,
    eggsPer100: 1,
    paysWhenLeft: true,
    paysForTimeAway: true,
    // As the largest garden brings them, tended without a pause.
    secondsPerEgg: 10,
    since: '2026-12-25',
  },
  idle_duck: {
    line: ['小鸭躺着下蛋，你来收', 'It lies there and lays eggs: collect them'],
    about: [
      '小鸭自己下蛋，离开也不停。用蛋给它升级、请帮手，下得就更快。每天领的蛋、升的级和请的帮手，都能换金蛋。中途离开，已经得的分也算。',
      'The duck lays eggs by itself, also while you are away. Spend them on its level and on helpers, and it lays faster. Eggs you collect, levels and helpers all bring gold eggs. Points count even if you leave early.',
    ],
    // All levels, all assistants and all eggs of a day in one visit.
    most: 1900,
    // As quickly as the first levels come; the last ones take hours.
    fastest: 6000,
    eggsPer100: 4,
    countsParts: true,
    paysForTimeAway: true,
    // Eggs alone take twice as long, but a new level brings several at once.
    secondsPerEgg: 10,
    since: '2026-12-25',
  },
} satisfies GameRows
