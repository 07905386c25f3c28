import { defineTexts } from '@/utils/i18n'

/** What the pages and the cards of the community share. */
defineTexts({
  communityPage: {
    anonymous: ['匿名用户', 'A member'],
    pleaseLogin: ['请先登录', 'Please log in first'],
    follow: ['关注', 'Follow'],
    followed: ['已关注', 'Following'],
    followPlus: ['+ 关注', '+ Follow'],
    brandNoHomepage: ['该品牌暂无主页', 'This brand has no page yet'],
    contentNoJump: ['内容暂不支持跳转', 'This cannot be opened yet'],
    loadFailed: ['加载失败', 'Failed to load'],
    noUserInfo: ['暂无用户信息', 'No details about this member'],
    taskCardDegraded: ['这个任务已经结束，先看看它的详情', 'This task has ended. Here are the details'],

    // Chinese counts large figures in ten thousands.

    gamePlayedCount: ['{n} 人玩过', 'Played by {n}'],
    gameRewardCount: ['得到 {n} 金蛋', 'Won {n} gold eggs'],
    taskCardReward: ['得到 {n} 金蛋', 'Earned {n} gold eggs'],
    exchangeCardCost: ['用了 {n} 金蛋', 'For {n} gold eggs'],
    exchangeCardCash: ['和 ¥{n}', 'and ¥{n}'],
    activityCardReward: ['最多 {n} 金蛋', 'Up to {n} gold eggs'],
    checkinCardReward: ['得到 {n} 金蛋', 'Earned {n} gold eggs'],
    userCardFans: ['{n} 位粉丝', '{n} {n:follower|followers}'],
    userCardTopics: ['{n} 条动态', '{n} {n:post|posts}'],
    userCardEnter: ['去看看', 'Visit'],

    citywalkTitle: ['城市商圈', 'City quarter'],
    citywalkSub: ['城市商圈互动', 'Out in the city'],
    citywalkShop: ['查看门店', 'See the store'],
    citywalkZone: ['查看商圈', 'See the quarter'],
    citywalkGuide: ['查看路书', 'See the route book'],
    citywalkDetail: ['查看详情', 'See details'],
  },
  communityTopics: { participantsUnit: ['{n} 人参加', '{n} joined'] },
})
