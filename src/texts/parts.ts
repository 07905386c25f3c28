import { defineTexts } from '@/utils/i18n'

/** What shared components say by themselves. */
defineTexts({
  week: {
    Mon: ['周一', 'Mon'],
    Tue: ['周二', 'Tue'],
    Wed: ['周三', 'Wed'],
    Thu: ['周四', 'Thu'],
    Fri: ['周五', 'Fri'],
    Sat: ['周六', 'Sat'],
    Sun: ['周日', 'Sun'],
  },
  parts: {
    adCoins: ['广告币', 'Ad coins'],
    atLeast: ['最少 {n} 件', 'At least {n}'],
    atMost: ['最多 {n} 件', 'At most {n}'],
    hadAll: ['你的那份已经拿过了', 'You have had your share'],
    fewer: ['减少', 'Fewer'],
    notNow: ['再想想', 'Not now'],
    stepBack: ['上一步', 'Back'],
    stepOn: ['下一步', 'Next'],
    linkFailed: ['链接暂时无法打开', "This link can't be opened right now"],
    moreOf: ['增加', 'More'],
    daysLeft: ['还剩 {n} 天', '{n} {n:day|days} left'],
    listening: ['正在聆听…', 'Listening…'],
    listeningNote: ['说完会自动上屏，或点一下结束', 'Your words appear when you are done'],
    listeningEnd: ['结束', 'Stop'],
    dayLeft: ['还剩 1 天', '1 day left'],
    takeReward: ['收下', 'Thanks'],
    rewardCame: ['金蛋到账', 'Gold eggs for you'],
    signed: ['签到成功', 'Checked in'],
    signedStreak: ['已连续签到 {n} 天', '{n} {n:day|days} in a row'],
    signedBonus: ['连续 {n} 天，多得 {eggs} 枚', '{n} {n:day|days} in a row, {eggs} eggs extra'],
    and: ['、', ', '],
    andOthers: ['{names}等 {n} 件', '{names}, {n} in all'],
  },
})
