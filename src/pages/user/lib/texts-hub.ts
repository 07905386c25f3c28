/*
 * Registers the words of the creator hub, from the login prompt and the invitation through
 * applying and waiting to the services, the filters by progress and the share card. Nothing is
 * exported: loading the module runs defineTexts, and pages then find the words by group and key.
 * Each text is a pair, Chinese first and English second, so swapping the two would show the wrong
 * language. Names in braces are filled in by whoever asks for the text, and both halves of a pair
 * must use the names that the caller passes.
 */
import { defineTexts } from '@/utils/i18n'

// The key under navPages is the path of the page with each slash written as two underscores. In
// English, {n:fan|fans} picks the word by the number, giving "1 fan" but "3 fans"; Chinese needs
// no such choice. Texts that read alike in English, such as become and toApply, differ in Chinese
// and so keep keys of their own.
defineTexts({
  navPages: {
    pages__user__daren__index: ['达人中心', 'Creator hub'],
  },
  darenHubPage: {
    loginTitle: ['登录后进入达人中心', 'Log in to open your creator hub'],
    loginNote: ['查看通告进度、申请记录与收益明细', 'See your announcements, applications and earnings'],
    login: ['立即登录', 'Log in'],
    daren: ['达人', 'Creator'],
    level: ['达人经验', 'Creator level'],
    available: ['可提现收益', 'Ready to withdraw'],
    pending: ['待结算 {sum}', '{sum} pending'],
    home: ['达人主页', 'Creator page'],
    figures: ['粉丝 {fans} · 获赞 {likes} · 内容 {contents}', '{fans} fans · {likes} likes · {contents} posts'],

    invited: ['您已获得达人申请资格', 'You are invited to be a creator'],
    inviteReason: ['累计消费和订单数量已达到达人邀请门槛', 'Your purchases and orders have earned you an invitation'],
    invitedAt: ['达标时间：{time}', 'Since {time}'],
    apply: ['立即申请成为达人', 'Apply now'],

    become: ['成为达人', 'Become a creator'],
    becomeNote: ['接品牌通告和合作，内容能换来收益', 'Work with brands and get paid for what you create'],
    mark: {
      fans: ['粉丝 {n}', '{n} {n:fan|fans}'],
      contents: ['内容 {n}', '{n} {n:post|posts}'],
      likes: ['获赞 {n}', '{n} {n:like|likes}'],
    },
    needed: ['至少 {n}', 'At least {n}'],
    met: ['已达到', 'Reached'],
    toApply: ['申请成为达人', 'Become a creator'],
    waiting: ['正在审核', 'Under review'],
    waitingNote: [
      '达人申请已经交上，一般几分钟，结果会发消息给你',
      'We got your application. A message tells you the result in a few minutes.',
    ],

    banner: ['品牌通告 · 达人合作', 'Brands look for creators'],
    bannerNote: ['接品牌通告 · 创作内容 · 获得推广奖励', 'Pick an announcement, create, get rewarded'],
    look: ['立即查看', 'Have a look'],

    cooperations: ['品牌合作', 'Brands'],
    tasks: ['达人任务', 'Tasks'],
    statistics: ['数据', 'Figures'],
    levels: ['等级权益', 'Levels'],
    ranking: ['达人榜', 'Ranking'],

    services: ['达人服务', 'For creators'],
    announcements: ['我的通告', 'Announcements'],
    announcementsNote: ['报名、交稿和结算', 'Applications, work and pay'],
    earnings: ['我的收益', 'Earnings'],
    earningsNote: ['收益明细与结算', 'Details and payouts'],
    campus: ['校园选品池', 'Campus goods'],
    campusNote: ['领推广码，参与品牌校园推广', 'Get a code and promote brands on campus'],
    promotion: ['我的推广', 'Referrals'],
    promotionNote: ['推广码成交与奖励', 'What your codes brought'],
    square: ['通告广场', 'Browse all'],
    squareNote: ['发现品牌创作任务', 'Find work for brands'],
    cards: ['我的名片', 'My cards'],
    cardsNote: ['管理平台主页与默认名片', 'Your accounts elsewhere'],

    byProgress: ['按合作进度筛选', 'By progress'],
    accepted: ['接单中', 'In progress'],
    pendingSubmit: ['待提交', 'To hand in'],
    settled: ['已结算', 'Paid'],
    noAccepted: ['暂无接单中的通告', 'Nothing in progress'],
    noPendingSubmit: ['暂无待提交的通告', 'Nothing to hand in'],
    noSettled: ['暂无已结算的通告', 'Nothing paid yet'],

    shareTitle: ['Pembrik · 达人中心', 'Pembrik · Creator Hub'],
    sharePromo: ['出内容 获推广奖励', 'Create & earn rewards'],
    shareNote: ['品牌通告 · 达人合作', 'Brand tasks for creators'],
    shareBadge: ['达人合作', 'Creator'],
    shareCta: ['去接单', 'Take tasks'],
    shareForward: ['Pembrik · 达人中心，接品牌通告', 'Pembrik Creator Hub · Take brand tasks'],
  },
})
