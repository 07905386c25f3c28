/** Games of luck, whose prizes and odds are in samples/odds: no score brings anything there. */
import type { GameRows } from '../play/game-rows'

export default {
  lucky_wheel: {
    line: ['转一转，看看今天的手气', 'Give it a spin and see how lucky you are today'],
    about: ['每天免费转一次，能转到金蛋、优惠券和实物', 'One free spin a day for gold eggs, coupons and things that we send you'],
    price: 100,
    freeRounds: 1,
    eggsPer100: 0,
    isDrawn: true,
  },
  guaguale: { eggsPer100: 0, isDrawn: true },
  slot_machine: { eggsPer100: 0, isDrawn: true },
  blind_box: { eggsPer100: 0, isDrawn: true },
} satisfies GameRows
