/** The community: what members and brands post, and what others do with it. */
import { REFUSED } from '@/api/codes'
import type { communityApi } from '@/api/modules/community'
import { answers, defineFamily, membersOnly, pageFrom, refuse, type Call } from '../../family'
import { FOR_EVERYBODY } from '../../creators/creator-tasks'
import { recordAction } from '../../members/actions'
import { findPosts } from '../find-posts'
import { FOUND, idsWith } from '../../shared/find-words'
import { part } from '../../friends/follows'
import { memberById } from '../../members/members'
import { dropNoticesFrom } from '../../messages/notifications'
import { degrees, writePost } from '../new-post'
import { postRecord, relatedItem, type Related } from '../post-record'
import { mark, postById, postOf, removePost } from '../posts'
import { answerOnce } from '../../eggs/requests'
import { undoAction } from '../../tasks/tasks'
import { topicPage } from '../post-topics'

function publish(call: Call) {
  const { db, memberId, input, now } = call
  const id = writePost(call, {
    location: input.text('location', '', 100),
    ...(input.has('latitude') &&
      input.has('longitude') && { latitude: degrees(call, 'latitude', 90), longitude: degrees(call, 'longitude', 180) }),
  })
  return postRecord(db, postById(db, id, memberId), memberId, now)
}

function setLike(call: Call, isLiked?: boolean) {
  const { db, memberId, now } = call
  const { id } = postOf(call)
  return db.transaction(() => {
    const taken =
      isLiked !== true && db.run('DELETE FROM post_like WHERE post_id = :id AND member_id = :memberId', { id, memberId }).changes > 0
    const is_liked = isLiked ?? !taken
    if (is_liked && mark(db, 'post_like', id, memberId)) recordAction(db, memberId, 'like', `post:${id}`, now)
    return { is_liked, like_count: postOf(call).likes }
  })
}

/** Once for each member. Whoever is the first to complain, or the first since it was approved, brings it before the moderators. */
function complain(call: Call) {
  const { db, memberId, input, now } = call
  const kind = input.oneOf('content_type', ['post', 'comment'], 'post')
  const id = input.id()
  const comment =
    kind === 'comment'
      ? (db.one<{ post_id: number; member_id: number }>('SELECT post_id, member_id FROM comment WHERE id = :id', { id }) ??
        refuse(REFUSED.notThere, '这条评论已经不在了'))
      : undefined
  const post = postById(db, comment?.post_id ?? id, memberId)
  if ((comment ?? post).member_id === memberId) refuse(REFUSED.badRequest, '不能举报自己')
  const reason = input.text('reason', undefined, 100)
  db.transaction(() => {
    if (
      !db.run('INSERT OR IGNORE INTO complaint VALUES (:memberId, :kind, :id, :reason, :now)', { memberId, kind, id, reason, now }).changes
    )
      return
    db.run(`UPDATE ${comment ? 'comment' : 'post'} SET review = 'pending' WHERE id = :id AND review IN ('', 'approved')`, { id })
  })
  return {}
}

/** What the blocked member said last goes before the moderators, too. */
function block({ db, memberId, input, now }: Call) {
  const { id } = memberById(db, input.id())
  if (id === memberId) refuse(REFUSED.badRequest, '不能屏蔽自己')
  db.transaction(() => {
    if (!db.run('INSERT OR IGNORE INTO block VALUES (:memberId, :id, :now)', { memberId, id, now }).changes) return
    part(db, memberId, id)
    dropNoticesFrom(db, memberId, id)
    db.run(
      `UPDATE post SET review = 'pending' WHERE review = ''
        AND id = (SELECT id FROM post WHERE member_id = :id AND source = 'user' ORDER BY created_at DESC, id DESC LIMIT 1)`,
      { id },
    )
  })
  return {}
}

/** What they write can be read again; following them is a new decision. */
function unblock({ db, memberId, input }: Call) {
  db.run('DELETE FROM block WHERE member_id = :memberId AND blocked_id = :id', { memberId, id: input.id('user_id') })
  return {}
}

export default defineFamily({
  routes: {
    /** The posts of the tab, or the topics that a keyword finds. */
    'GET /community/all-topics': answers<typeof communityApi.getAllTopics | typeof communityApi.searchTopics>((call) =>
      call.input.has('keyword')
        ? topicPage(call, `id ${FOUND}`, {
            found: idsWith(call.db, call.input.text('keyword', '', 50), 'content_topic', ['name', 'description']),
          })
        : findPosts(call, { size: 8 }),
    ),
    'POST /community/posts': answers<typeof communityApi.publishPost>((call) =>
      answerOnce(
        call,
        () => publish(call),
        // What was deleted since can be published again.
        ({ id }) => call.db.has('SELECT 1 FROM post WHERE id = :id', { id }),
      ),
    ),
    'DELETE /community/posts/:id': answers<typeof communityApi.deletePost>((call) => {
      const { db, memberId, now } = call
      const post = postOf(call)
      if (post.member_id !== memberId) refuse(REFUSED.barred, '只能删除自己的动态')
      db.transaction(() => {
        removePost(db, post.id)
        // A task that had counted it counts one less.
        for (const action of ['post', 'photo']) undoAction(db, memberId, action, `post:${post.id}`, now, 'deleted')
        // Nor does deleting make room for more within the hour.
        recordAction(db, memberId, 'removed', `post:${post.id}`, post.created_at)
      })
      return {}
    }),
    'POST /community/like': answers<typeof communityApi.likePost>((call) => setLike(call)),
    'POST /community/unlike': answers<typeof communityApi.unlikePost>((call) => setLike(call, false)),
    'POST /community/contents/:id/share': answers<typeof communityApi.recordShare>(
      membersOnly((call) => {
        mark(call.db, 'post_share', postOf(call).id, call.memberId)
        return { share_count: postOf(call).shares }
      }),
    ),
    'POST /community/contents/:id/report': answers<typeof communityApi.reportContent>(complain),
    'POST /community/users/:id/block': answers<typeof communityApi.blockUser>(block),

    'POST /user/unblock': answers<typeof communityApi.unblockUser>(unblock),

    /** What a post can be about: first what the member has had or done, then what others like. */
    'GET /community/related-content': answers<typeof communityApi.getRelatedContent>(({ db, input, memberId }) => {
      const wish = input.page(20)
      const keyword = input.text('keyword', '', 50)
      const rows = db.all<Related>(
        `
        SELECT 'product' AS type, p.id AS target_id, EXISTS (SELECT 1 FROM purchase o WHERE o.product_id = p.id AND o.member_id = :memberId) AS mine, p.sales AS weight FROM product p WHERE p.on_shelf AND p.id IN (SELECT value FROM json_each(:products))
        UNION ALL
        SELECT 'task', t.id, EXISTS (SELECT 1 FROM participation r WHERE r.task_id = t.id AND r.member_id = :memberId), t.taken FROM task t WHERE t.brand_id > 0 AND t.id ${FOR_EVERYBODY} AND t.id IN (SELECT value FROM json_each(:tasks))
        ORDER BY mine DESC, weight DESC`,
        { memberId, products: idsWith(db, keyword, 'product', ['name']), tasks: idsWith(db, keyword, 'task', ['title']) },
      )
      return pageFrom(rows, wish, (row) => relatedItem(db, row, memberId)!)
    }),
  },
})
