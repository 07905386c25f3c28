import { defineTexts } from '@/utils/i18n'

defineTexts({
  squareBenefitsPage: {
    actionClaim: ['领取', 'Collect'],
    actionClaimed: ['已领取', 'Collected'],
    needLogin: ['请先登录', 'Please log in first'],
    claimOk: ['领取成功', "It's yours"],
    claimFail: ['领取失败，请稍后重试', "That didn't work. Try again later"],
  },
})
