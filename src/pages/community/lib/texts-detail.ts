/*
 * Registers, when imported, the Chinese and English words for the page of a single post: its
 * actions, the reasons for a report, and the questions and answers around blocking and deleting.
 * It has no exports, so a page that needs these words has to have it loaded first.
 */
import { defineTexts } from '@/utils/i18n'

// Blocking has two sets of words: the keys ending in Author speak of who wrote the post, those
// ending in Writer of who wrote a comment, and their notes promise different things, so they can't
// be swapped. A form such as {n:like|likes} chooses the English word by the number, which gives "1
// like" but "3 likes"; the Chinese text needs only {n}. The group communityDetailPage is shared
// with texts-comments.ts, which holds the words for the comment list and its pictures.
defineTexts({
  communityPage: {
    noLocationCoords: ['该话题未提供位置坐标', 'This post does not say where exactly'],
  },
  communityDetailPage: {
    shareTitle: ['来看看这条动态', 'Have a look at this post'],
    gone: ['这条动态已经不在了', 'This post is no longer here'],
    goneNote: ['也许是作者收回了它', 'Perhaps its author took it back'],
    rejected: ['没有通过审核，只有你还看得到', 'This was not approved. Only you still see it'],
    copyWords: ['复制文字', 'Copy text'],
    wordsCopied: ['文字已复制', 'Text copied'],
    toCommunity: ['去社区看看', 'Visit the community'],
    likes: ['获赞 {n}', '{n} {n:like|likes}'],
    comments: ['评论 {n}', '{n} {n:comment|comments}'],
    forTask: ['为任务「{name}」写的', 'Written for the task “{name}”'],
    creator: ['创作者', 'Creator'],
    tip: ['打赏', 'Tip'],
    tipped: ['已打赏 {n}', 'You gave {n}'],
    like: ['点赞', 'Like'],
    comment: ['评论', 'Comment'],
    more: ['举报或屏蔽', 'Report or block'],
    share: ['分享这条动态', 'Share this post'],
    linkCopied: ['链接已复制', 'Link copied'],

    favorite: ['收藏', 'Save'],
    unfavorite: ['取消收藏', 'Remove from saved'],
    favorited: ['已收藏', 'Saved'],
    unfavorited: ['已取消收藏', 'No longer saved'],
    reportContent: ['举报该内容', 'Report this post'],
    reasonAds: ['垃圾广告', 'Spam or ads'],
    reasonVulgar: ['色情低俗', 'Sexual or vulgar'],
    reasonAttack: ['人身攻击', 'Personal attack'],
    reasonFalse: ['虚假信息', 'False information'],
    reasonStolen: ['侵权内容', 'Stolen content'],
    reasonOther: ['其他', 'Something else'],
    reported: ['举报已提交，平台将在 24 小时内处理', 'Thank you. We will look at it within 24 hours'],

    blockAuthor: ['屏蔽该作者', 'Block this author'],
    blockNoteAuthor: [
      '屏蔽后，该用户的内容将不再出现在你的信息流中，同时会提交平台审核。',
      'You will no longer see what they write, and we will look at it too.',
    ],
    block: ['屏蔽', 'Block'],
    blockedAuthor: ['已屏蔽，内容已移除', 'Blocked. Their posts are gone'],
    unknownAuthor: ['无法识别该作者', 'We cannot tell who wrote this'],

    blockWriter: ['屏蔽该用户', 'Block this member'],
    blockNoteWriter: [
      '屏蔽后，该用户的评论与内容将不再出现在你的视野中，同时会提交平台审核。',
      'You will no longer see their comments and posts, and we will look at them too.',
    ],
    blockedWriter: ['已屏蔽，评论已移除', 'Blocked. Their comments are gone'],
    unknownWriter: ['无法识别该用户', 'We cannot tell who this is'],

    delete: ['删除', 'Delete'],
    keep: ['留着', 'Keep it'],
    deleteTopicTitle: ['删除这条动态？', 'Delete this post?'],
    deleteTopicConfirm: ['评论和点赞也会一起消失', 'Its comments and likes will go with it'],
    deleted: ['已删除', 'Deleted'],
  },
})
