import { defineTexts } from '@/utils/i18n'

/** What an announcement for creators says about itself, wherever it is shown. */
defineTexts({
  announcementPart: {
    image: ['图文', 'Image & text'],
    video: ['视频', 'Video'],
    commission: ['佣金', 'Commission'],

    xiaohongshu: ['小红书', 'Xiaohongshu'],
    douyin: ['抖音', 'Douyin'],
    wechat: ['微信', 'WeChat'],
    shipinhao: ['视频号', 'Channels'],
    bilibili: ['B站', 'Bilibili'],
    weibo: ['微博', 'Weibo'],
    kuaishou: ['快手', 'Kuaishou'],
    otherPlatform: ['其他', 'Other'],

    applied: ['已报名', 'Applied'],
    workDue: ['待提交', 'Work due'],
    underway: ['接单中', 'Under way'],
    done: ['已完成', 'Done'],
    refused: ['已拒绝', 'Declined'],
    cancelled: ['已取消', 'Cancelled'],
    appealing: ['申诉中', 'Appealed'],

    settlementDue: ['待结算', 'To be paid'],
    settlementPending: ['待定时释放', 'Pending'],
    settled: ['已结算', 'Paid'],
    settlementFailed: ['结算失败', 'Payment failed'],

    budgetUsed: ['预算已用尽', 'Budget used'],
    quotaFull: ['名额已满', 'Quota full'],
    closed: ['暂不可接单', 'Not open'],
    ended: ['已截止', 'Closed'],
    daysLeft: ['剩余 {n} 天', '{n} {n:day|days} left'],
    match: ['匹配度 {n}%', '{n}% match'],
    views: ['{n} 人看过', '{n} {n:view|views}'],

    fans: ['粉丝', 'Followers'],
    fansBetween: ['粉丝 {range}', 'Followers {range}'],
    levelFrom: ['达人等级 ≥ Lv.{n}', 'Creator level ≥ {n}'],
    quota: ['名额', 'Places'],
    region: ['地域', 'Region'],
    level: ['达人等级', 'Level'],
    unlimited: ['不限', 'Any'],

    certified: ['已认证', 'Certified'],
    matchLabel: ['匹配度', 'Match'],
    reward: ['任务报酬', 'Task reward'],
    conditions: ['参与条件', 'Who can join'],
    interaction: ['报名互动', 'So far'],
    taken: ['已接 {n}', '{n} taken'],
    confirmed: ['已确认 {n}', '{n} confirmed'],
    budget: ['总预算 {n}', 'Budget {n}'],
    eggs: ['{n} 金蛋', '{n} gold eggs'],
    networkError: ['网络连接异常，请检查网络后重试', 'Network connection failed. Check your connection and try again.'],
    serverError: ['服务暂时不可用，请稍后重试', 'The service is temporarily unavailable. Try again later.'],
    // Days, then the clock.
    countdown: ['{days}天 {clock}', '{days}d {clock}'],
  },
})
