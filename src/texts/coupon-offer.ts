import { defineTexts } from '@/utils/i18n'

defineTexts({
  couponCenterPage: { percentAmount: ['{n} 折', '{p}% off'] },

  /** The sheet that offers a coupon for what a member looks at. */
  couponOffer: {
    title: ['为你找到一张券', 'A coupon for you'],
    cta: ['立即领取', 'Claim now'],
    granting: ['领取中', 'Claiming'],
    gotoUse: ['去看看可用商品', 'Browse usable items'],
    skip: ['暂不需要', 'Not now'],
    back: ['先逛逛', 'Keep browsing'],
    browse_category: ['你正在看的这几件是同类好物', 'You viewed several items in the same category'],
    browse_brand: ['你连着看了同一个品牌', 'You viewed several items of the same brand'],
    product_hesitate: ['这件你看得比较久', 'You spent a while on this item'],
    search_explore: ['你搜了不少同类商品', 'You searched around this category'],
    cart_unpaid: ['这件还在你的购物车里', 'This item is still in your cart'],
    favorite_unpaid: ['你收藏的这件还没下单', 'You favorited this item but have not ordered'],
    recent: ['根据你最近的浏览', 'Based on your recent browsing'],
    minSpend: ['满 ¥{n} 可用', 'Min spend ¥{n}'],
    noMinimum: ['无门槛使用', 'No minimum'],
    validDays: ['领取后 {n} 天内有效', 'Valid {n} {n:day|days} after claim'],
    validUntil: ['有效期至 {date}', 'Valid until {date}'],
    validAlways: ['长期有效', 'Long-term valid'],
    granted: ['已放入卡包', 'In your wallet'],
    notGranted: ['领取失败', 'Not claimed'],
    grantFailed: ['领取失败，请稍后再试', 'Not claimed, please try again later'],
  },
})
