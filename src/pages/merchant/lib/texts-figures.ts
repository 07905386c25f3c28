import { defineTexts } from '@/utils/i18n'

defineTexts({
  navPages: {
    pages__merchant__review: ['评价管理', 'Reviews'],
  },
  merchantReviewPage: {
    reviewCount: ['{n} 条评价', '{n} {n:review|reviews}'],
    starLevel: ['{n} 星', '{n} {n:star|stars}'],
    filterWithImage: ['有图', 'Photos'],
    filterGood: ['好评', 'Good'],
    filterMedium: ['中评', 'Fair'],
    filterBad: ['差评', 'Poor'],
    anonymousUser: ['匿名客人', 'A guest'],
    replyPrefix: ['店家回复：', 'Your reply: '],
    replyBtn: ['回复', 'Reply'],
    emptyText: ['还没有评价', 'No reviews here yet'],
    loadMoreText: ['再看一些', 'Show more'],
    formContent: ['客人说', 'They wrote'],
    noContent: ['只打了分，没有写字', 'Only stars, no words'],
    formReply: ['你的回复', 'Your reply'],
    replyPlaceholder: ['谢谢他们来，说说会怎么改', 'Thank them, and say what you will do'],
    submitReply: ['发布回复', 'Publish'],
    replyRequiredToast: ['先写下回复', 'Write a reply first'],
    replySuccessToast: ['回复已发布', 'Reply published'],
    shareCardTitle: ['客人这样说我们', 'What guests say about us'],
    shareCardPromo: ['{n} 条真实评价', '{n} honest {n:review|reviews}'],
    shareCardNote: ['平均 {r} 星', '{r} stars on average'],
  },
})
