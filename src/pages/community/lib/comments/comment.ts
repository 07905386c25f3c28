/** A comment as all threads show it, whatever the server calls its fields. */
import { bodyOf } from '@/api/helpers'
import type { CommentRecord, CommentReplyRecord, NewComment } from '@/api/modules/community'
import { normalizeCommunityImageUrl } from '@/subjects/community/images'
import { sayAgo } from '@/utils/say-time'
import { tokenizeEmoji, type EmojiSegment } from '@/utils/emoji'
import { countIn, countOf, flagIn, numberOf, recordOf, textIn, textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { getStoredUserInfo } from '@/utils/auth'
import { serverNow } from '@/utils/server-time'

interface Words {
  id: number | string
  userId: number
  name: string
  segs: EmojiSegment[]
  images: string[]
}
export interface ThreadReply extends Words {
  /** Who is answered, empty when that is who wrote the comment. */
  to: string
}
export interface ThreadComment extends Words {
  avatar: string
  time: string
  floor: number
  isAuthor: boolean
  isPinned: boolean
  isLiked: boolean
  likeCount: number
  /** How many there are, where not all of them came with it; else 0. */
  replyCount: number
  replies: ThreadReply[]
}

function wordsOf(record: CommentRecord | CommentReplyRecord): Words {
  const user = recordOf(record.user)
  return {
    id: record.id,
    userId: countOf(record.user_id, user.id),
    name:
      textOf(record.nickname, user.nickname, record.user_nickname, record.username, record.user_name) || t('commentListPage.userDefault'),
    segs: tokenizeEmoji(textIn(record, 'content', 'text')),
    images: (Array.isArray(record.images) ? record.images : []).map(normalizeCommunityImageUrl),
  }
}

const repliesOf = ({ replies, reply_count }: CommentRecord): Pick<ThreadComment, 'replies' | 'replyCount'> => {
  const shown = (Array.isArray(replies) ? replies : []).map((reply) => ({ ...wordsOf(reply), to: textOf(reply.reply_to) }))
  const count = numberOf(reply_count)
  return { replies: shown, replyCount: count > shown.length ? count : 0 }
}

export const commentOf = (record: CommentRecord): ThreadComment => ({
  ...wordsOf(record),
  avatar: normalizeCommunityImageUrl(textOf(record.user_avatar, record.avatar, record.user?.avatar)),
  time: sayAgo(record.created_at ?? ''),
  floor: numberOf(record.floor),
  isAuthor: flagIn(record, 'is_author'),
  isPinned: flagIn(record, 'is_pinned'),
  isLiked: flagIn(record, 'is_liked'),
  likeCount: countIn(record, 'like_count', 'likeCount'),
  ...repliesOf(record),
})

/** What the member has just said, until the thread is read again. Some servers answer with no more than the eggs for it. */
export function saidNow(answer: unknown, { content, images }: NewComment): ThreadComment {
  const me = getStoredUserInfo()
  const now = serverNow()
  return commentOf({
    id: -now,
    user_id: Number(me?.id) || 0,
    user_nickname: me?.nickname || t('communityComments.me'),
    user_avatar: me?.avatar,
    content,
    images,
    created_at: String(now),
    ...bodyOf(answer as CommentRecord),
  })
}
