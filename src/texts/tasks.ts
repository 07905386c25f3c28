import { defineTexts } from '@/utils/i18n'

/** Words about tasks that the task tab, the task pages and brand pages share. */
defineTexts({
  /** Where a task leads, when it cannot be opened from here. */
  taskTarget: {
    programClosed: ['无法打开目标小程序', 'The mini program did not open'],
    copyReady: ['已准备复制目标链接，可到浏览器或其他应用中打开。', 'We copy its address, so that you can open it in a browser.'],
    notHere: ['暂时无法直接打开', 'This does not open from here'],
    noProgram: ['目标页面未配置小程序跳转信息，已为你准备复制链接。', 'We copy the address of the page for you.'],
  },
  taskPage: {
    loadFailed: ['加载失败', 'Failed to load'],
    myTasks: ['我的任务', 'My tasks'],
    brandTask: ['品牌任务', 'Brand task'],
    platformTask: ['平台任务', 'Platform task'],
    typeBrand: ['品牌', 'Brand'],

    inProgress: ['进行中', 'In progress'],
    reviewing: ['审核中', 'In review'],
    completed: ['已完成', 'Done'],
    noPlaces: ['名额已满', 'Full'],
    tasksCompleted: ['完成任务', 'tasks done'],
    participantsCount: ['{n} 人参加', '{n} joined'],

    periodOnce: ['只做一次', 'Once'],
    periodDaily: ['每天一次', 'Every day'],
    periodWeekly: ['每周一次', 'Every week'],
    periodMonthly: ['每月一次', 'Every month'],

    goDoTask: ['去完成', 'Start'],
    goClaim: ['去领取', 'Collect'],
    goSignin: ['去签到', 'Check in'],
    goTrial: ['去试用', 'Try it'],
    goExchange: ['去兑换', 'Exchange'],
    claimNow: ['领取', 'Collect'],
    adCoins: ['广告币', 'ad coins'],

    shareTitle: ['做任务，攒金蛋', 'Do tasks, collect gold eggs'],
    sprintProgressText: ['完成 {done} 个，得到 {earned} 枚金蛋', '{done} done, {earned} gold eggs earned'],
  },
  taskDetailPage: {
    claimRecordMissing: ['没有找到任务记录，请刷新', 'No record found, please refresh'],
    adPointsClaimed: ['广告币已到账', 'Ad coins received'],
  },
  taskType: {
    browse: ['看一看', 'Browse'],
    store_visit: ['到店任务', 'In store'],
    store_checkin: ['签到打卡', 'Check in'],
    content: ['写一写', 'Post'],
    dianping: ['评价', 'Review'],
    follow: ['收藏品牌', 'Follow'],
    game: ['小游戏', 'Game'],
    share: ['分享', 'Share'],
    survey: ['问卷', 'Survey'],
    signin: ['签到', 'Check-in'],
    profile: ['个人资料', 'Profile'],
    realname: ['实名认证', 'Real name'],
    login: ['新人', 'Welcome'],
    ad: ['看视频', 'Video'],
    exchange: ['兑换', 'Exchange'],
    steps: ['走路', 'Walking'],
    member: ['品牌会员', 'Membership'],
    other: ['任务', 'Task'],
  },
  venueBrandPage: {
    badgeHot: ['热门', 'Hot'],
    badgeNew: ['新', 'New'],
    badgeRecommend: ['推荐', 'Pick'],
  },
})
