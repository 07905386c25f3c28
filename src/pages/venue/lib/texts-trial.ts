import { defineTexts } from '@/utils/i18n'

defineTexts({
  navPages: {
    'pages__venue__tab-trial__index': ['逛试用', 'Trials all around'],
  },
  venueTrialPage: {
    figures: {
      open: ['可以申请', 'Open now'],
      today: ['今天申请', 'Today'],
      rate: ['通过率', 'Approved'],
      people: ['申请人次', 'Applications'],
    },
    ranking: ['热榜', 'Chart'],
    mine: ['我的试用', 'My trials'],
    hotTitle: ['大家都想试', 'Everybody wants these'],
    tabOnline: ['寄到家', 'By post'],
    tabDevice: ['附近领', 'Nearby'],
    daysTrial: ['试 {n} 天', '{n} {n:day|days}'],
    trialPricePrefix: ['试用价', 'Trial price'],
    takenDown: ['已结束', 'Over'],
    soldOut: ['名额已满', 'All taken'],
    empty: ['这一类还没有可以试的', 'Nothing of this kind yet'],
    devicesEmpty: ['5 公里内没有派样机', 'No machines within 5 km'],
    devicesEmptyNote: ['先看看能寄到家的', 'See what comes by post instead'],
    elsewhere: ['不知道你在哪里，先看这些', "We don't know where you are, so here are some"],
    addressTbd: ['地址待补充', 'No address yet'],
    claimableProducts: ['{n} 样可以领', '{n} {n:sample|samples}'],
    statusMaintenance: ['维护中', 'Closed'],
    statusNormal: ['可以领', 'Open'],
    statusFault: ['有故障', 'Out of order'],
    statusUnknown: ['状态未知', 'Unknown'],
    locationDeniedTitle: ['想看离你近的派样机？', 'Find machines near you?'],
    locationDeniedContent: ['在设置里允许使用位置就行', 'Allow the use of your location in the settings'],
    goSettings: ['去设置', 'Settings'],
    later: ['以后再说', 'Later'],
    shareCardTitle: ['好东西，先试过再决定', 'Good things, to try first'],
    shareCardHotCount: ['{n} 件大家都想试', '{n} that everybody wants'],
  },
  onlineTrialDetailPage: {
    tagHot: ['热门', 'Hot'],
    marketPrice: ['市场价 ¥{n}', 'Worth ¥{n}'],
  },
  trialRankingPage: {
    applied: ['{n} 人申请', '{n} applied'],
  },
  trialOnlineIndexPage: {
    free: ['免费', 'Free'],
  },
  trialHotListPage: {
    applyNow: ['去申请', 'Apply'],
  },
})
