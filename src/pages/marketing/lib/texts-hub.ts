import { defineTexts } from '@/utils/i18n'

defineTexts({
  marketingIndexPage: {
    title: ['今天玩点什么', 'What would you like today?'],
    subtitle: ['便宜的、好玩的，都在这里', 'All offers and games in one place'],
    shareCardTitle: ['今天玩点什么', 'What would you like today?'],
    shareCardPromo: ['{n} 个活动等你来', '{n} {n:thing|things} to do'],
    shareCardNote: ['一起来赢金蛋', 'Come and win gold eggs'],
  },
  marketingActivitiesPage: {
    empty: ['还没有活动', 'No activities yet'],
    shareTitle: ['好玩的都在这里', 'Plenty to do'],
    sharePromo: ['{n} 个活动等你来', '{n} {n:thing|things} to do'],
    shareNote: ['分成 {m} 类，慢慢挑', 'In {m} {m:group|groups}, take your time'],
  },
  gridLotteryPage: {
    title: ['九宫格抽奖已下线', 'The grid lottery has ended'],
    note: [
      '该玩法已停止运营，抽奖与奖品发放统一迁移至「幸运大转盘」。',
      "It isn't run any more. All draws and prizes have moved to the lucky wheel.",
    ],
    toWheel: ['前往幸运大转盘', 'Go to the lucky wheel'],
    toHome: ['返回首页', 'Back to home'],
  },
  ladderRewardPage: {
    bannerLabel: ['每到一级，都有奖励', 'A reward on each step'],
    bannerTitle: ['一级一级往上走', 'One step at a time'],
    fallbackName: ['阶梯奖励', 'Ladder'],
    fallbackType: ['累计', 'In all'],
    empty: ['还没有阶梯奖励', 'No ladders yet'],
    emptyHint: ['有了新的，会放在这里', 'New ones will appear here'],
    levelProgress: ['{reached}/{total} 级', '{reached} of {total}'],
    allDone: ['全部到手，一共 {cur}', 'All yours, {cur} in all'],
    needNext: ['还差 {remain}，已有 {cur}/{target}', '{remain} more, {cur} of {target} so far'],
    cumulative: ['已有 {cur}', '{cur} so far'],
    claimedStatus: ['已得到', 'Yours'],
    inProgress: ['正在走这一级，{cur}/{threshold}', 'On your way, {cur} of {threshold}'],
    lockedStatus: ['到 {threshold} 就有', 'At {threshold}'],
    pointsReward: ['{n}金蛋', '{n} gold eggs'],
    couponReward: ['优惠券', 'Coupon'],
    shareTitle: ['一级一级往上走', 'One step at a time'],
    sharePromo: ['{n} 个阶梯等你来', '{n} {n:ladder|ladders} to climb'],
    shareNote: ['一共 {n} 级奖励', '{n} {n:reward|rewards} on the way'],
  },
})
