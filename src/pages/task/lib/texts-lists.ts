import { defineTexts } from '@/utils/i18n'

/** Words of the pages that list tasks: all of them, a member's own, and what came of them. */
defineTexts({
  navPages: {
    pages__task__list: ['任务列表', 'Tasks'],
  },
  taskListPage: {
    title: ['任务', 'Task'],
    sort: ['排序', 'Sort by'],
    sortLatest: ['最新', 'Newest'],
    sortReward: ['金蛋最多', 'Most eggs'],
    sortPopularity: ['最多人做', 'Most joined'],
    sortDeadline: ['快结束的', 'Ending soon'],
    statusAll: ['全部状态', 'Any status'],
    source: ['来源', 'From'],
    sourceAll: ['全部来源', 'From anyone'],
    sourcePlatform: ['平台任务', 'Pembrik'],
    sourceBrand: ['品牌任务', 'Brands'],
    until: ['{time} 截止', 'until {time}'],
    join: ['领取', 'Join'],
    viewProgress: ['看进度', 'Progress'],
    viewDetail: ['看详情', 'Details'],
    completed: ['这个任务已经完成', 'This task is done'],
    claimSuccess: ['领取成功', 'You are in'],
    empty: ['没有找到任务', 'No tasks found'],
    sharePromo: ['{n} 个任务等你来', '{n} tasks to choose from'],
    shareNote: ['做完就有金蛋', 'Each one brings gold eggs'],
  },
  taskListViewPage: {
    emptyDesc: ['换个筛选看看，或者晚点再来', 'Try another filter, or come back later'],
    loadMore: ['加载更多', 'Show more'],
  },
  myTaskPage: {
    claimable: ['可领取', 'Open'],
    claimed: ['进行中', 'Under way'],
    submitted: ['待审核', 'In review'],
    rejected: ['未通过', 'Not accepted'],
  },
  newbiePage: {
    goDo: ['去完成', 'Go on'],
  },
  taskDetailPage: {
    newbieTask: ['新人任务', 'First steps'],
    dailyTask: ['每日任务', 'Daily'],
    hotTask: ['热门任务', 'Popular'],
    brandTask: ['品牌任务', 'Brands'],
    shareTask: ['分享', 'Share'],
    trialTask: ['试用', 'Trial'],
    gameTask: ['小游戏', 'Game'],
    reviewModalTitle: ['评价', 'Review'],
  },
})
