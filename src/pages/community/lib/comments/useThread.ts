/** The comments of a post: reading on, liking one, reporting one or blocking who wrote it. */
import { bodyOf, extractList } from '@/api/helpers'
import { communityApi } from '@/api/modules/community'
import type { CommentRecord } from '@/api/modules/community'
import { useAction } from '@/composables/useAction'
import { usePagedList } from '@/composables/usePagedList'
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { isBlank } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openLogin } from '@/utils/navigation'
import { afterLike, type Likes } from '@/subjects/community/like'
import { block, choose, report } from '../detail/usePostMenu'
import { commentOf, type ThreadComment } from './comment'

const say = textsOf('communityComments')

/** A comment or a reply to one. */
export type Said = Pick<ThreadComment, 'id' | 'userId'>

export const isOwnComment = ({ userId }: Said) => !!userId && userId === Number(getStoredUserInfo()?.id)

/** Whoever has to log in first finds the page as it was. */
export function isLoggedIn(): boolean {
  if (getAccessToken()) return true
  void openLogin()
  return false
}

/** `isMember` says so when somebody has to log in first. */
export function useThread(load: (page: number) => Promise<unknown>, isMember = isLoggedIn) {
  const list = usePagedList<ThreadComment>(load, {
    read: (answer) => extractList<CommentRecord>(answer).map(commentOf),
    failure: '加载评论失败:',
  })
  const { items, state } = list
  const liking = new Set<ThreadComment['id']>()

  const change = (id: ThreadComment['id'], next: Partial<ThreadComment>) =>
    void (items.value = items.value.map((comment) => (comment.id === id ? { ...comment, ...next } : comment)))

  /** Shows at once, and goes back if the server says no. */
  async function toggleLike({ id, isLiked, likeCount }: ThreadComment): Promise<void> {
    if (liking.has(id) || !isMember()) return
    liking.add(id)
    const before = { is_liked: isLiked, like_count: likeCount }
    const show = ({ is_liked, like_count }: Likes) => change(id, { isLiked: is_liked, likeCount: like_count })
    show(afterLike(before))
    try {
      const answer = bodyOf(await communityApi.likeComment(id))
      // Some servers only take likes: one that they say nothing about still stands.
      show(isLiked && isBlank(answer) ? before : afterLike(before, answer))
    } catch (error) {
      logger.warn('点赞失败:', error)
      show(before)
    }
    liking.delete(id)
  }

  /** The member's own words stand on top before the list has been read again. */
  function add(comment: ThreadComment): void {
    items.value = [comment, ...items.value]
    if (state.value === 'empty') state.value = 'end'
  }

  /** Answers whether the writer is blocked now. */
  const { run: openMenu } = useAction(async ({ id, userId }: Said) => {
    if (!isMember()) return false
    const picked = await choose([say('report'), say('block')])
    if (picked === 0) await report(id, 'comment')
    if (picked !== 1 || !(await block(userId, 'Writer'))) return false
    items.value = items.value.filter((comment) => comment.userId !== userId)
    // Their replies go too.
    void list.reload()
    return true
  })

  /** Takes back what the member said, and the replies to it. Answers how many comments the post has left, where the server says so. */
  const { run: remove } = useAction(async ({ id }: Said) => {
    const isSure = await confirmDialog({
      title: say('deleteTitle'),
      note: say('deleteNote'),
      yes: t('common.delete'),
      no: t('common.cancel'),
      danger: true,
    })
    if (!isSure) return undefined
    const commentsLeft = bodyOf(await communityApi.deleteComment(id)).comment_count
    const isOther = (comment: Pick<ThreadComment, 'id'>) => comment.id !== id
    items.value = items.value.filter(isOther).map((comment) => ({ ...comment, replies: comment.replies.filter(isOther) }))
    showToast(say('deleted'), { done: true })
    void list.reload()
    return { left: commentsLeft }
  })

  return { ...list, toggleLike, add, openMenu, remove }
}
