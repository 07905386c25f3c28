/** A tour of the shops, and the duck's wardrobe. */
import type { GameRows } from '../play/game-rows'

export default {
  duck_store_tour: {
    line: ['掷骰子，逛一圈小店', 'Roll the die and tour the shops'],
    about: [
      '二十四格小店围成一圈，八个回合。停在哪家就得哪家的分，火箭送你往前飞，道具让下一次多走两步。每天第一趟先送 200 分。',
      'A ring of twenty-four cells and eight turns. Each shop brings points, rockets fly you on, and an item adds two steps to your next roll. The first tour of a day begins with 200 points.',
    ],
    // Eight busy shops and the day's first bonus.
    most: 1800,
    best: 1400,
    fastest: 8,
    eggsPer100: 1.5,
    since: '2026-12-25',
  },
  duck_styling: {
    line: ['三个主题，给小鸭搭一身', 'Three themes, one duck to dress'],
    about: [
      '衣橱里有 48 件单品。看主题挑风格，同一种风格凑齐三件，分数更高。搭好的造型还能存成你的形象，放上主页。',
      'There are 48 pieces in the wardrobe. Dress to the theme: three pieces of one style score best. Keep the look you like, and it stands on your profile.',
    ],
    // Three perfect looks.
    most: 1200,
    fastest: 5,
    eggsPer100: 0.85,
    since: '2026-12-25',
  },
} satisfies GameRows
