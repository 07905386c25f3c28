/** Fortunes, alone: no score brings anything, and as often as one likes. */
import type { GameRows } from '../play/game-rows'

/**
 * These rows carry only a date and texts. They have no most, fastest or eggsPer100, and still
 * satisfy GameRows, so those fields must remain optional there. In line and about the Chinese text
 * stands first and the English second, and the order matters because nothing else marks the
 * language. The eggs for a birthday or for sharing a fortune appear here only as words: if the
 * amount of 2 a day changes, both languages of fortune_today must be changed by hand.
 */
export default {
  bazi: {
    since: '2026-12-25',
    line: ['四柱八个字，看个热闹', 'Eight characters, just for fun'],
    about: [
      '说出生日和出生的时辰，小鸭给你排四柱，看看五行和这阵子的运气。抽着玩的，每次都不一样。',
      'Tell the day and the hour of your birth, and the duck lays out four pillars with their elements. It is drawn for fun and comes out anew each time.',
    ],
  },
  birthday_gift: {
    since: '2026-12-25',
    line: ['拆开生日，看看里面有什么', 'Unwrap your birthday'],
    about: [
      '选好生日，就能拆开你的幸运色、幸运石和幸运花。第一次拆有金蛋，生日当天拆更多。',
      'Pick your birthday and unwrap your lucky colours, stone and flower. The first time brings gold eggs, and more of them on the day itself.',
    ],
  },
  zodiac_tarot: {
    since: '2026-12-25',
    line: ['你的生肖，今天抽到哪张牌', 'A card for your zodiac animal'],
    about: [
      '生肖按生日自动算好，抽一张牌，看看感情、财运和事业。',
      'Your animal follows from your birthday. Draw a card for love, money and work.',
    ],
  },
  daily_tarot: {
    since: '2026-12-25',
    line: ['心里想一件事，翻开牌', 'Think of a question and turn the cards'],
    about: [
      '抽一张看今天，抽三张看过去、现在和未来，也能问感情和事业。',
      'One card for today, three for past, present and future, or for love and work.',
    ],
  },
  daily_sign: {
    since: '2026-12-25',
    line: ['摇一摇，抽一支签', 'Shake and draw a stick'],
    about: ['从上上签到下签，每支签都有一首小诗。', 'Sticks from the best to the humble one, each with a little poem.'],
  },
  fortune_today: {
    since: '2026-12-25',
    line: ['今天运气怎么样', 'How lucky is today?'],
    about: [
      '按星座和日期算出今天的运势，一整天都是这一张。分享出去，每天能多 2 枚金蛋。',
      'Your star sign and the date give the fortune of the day, the same until midnight. Sharing it brings 2 gold eggs a day.',
    ],
  },
} satisfies GameRows
