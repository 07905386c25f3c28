import { defineTexts } from '@/utils/i18n'

defineTexts({
  homePage: {
    // Head
    morning: ['早上好', 'Good morning'],
    noon: ['中午好', 'Hello'],
    afternoon: ['下午好', 'Good afternoon'],
    evening: ['晚上好', 'Good evening'],
    greet: ['{greeting}，{name}', '{greeting}, {name}'],
    rewardsWait: ['有 {n} 份奖励等你领', 'Rewards ready: {n}'],
    tasksToday: ['今天有 {n} 个任务可做', '{n} tasks to do today'],
    welcome: ['今天也来攒金蛋', 'Good to see you'],
    searchHint: ['搜门店、好物、漫步路线', 'Shops, goods, city walks'],
    scanHint: ['扫票根、核销码和门店码', 'Scan tickets and store codes'],
    scan: ['扫一扫', 'Scan'],
    chooseCity: ['选城市', 'City'],
    cityTitle: ['想看看哪座城市', 'Which city would you like to see?'],
    messages: ['消息', 'Messages'],

    // The day: signing in and the eggs
    streak: ['已连续签到 {n} 天', '{n} days in a row'],
    noStreak: ['今天来签到', 'Check in today'],
    nextReward: ['满 {days} 天，多得 {points} 枚金蛋', '{points} extra eggs after {days} days'],
    signIn: ['签到', 'Check in'],
    signed: ['已签到', 'Done'],
    signedToast: ['签到成功，+{n} 金蛋', 'Checked in: +{n} Gold Eggs'],
    signedAlready: ['今天已经签到', 'You have checked in today'],
    available: ['我的金蛋', 'My gold eggs'],
    earnedToday: ['今天得到', 'Earned today'],
    claimAll: ['领取 {n} 份奖励', 'Claim {n}'],
    assetClaimedToast: ['领取了 {n} 份奖励，+{sum} 金蛋', '{n} rewards claimed: +{sum} Gold Eggs'],
    assetClaimFailedToast: ['{n} 份没有领到，稍后再试', '{n} not claimed, try again later'],
    guestTitle: ['登录以后，金蛋记在你名下', 'Log in and keep your eggs'],
    guestNote: ['每天签到都有，攒够就换', 'Some every day, then swap them'],

    // Ways on
    entryGames: ['小游戏', 'Games'],
    entryWalks: ['城市漫步', 'City walks'],
    entryStores: ['逛门店', 'Shops'],
    entryCoupons: ['优惠券', 'Coupons'],
    entryInvite: ['邀请好友', 'Invite'],

    // Tasks
    tasksTitle: ['今天做什么', 'To do today'],
    tabNewbie: ['新人', 'Welcome'],
    tabHot: ['大家在做', 'Popular'],
    tabHigh: ['金蛋多', 'Top pay'],
    taskGo: ['去完成', 'Start'],
    taskDone: ['已完成', 'Done'],
    taskLevel: ['LV{n} 可做', 'From LV{n}'],
    taskUnavailable: ['任务暂时打不开', 'This task does not open right now'],

    // Activities
    activitiesTitle: ['正在热闹', 'Happening now'],
    activityDescFallback: ['点开看看怎么参加', 'Have a look how to take part'],
    activityParticipants: ['{n} 人参加', '{n} joined'],
    activityCount: ['{n} 件', '{n} items'],
    activityRating: ['{n} 分', '{n}'],
    activityUnavailable: ['这个活动暂时打不开', 'This does not open right now'],
    activityOther: ['活动', 'Event'],
    activity_trial: ['试用', 'Trial'],
    activity_groupbuy: ['拼团', 'Group buy'],
    activity_seckill: ['限时抢', 'Flash sale'],
    activity_recycle: ['旧物换蛋', 'Recycling'],
    activity_bargain: ['砍价', 'Bargain'],
    activity_marketing: ['品牌活动', 'Brand event'],
    activity_promotion: ['推广', 'Referral'],
    deviceTrial: ['附近设备领取', 'From a machine nearby'],
    onlineTrial: ['线上试用', 'Sent to you'],
    updatedAt: ['{d}更新', 'Updated {d}'],
    monthDay: ['{m} 月 {d} 日', '{m}/{d}'],
    viewNow: ['去看看', 'View'],
    shareTitle: ['Pembrik，做任务赚金蛋兑好礼', 'Pembrik: earn gold eggs and swap them for gifts'],

    // Games
    gamesTitle: ['玩一局', 'Play a round'],
    gameFallback: ['小游戏', 'Mini game'],
    gameDescFallback: ['玩一局就有金蛋', 'Every round can earn eggs'],
    gamePlayedCount: ['{n} 人玩过', '{n} played'],
    gameRewardIssuedLabel: ['已送出', 'Given out'],
    gameCostLabel: ['已花掉', 'Spent'],
    gameUnavailable: ['这个游戏暂时打不开', 'This game does not open right now'],
    playNow: ['去玩', 'Play'],

    // Rankings
    rankingsTitle: ['排行榜', 'Rankings'],
    rankPoints: ['金蛋榜', 'Gold eggs'],
    rankGames: ['游戏榜', 'Games'],
    me: ['我', 'Me'],
    toBoard: ['再得 {n} 枚上榜', '{n} more to get here'],
    rounds: ['{n} 局', '{n} rounds'],
    score: ['{n} 分', '{n} points'],

    // Trials
    trialsTitle: ['先试再换', 'Try it first'],
    trialOnline: ['寄到家', 'By post'],
    trialDevice: ['附近领', 'Nearby'],
    trialCount: ['{n} 人试过', '{n} tried it'],
    trialUnavailable: ['这个试用暂时打不开', 'This trial does not open right now'],

    // The city
    discoveryTitle: ['附近值得去', 'Worth a visit'],
    discoveryTitleCity: ['{city}值得去', 'Worth a visit in {city}'],
    zones: ['走走', 'Walks'],
    sightsTab: ['景点', 'Sights'],
    foods: ['吃喝', 'Food'],
    universities: ['高校', 'Universities'],
    university: ['高校', 'University'],
    malls: ['{n} 商场', '{n} malls'],
    sights: ['{n} 景点', '{n} sights'],
    hotels: ['{n} 酒店', '{n} hotels'],
    students: ['在校 {n} 人', '{n} students'],
    placeUnavailable: ['这个地方暂时打不开', 'This place does not open right now'],

    // The exchange list
    exchangeTitle: ['金蛋换好物', 'Swap your eggs'],
    productFallback: ['金蛋商品', 'Gold-egg product'],
    benefitFallback: ['品牌权益', 'Brand benefit'],
    benefitCoupon: ['优惠券', 'Coupon'],
    benefitDigital: ['数字权益', 'Digital'],
    benefitDevice: ['样品', 'Sample'],
    benefitFree: ['免费', 'Free'],
    productUnavailable: ['这件商品暂时打不开', 'This product does not open right now'],

    // When it does not go well
    loadFailedPullRetry: ['没加载出来，下拉再试一次', 'That did not load, pull down to try again'],
    slowNetwork: ['网络有点慢', 'The network is slow'],
    empty: ['还没有内容', 'Nothing here yet'],
    emptyNote: ['有新鲜事，会先放在这里', 'News will show up here first'],

    // Scanning
    scanInvalid: ['没有扫到内容，换个角度再试', 'Nothing was read, try another angle'],
    scanTicketNeedLoginTitle: ['登录后再换金蛋', 'Log in first'],
    scanTicketNeedLoginContent: ['票根换来的金蛋要记在你名下', 'The gold eggs need an account to go to'],
    scanTicketLoginGo: ['去登录', 'Log in'],
    scanResultTitle: ['扫到的内容', 'What the code says'],
    scanResultHint: ['这里没有能打开它的页面，可以复制出来', 'No page here opens it, but you can copy it'],
    scanFaceValue: ['票面', 'Face value'],
    scanTail: ['尾号', 'Ends in'],
    scanBalance: ['广告币', 'Ad coins'],
    scanAgain: ['再扫一张', 'Scan another'],
  },
})
