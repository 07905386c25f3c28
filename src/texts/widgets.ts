import { defineTexts } from '@/utils/i18n'

/** What widgets say that stand on pages of many areas. The areas name some of these texts too. */
defineTexts({
  taskPage: {
    returnToTask: ['返回任务', 'Back to the task'],
  },
  taskCompletePage: {
    taskInProgress: ['任务中', 'Task in progress'],
    staySeconds: ['还需停留 {n} 秒', 'Stay {n} {n:second|seconds} more'],
    timeReached: ['浏览时长已达标，可返回核验', 'Time reached: go back to have it checked'],
    autoMonitorTip: ['正在自动核验，返回本页即可完成', 'It is checked by itself; come back here to finish'],
  },
  taskDetailPage: {
    brandMemberOnly: ['品牌会员专享', 'Members only'],
  },
  onlineTrialDetailPage: {
    tagHot: ['热门', 'Hot'],
    marketPrice: ['市场价 ¥{n}', 'Worth ¥{n}'],
    followDone: ['已关注', 'Following'],
    followPlus: ['+ 关注', '+ Follow'],
    goBrandHome: ['进店逛逛', 'Visit the shop'],
    merchantStat: ['商品 {a} 件 · 粉丝 {b} 人', '{a} {a:product|products} · {b} {b:follower|followers}'],
  },
  trialOnlineIndexPage: {
    free: ['免费', 'Free'],
  },
  trialRankingPage: {
    applied: ['{n} 人申请', '{n} applied'],
  },
  trialHotListPage: {
    applyNow: ['去申请', 'Apply'],
  },

  hint: {
    info: ['提示信息', 'Good to know'],
    success: ['操作成功', 'Done'],
    warning: ['请注意', 'Please note'],
    error: ['发生错误', 'Something went wrong'],
    close: ['关闭', 'Close'],
  },

  notice: {
    empty: ['暂无公告内容', 'This announcement has no text'],
  },
  parts: {
    me: ['我', 'Me'],
    tryIt: ['试', 'T'],
    pageFailed: ['页面暂时无法打开', "This page can't be opened right now"],
    askShop: ['问店家', 'Ask the shop'],
    mailCopied: ['邮箱已复制', 'E-mail address copied'],
  },

  followGuide: {
    title: ['关注服务号，金蛋到账必达', 'Follow us and never miss an egg'],
    text: [
      '关注后金蛋变动、任务审核结果会直接推到微信，不用打开小程序，也不受消息次数限制。',
      'Updates on your gold eggs and tasks come straight to WeChat, without opening the app.',
    ],
    save: ['长按或截图保存二维码', 'Press and hold the code, or take a screenshot'],
    scan: ['微信「扫一扫 → 相册」识别', 'In WeChat choose Scan, then Album'],
    bound: ['关注后自动绑定当前账号', 'Following links it to this account'],
    enlarge: ['点击放大二维码', 'Show the code larger'],
  },

  rankHonorPage: {
    brandSummary: ['{m} 家门店，{n} 家上榜', '{n} of {m} stores are on the boards'],
    awards: ['获得「{list}」', 'Awarded: {list}'],
    rankLine: ['{scope}{board}第 {n} 名{extra}', 'No. {n} · {board} · {scope}{extra}'],
    moreBoards: ['，共上 {n} 个榜', ' · on {n} {n:board|boards}'],
    listTitle: ['上榜情况', 'On the boards'],
    rankNo: ['第 {n} 名', 'No. {n}'],
    footPeriod: ['第 {n} 期，截至 {d}', 'Period {n}, until {d}'],
    foot: ['名次随榜单更新', 'Ranks follow the latest boards'],
    openDetail: ['看看怎么算的', "See how it's calculated"],
    dimReview: ['口碑', 'Reviews'],
    dimInteraction: ['互动', 'Interaction'],
    dimOrders: ['订单', 'Orders'],
    dimTask: ['任务', 'Tasks'],
    dimFulfill: ['履约', 'Service'],
    dimCompleteness: ['资料', 'Profile'],
    dimZoneHeat: ['片区热度', 'Area buzz'],
    dimPosition: ['位置', 'Location'],
  },
  rankDetailPage: {
    rankTitle: ['榜单', 'Board'],
    rankCount: ['{n} 个榜单', 'Boards: {n}'],
    ofTotal: ['共 {n} 个', 'of {n}'],
  },
})
