import { defineTexts } from '@/utils/i18n'

defineTexts({
  luckStage: {
    spendOnly: ['免费赢到的金蛋能换东西，不能提现', 'Gold eggs won for free are to spend here, not to be paid out'],
    askPrice: ['花 {n} 枚金蛋试一次？', 'Spend {n} gold eggs?'],
    askNote: ['能得到什么全看运气，花掉的金蛋不退。', 'Luck decides what you get, and the eggs are not given back.'],
    pay: ['试试手气', 'Try it'],
    keep: ['先不试', 'Not now'],
    chances: ['奖品和概率', 'Prizes and chances'],
    oneCoupon: ['优惠券只出一次，有了就出别的', 'The coupon comes once. If you have it, you win something else'],
  },
})
