import { defineTexts } from '@/utils/i18n'

defineTexts({
  brandBenefitPage: {
    available: ['可以领的', 'To collect'],
    mine: ['我的', 'Mine'],
    claim: ['领取', 'Collect'],
    got: ['领到了', 'Yours now'],
    have: ['已领取', 'Collected'],
    gone: ['领完了', 'All gone'],
    left: ['剩 {n} 份', '{n} left'],
    days: ['{n} 天内用', 'good for {n} {n:day|days}'],
    until: ['有效期至 {day}', 'Good until {day}'],
    showCode: ['给店员看这个码', 'Show this code in the shop'],
    used: ['已经用掉了', 'Used'],
    credited: ['已到账', 'In your account'],
    expired: ['已过期', 'Expired'],
    pickup: ['取货码', 'Pickup code'],
    none: ['这个品牌还没有权益', 'No benefits here yet'],
    noneNote: ['权益在店铺的后台添加，后台不在这个应用里', "Shops add them in their back office, which isn't part of this app"],
    noneMine: ['你还没有领过这里的权益', 'You have none of these yet'],
    noneMineNote: ['先去“可以领的”看看', 'See what there is to collect'],
    unknown: ['没有找到这个品牌', 'This brand was not found'],
  },
})
