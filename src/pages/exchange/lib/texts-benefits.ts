import { defineTexts } from '@/utils/i18n'

defineTexts({
  squareBenefitsPage: {
    title: ['大家送的好东西', 'Good things to collect'],
    subtitle: ['券直接领，卡码用金蛋换', 'Coupons are free, codes cost gold eggs'],
    kindCoupon: ['优惠券', 'Coupon'],
    kindExchange: ['虚拟·券码/卡', 'Code or card'],
    kindDigital: ['数字权益', 'Online benefit'],
    stockLeft: ['还剩 {n} 份', '{n} left'],
    expireAt: ['至 {d}', 'Until {d}'],
    actionGo: ['去看看', 'Open'],
    empty: ['现在没有可以领的', 'Nothing to collect right now'],
    noMore: ['都在这里了', "That's all"],
    loadMore: ['看更多', 'Show more'],
    sharePromo: ['{n} 份好东西', '{n} benefits'],
    shareNote: ['{brand} 送的', 'From {brand}'],
    shareTitle: ['Pembrik · 权益精选', 'Pembrik · Benefits'],
  },
})
