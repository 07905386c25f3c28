import { menuWays } from '@/generated/entries'
import { defineTexts } from '@/utils/i18n'

defineTexts({
  userHome: {
    guest: ['还没有登录', 'Not logged in'],
    guestNote: ['登录后，金蛋都记在你名下', 'Log in to keep your gold eggs'],
    guestTitle: ['先认识一下', 'Nice to meet you'],
    guestWelcome: ['登录就能签到、做任务，攒金蛋换东西', 'Log in to check in, do tasks and collect gold eggs'],
    joined: ['来 Pembrik 的第 {n} 天', 'Day {n} with Pembrik'],
    verified: ['已实名', 'Verified'],
    daren: ['达人', 'Creator'],
    merchantMark: ['商家', 'Merchant'],
    vip: ['VIP', 'VIP'],

    myEggs: ['我的金蛋', 'My gold eggs'],
    checkin: ['签到', 'Check in'],
    checkinDone: ['已签到', 'Checked in'],
    streak: ['连续签到 {n} 天', '{n} {n:day|days} in a row'],
    noStreak: ['今天签到了吗？', 'Checked in today?'],
    checkedIn: ['今天已经签到了', "You've already checked in today"],
    checkinFailed: ['没签上，请再试一次', "That didn't work, please try again"],

    couponCount: ['优惠券', 'Coupons'],
    taskCount: ['任务', 'Tasks'],
    followers: ['粉丝', 'Followers'],
    orderCount: ['订单', 'Orders'],

    myOrders: ['我的订单', 'My orders'],
    pendingReview: ['待评价', 'To review'],
    afterSale: ['退换', 'Returns'],

    sorvane: ['城市漫步 Sorvane', 'City walks with Sorvane'],
    sorvaneNote: ['把攻略变成走过的一段路', 'Turn a guide into a walk'],
    goSorvane: ['去Sorvane', 'Go to Sorvane'],
    sorvaneFailed: [
      '跳转没成功。可以在微信里搜索「Sorvane」小程序查城市出行攻略。',
      'That didn\'t open. Search for the mini program "Sorvane" in WeChat to find city guides.',
    ],
    sorvaneUnsupported: [
      '当前版本不支持跳转，请微信搜索「Sorvane」小程序。',
      'This version cannot open it. Please search for the mini program "Sorvane" in WeChat.',
    ],

    signatureEmpty: ['写一句介绍自己的话', 'Say something about yourself'],
    signatureTitle: ['个性签名', 'About me'],
    signatureHint: ['最多 60 个字', 'Up to 60 characters'],
    sigEmpty: ['先写点什么吧', 'Please write something first'],
    sigUpdated: ['签名已更新', 'Saved'],
    avatarTitle: ['头像', 'Photo'],
    avatarChoose: ['从相册选一张', 'Choose from album'],
    avatarUpdated: ['头像已更新', 'Photo updated'],
    logout: ['退出登录', 'Log out'],
  },
})

defineTexts({
  userGroup: {
    mine: ['我的东西', 'My things'],
    out: ['出门逛逛', 'Out and about'],
    circle: ['圈子', 'My circle'],
    earning: ['赚金蛋', 'Earning eggs'],
  },
})

/** Layouts that the server publishes may name these texts, too. */
defineTexts({ userHome: Object.fromEntries(menuWays.map(({ key, title }) => [key, title])) })
