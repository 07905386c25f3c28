/*
 * Registers, when imported, the Chinese and English words for the review of reported content.
 */
import { defineTexts } from '@/utils/i18n'

// The keys pending, approved and rejected equal the status values; useReview also shows the latter
// two as the message after a decision.
defineTexts({
  communityReview: {
    pending: ['待审核', 'Waiting'],
    approved: ['已通过', 'Approved'],
    rejected: ['已拒绝', 'Rejected'],
    approve: ['通过', 'Approve'],
    reject: ['拒绝', 'Reject'],
    rejectReason: ['为什么拒绝？', 'Why not?'],
    rejectReasonPlaceholder: ['作者会看到这句话', 'The author will read this'],
    empty: ['这里没有动态', 'No posts here'],
    moderatorsOnly: ['这里只有版主能看', 'Only moderators see this page'],
    shareCardTitle: ['社区内容审核', 'Looking after the community'],
    shareCardPromo: ['{n} 条等待审核', '{n} {n:post|posts} waiting'],
    shareCardNote: ['一起把这里照看好', 'Together we keep it a good place'],
  },
})
