/** Blackjack. A round costs its scene's entry, and brings it back twice, or two and a half times for a blackjack. */
import type { GameRows } from '../play/game-rows'

export default {
  blackjack21: {
    line: ['凑近 21 点，别超过', 'Get close to 21, but not over it'],
    about: [
      '你先拿两张牌，觉得不够就再要一张，超过 21 点就爆了。停牌以后轮到庄家，谁离 21 点更近谁赢。一局要用几枚金蛋，赢了翻倍拿回来，黑杰克两倍半，打平全数退回。拿回的金蛋只能换东西，不能转赠或提现。',
      'You begin with two cards and take more as you like, but over 21 you are bust. Then the dealer draws, and whoever is closer to 21 wins. A round costs a few gold eggs: a win brings back twice as many, a blackjack two and a half times, a draw all of them. These eggs buy things; they can be neither given away nor cashed.',
    ],
    price: 5,
    times: { rookie: 1, pro: 2, master: 4 },
    most: 1250,
    // A blackjack is dealt, and the round over at once.
    fastest: 0,
    eggsPer100: 1,
    countsParts: true,
    pays: ['win', 'draw'],
    prizes: [
      { eggs: 50, words: '大师场拿到黑杰克' },
      { eggs: 40, words: '大师场赢一局' },
      { eggs: 10, words: '新手场赢一局' },
    ],
    difficulty: 'medium',
    since: '2026-12-25',
  },
} satisfies GameRows
