/** Games of luck, whose prizes and odds are in samples/odds: no score brings anything there. */
import type { GameRows } from '../play/game-rows'

/**
 * Supplies the rows of five games that are played for prizes, as data that the compiler checks
 * against `GameRows`. They carry prices and rounds where the score games carry `most` and
 * `fastest`. Where the text offers several stakes, `price` holds the lowest: 10 of the bets 10, 20
 * and 50, and 100 of the boxes at 100, 500 and 1,000. A game with `freeRounds` alone, like
 * `guaguale`, names no price. The texts repeat some of these numbers in both languages, such as
 * three cards or ten spins a day, so a changed limit needs both texts changed with it.
 */
export default {
  lucky_wheel: {
    line: ['转一转，看看今天的手气', 'Give it a spin and see how lucky you are today'],
    about: [
      '每天免费转一次，能转到金蛋、优惠券和实物。转到“再转一次”，当天多一次免费机会。实物寄到家；金蛋超出当天上限的，过几天自动到账。',
      'One free spin a day for gold eggs, coupons and things that we send you. "Spin again" is one more free spin on the same day. Eggs above the day\'s limit follow by themselves in a few days.',
    ],
    price: 100,
    freeRounds: 1,
    isDrawn: true,
  },
  guaguale: {
    line: ['刮开银层，每张都有奖', 'Rub off the silver: every card wins'],
    about: [
      '每天三张刮刮卡，不要金蛋，每张下面都有金蛋或优惠券。没刮开的卡给你留着，明天也在。金蛋超出当天上限的，过几天自动到账。',
      "Three cards a day for nothing, with gold eggs or a coupon under each. A card that you leave unscratched waits for you, tomorrow too. Eggs above the day's limit follow by themselves in a few days.",
    ],
    freeRounds: 3,
    dailyLimit: 3,
    isDrawn: true,
    since: '2026-12-25',
  },
  slot_machine: {
    line: ['三个转轮，三个一样就有奖', 'Three reels, and three alike win'],
    about: [
      '下注 10、20 或 50 枚金蛋，转出三个一样的就有奖，三个皇冠得下注的 5 倍。每天最多转 10 次。',
      'Bet 10, 20 or 50 gold eggs. Three alike win, and three crowns bring five times the bet. Ten spins a day at most.',
    ],
    price: 10,
    dailyLimit: 10,
    isDrawn: true,
    since: '2026-12-25',
  },
  blind_box: {
    line: ['三种盒子，打开才知道', 'Three boxes, and no telling what is inside'],
    about: [
      '铜盒 100、银盒 500、金盒 1,000 枚金蛋。越贵的盒子，能开出的越多，空的也越多。',
      'Bronze costs 100 gold eggs, silver 500, gold 1,000. The dearer the box, the more it may hold, and the more often it is empty.',
    ],
    price: 100,
    isDrawn: true,
    since: '2026-12-25',
  },
  fortune_box: {
    line: ['摇一摇，看盒子里是什么运势', 'Shake the box and see what fortune it holds'],
    about: [
      '四种运势盒，每天三个。运势值攒着看，运气好时还有金蛋、优惠券和 VIP 天数。',
      'Four kinds of boxes, three a day. Each brings fortune points to collect, and the rarer ones gold eggs, a coupon or days of VIP.',
    ],
    price: 30,
    since: '2026-12-25',
  },
} satisfies GameRows
