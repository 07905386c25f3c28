/*
 * Registers the Chinese and English words of the reviews page, including its share card, when
 * loaded; the score's unit is written in Chinese only, and English shows the bare number.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({
  announcementReviewsPage: {
    overallRating: ['综合评分', 'Overall'],
    starUnit: ['{n} 分', '{n}'],
    anonymousUser: ['匿名用户', 'A member'],
    emptyText: ['还没有人评价', 'No reviews yet'],
    emptyNote: ['去过的人写下的感受，会出现在这里', 'What guests write will appear here'],
    loadMore: ['点这里看更多', 'Tap for more'],
    shareBadge: ['口碑', 'Reviews'],
    shareTitle: ['去过的人这样说', 'What guests say'],
    sharePromo: ['综合评分 {score}', 'Rated {score}'],
    shareNote: ['{n} 条真实评价', '{n} {n:review|reviews}'],
  },
})
