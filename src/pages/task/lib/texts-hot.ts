import { defineTexts } from '@/utils/i18n'

/** What many do: lists by heat, tasks of partners, news of members. */
defineTexts({
  taskPopularPage: {
    stAvailable: ['可参加', 'Open'],
    stProgress: ['进行中', 'In progress'],
    stCompleted: ['已完成', 'Done'],
    stLocked: ['还不能参加', 'Not open to you yet'],
    stExpired: ['已结束', 'Ended'],
    stReviewing: ['审核中', 'In review'],
    rate: ['完成率 {n}', '{n} complete it'],
    loadMore: ['往下看更多', 'Scroll for more'],
    empty: ['这里还没有热门任务', 'Nothing popular here yet'],
    emptyDesc: ['换个分类看看', 'Try another category'],
    sharePromo: ['{n} 个热门任务', '{n} popular {n:task|tasks}'],
  },
  taskHotPage: {
    bannerTitle: ['大家都在做', 'What everyone is doing'],
    bannerDesc: ['挑一个，一起做', 'Pick one and join in'],
    tabHot: ['最热', 'Hot'],
    tabReward: ['奖励高', 'High reward'],
    tabNew: ['最新', 'Newest'],
    participantCount: ['{n} 人参加', '{n} joined'],
    joinedLately: ['近 {days} 天 {n} 人参加', '{n} joined in {days} {days:day|days}'],
    nobodyYet: ['来做第一个', 'Be the first'],
    completionRate: ['完成率 {n}', '{n} complete it'],
    noTasks: ['还没有上榜的任务', 'No tasks on the list yet'],
    emptyDesc: ['晚点再来看看', 'Come back a little later'],
    shareNote: ['{n} 个任务，最高 {reward} 金蛋', '{n} {n:task|tasks}, up to {reward} gold eggs'],
  },
  exchangeTaskPage: {
    title: ['合作品牌的任务', 'Tasks of our partners'],
    subtitle: ['做完任务，金蛋拿去换好物', 'Earn gold eggs, then swap them'],
    taskFallback: ['完成任务，得到金蛋', 'Do it and collect gold eggs'],
    quotaLeft: ['还剩 {n} 个名额', '{n} {n:place|places} left'],
    quotaEnough: ['名额充足', 'Plenty of places left'],
    priceNote: ['CPA 是品牌为每次完成付的钱，你得到的是金蛋', 'CPA is what the brand pays for each task. You receive the gold eggs'],
    empty: ['还没有合作任务', 'No partner tasks yet'],
    emptyHint: ['晚点再来看看', 'Come back a little later'],
    sharePromo: ['{n} 个合作任务', '{n} partner {n:task|tasks}'],
    shareNote: ['最高 {reward} 金蛋', 'Up to {reward} gold eggs'],
  },
})
