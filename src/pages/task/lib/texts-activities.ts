/*
 * Registers the words of the activity feed, Chinese first and English second. Nothing is exported,
 * so importing it is what makes the words known. Callers fill in {n} and {reward}, and
 * {n:entry|entries} holds the singular and plural forms for n.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({
  taskActivityFeedPage: {
    completed: ['完成了', 'Finished'],
    rewarded: ['拿到奖励', 'Rewarded'],
    started: ['开始做', 'Started'],
    shared: ['分享了', 'Shared'],
    nearby: ['附近', 'Nearby'],
    userNoName: ['会员 {n}', 'Member {n}'],
    justNow: ['刚刚', 'Just now'],
    taskDefault: ['任务', 'Task'],
    like: ['赞', 'Like'],
    liked: ['已赞', 'Liked'],
    comment: ['评论', 'Comment'],
    loadMoreTip: ['往下看更多', 'Scroll for more'],
    emptyText: ['还没有动态', 'No activity yet'],
    emptyDesc: ['做个任务，成为第一个', 'Do a task and be the first'],
    shareTitle: ['看看大家在做什么任务', 'See what others are doing'],
    sharePromo: ['{n} 条新动态', '{n} new {n:entry|entries}'],
    shareNote: ['大家得到了 {reward} 金蛋', '{reward} gold eggs earned'],
  },
})
