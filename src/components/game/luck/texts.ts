import { defineTexts } from '@/utils/i18n'

defineTexts({
  luckStage: {
    spendOnly: ['免费赢到的金蛋能换东西，不能提现', 'Gold eggs won for free are to spend here, not to be paid out'],
    chances: ['奖品和概率', 'Prizes and chances'],
    oneCoupon: ['优惠券只出一次，有了就出别的', 'The coupon comes once. If you have it, you win something else'],
  },
})
