/*
 * Registers the Chinese and English words for rewards, comments and the comment part of the detail
 * page. It exports nothing: importing it is what makes the texts known, so that has to happen
 * before a key is looked up.
 */
import { defineTexts } from '@/utils/i18n'

// Each pair holds Chinese first, then English, and both need the same placeholders.
// useContentReward fills {label} and {n}, the hours, in received and coming. The group
// communityDetailPage also gets keys in texts-detail.ts, so a new key here must not repeat one
// from there.
defineTexts({
  contentReward: {
    takingPart: ['内容互动', 'Taking part'],
    received: ['{label}奖励已到账', '{label}: your reward is here'],
    coming: ['{label}奖励将在{n}小时后到账', '{label}: your reward comes in {n} h'],
    default: ['内容互动奖励已到账', 'Thank you for taking part'],
    titleIssued: ['奖励已到账', 'Reward received'],
    titlePending: ['奖励已记录', 'Reward noted'],
    eggs: ['金蛋', 'gold {n:egg|eggs}'],
    balance: ['当前余额 {n} 金蛋', 'Balance: {n} gold eggs'],
  },
  communityComments: {
    comment: ['评论', 'Comment'],
    reply: ['回复', 'Reply'],
    commentSuccess: ['评论成功', 'Comment posted'],
    replySuccess: ['回复成功', 'Reply posted'],
    author: ['作者', 'Author'],
    pinned: ['置顶', 'Pinned'],
    replyTo: [' 回复 {name}', ' to {name}'],
    says: ['：', ': '],
    replyPlaceholder: ['回复 {name}', 'Reply to {name}'],
    commentPlaceholder: ['说句话吧', 'Say something'],
    send: ['发送', 'Send'],
    emoji: ['表情', 'Emoji'],
    more: ['看更多评论', 'More comments'],
    report: ['举报该评论', 'Report this comment'],
    block: ['屏蔽该用户', 'Block this member'],
  },
  commentListPage: {
    userDefault: ['用户', 'Member'],
    emptyTitle: ['还没有评论', 'No comments yet'],
    emptyDesc: ['来说第一句吧', 'Be the first to say something'],
    noMore: ['没有更多评论了', 'That was all'],
  },
  communityDetailPage: {
    commentHead: ['{n} 条评论', '{n} {n:comment|comments}'],
    maxImages3: ['最多 3 张图片', 'Up to 3 pictures'],
    imageUploadFailed: ['图片没有传上去，请再试一次', 'The picture did not arrive. Please try again'],
    commentFunctionDisabled: ['评论功能暂未开放', 'Comments are not open yet'],
  },
})
