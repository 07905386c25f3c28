/** Posts and comments that somebody has reported: moderators decide whether they stay. */
import { REFUSED } from '@/api/codes'
import type { communityApi, ReviewStatus } from '@/api/modules/community'
import { COMMENTS, type Comment } from '../comments'
import { dropNotices, notify } from '../../messages/notifications'
import { markupOf, postRecord, titleOf } from '../post-record'
import { POSTS, type Post } from '../posts'
import { answers, defineFamily, listPage, refuse, type Call } from '../../family'
import { timeText } from '../../time'

const STATUS: Record<ReviewStatus, string> = { pending: '待审核', approved: '已通过', rejected: '已拒绝' }
/**
 * Posts and comments stand in one list, so the label itself has to say when an entry is a comment.
 */
const COMMENT_STATUS: Record<ReviewStatus, string> = { pending: '评论待审核', approved: '评论已通过', rejected: '评论已拒绝' }
/**
 * Taken from the keys of the labels, so a status the list accepts also has a label.
 */
const STATUSES = Object.keys(STATUS) as ReviewStatus[]

/**
 * Wraps a handler so that it runs only for members in the moderator table. The table is asked on
 * each call, so a change there counts from the next request on.
 */
const moderatorsOnly =
  <Result,>(handle: (call: Call) => Result) =>
  (call: Call): Result =>
    call.db.has('SELECT 1 FROM moderator WHERE member_id = :memberId', { memberId: call.memberId })
      ? handle(call)
      : refuse(REFUSED.notAllowed, '只有版主能审核')

/**
 * Shapes a post for the list by way of the usual post record, while the status comes from the row
 * itself.
 */
function recordOf({ db, now }: Call, post: Post) {
  const record = postRecord(db, post, undefined, now)
  const { id, author_name, user_avatar, content, images, created_at } = record
  // The cast holds because the list only picks rows whose review equals one of the three statuses.
  const status = post.review as ReviewStatus
  return {
    id,
    author_name: author_name!,
    author_avatar: user_avatar!,
    title: titleOf(record),
    content: content!,
    images: images!,
    status,
    status_text: STATUS[status],
    created_at: created_at!,
  }
}

/**
 * Reads the comment as nobody in particular (me is 0). The caller must know that the id exists,
 * since the result is taken as present.
 */
const commentById = ({ db }: Call, id: number) => db.one<Comment>(`${COMMENTS} WHERE c.id = :id`, { id, me: 0 })!

/** Its id says what it is, since posts are counted apart. */
function recordOfComment(comment: Comment) {
  const status = comment.review as ReviewStatus
  return {
    id: `comment-${comment.id}`,
    author_name: comment.nickname,
    author_avatar: comment.avatar,
    title: '',
    content: markupOf(comment.content),
    images: JSON.parse(comment.images) as string[],
    status,
    status_text: COMMENT_STATUS[status],
    created_at: timeText(comment.created_at),
  }
}

/** Most have never been looked at. */
const ALL = `(SELECT id, 'post' AS kind, created_at, review FROM post WHERE review <> ''
  UNION ALL SELECT id, 'comment', created_at, review FROM comment WHERE review <> '')`

function stats({ db }: Call): Record<ReviewStatus, number> {
  // A status without rows gives no group at all, so it is missing from this map and becomes 0
  // below. Three pending rows alone give 3, 0 and 0.
  const counts = new Map(
    db
      .all<{ review: string; count: number }>(`SELECT review, COUNT(*) AS count FROM ${ALL} GROUP BY review`)
      .map(({ review, count }) => [review, count]),
  )
  return { pending: counts.get('pending') ?? 0, approved: counts.get('approved') ?? 0, rejected: counts.get('rejected') ?? 0 }
}

/** Whoever comes second changes nothing. */
function decide(call: Call, review: ReviewStatus) {
  const { db, input, memberId } = call
  // "comment-12" means comment 12, while anything that doesn't match is read as the plain id of a
  // post. Fifteen digits at most keep the number exact in JavaScript.
  const [, commentId] = /^comment-(\d{1,15})$/.exec(input.text('id')) ?? []
  const id = commentId ? Number(commentId) : input.id()
  // One of two fixed words, as a table name can't be bound as a parameter.
  const table = commentId ? 'comment' : 'post'
  // Stands before the update, so moderators can't settle a report on their own words, whichever
  // way they decide.
  if (db.has(`SELECT 1 FROM ${table} WHERE id = :id AND member_id = :memberId`, { id, memberId }))
    refuse(REFUSED.badEntry, '自己发的请其他版主来审核')
  // The condition is part of the update, so of two moderators only the first changes a row. An id
  // that doesn't exist or was never reported changes none either and gets the same refusal.
  if (!db.run(`UPDATE ${table} SET review = :review WHERE id = :id AND review = 'pending'`, { id, review }).changes)
    refuse(REFUSED.conflict, commentId ? '这条评论已经审核过了' : '这条动态已经审核过了')
  // Comments have no title; the empty one lets reject treat both kinds alike and fall back to the
  // content.
  if (commentId) return { ...commentById(call, id), title: '', kind: 'comment' }
  return { ...db.one<Post>('SELECT * FROM post WHERE id = :id', { id })!, kind: 'post' }
}

function reject(call: Call) {
  const { db, input, now } = call
  const reason = input.text('reason', '', 200)
  // The decision, the dropped notices and the message to the author stand or fall together.
  return db.transaction(() => {
    // This must come first: it refuses when there is nothing to decide, before any notice is
    // touched.
    const { id, member_id, title, content, kind } = decide(call, 'rejected')
    // Whoever it was said to reads it no longer among their messages either, nor the answers that are hidden with it.
    const hidden = kind === 'comment' ? "id = :id OR (parent_id = :id AND review <> 'rejected')" : "post_id = :id AND review <> 'rejected'"
    // Below a post its author still reads them.
    dropNotices(db, 'comment', `SELECT id FROM comment WHERE ${hidden}`, { id }, kind === 'post' ? member_id : 0)
    // Without an author there is nobody to tell, but the notices are already dropped by then.
    if (!member_id) return {}
    // The first 20 characters name the entry in the message. With neither title nor text, as a
    // post of pictures may be, only the dots are left.
    const post = (title || content || '…').slice(0, 20)
    notify(
      db,
      member_id,
      {
        category: 'system',
        title: kind === 'comment' ? '你的评论没有通过审核' : '你的动态没有通过审核',
        content: reason ? `「${post}」：${reason}` : `「${post}」不再显示。`,
        bizType: kind,
        bizId: id,
      },
      now,
    )
    return {}
  })
}

/**
 * Offers the list and the two decisions, all behind the moderator check. Outside production member
 * 1 is a moderator from the start, so the routes can be used at once; in production the table
 * begins empty.
 */
export default defineFamily({
  noticeKinds: [{ category: 'system', type: 'review', name: '内容审核', note: '动态和评论没有通过时', place: 30, push: 'system' }],
  notices: { post: { kind: 'review' }, comment: { kind: 'review' } },
  tables: 'CREATE TABLE moderator (member_id INTEGER PRIMARY KEY)',
  personal: { moderator: 'delete' },
  /** In production the back office names them. */
  firstData: (_, mode) => ({ moderator: mode === 'production' ? [] : [{ member_id: 1 }] }),
  routes: {
    'GET /community/review-list': answers<typeof communityApi.getReviewList>(
      moderatorsOnly((call) => {
        const review = call.input.oneOf('status', STATUSES, 'pending')
        // What waits is shown oldest first, so that nothing is left lying; what is decided is
        // shown newest first. The time is that of the entry, not of the report. The kind is added
        // as last key because a post and a comment can share both time and id.
        const order = review === 'pending' ? 'created_at, id' : 'created_at DESC, id DESC'
        // The query pages over ids and kinds only; the full row is read for each entry in the
        // shape its kind needs.
        const page = listPage(
          call.db,
          `SELECT id, kind FROM ${ALL} WHERE review = :review ORDER BY ${order}, kind`,
          { review },
          call.input.page(20),
          ({ id, kind }: { id: number; kind: string }) =>
            kind === 'comment'
              ? recordOfComment(commentById(call, id))
              : recordOf(call, call.db.one<Post>(`${POSTS} WHERE p.id = :id`, { id, me: 0 })!),
        )
        // The counts cover all three statuses, whichever one is listed.
        return { ...page, stats: stats(call) }
      }),
    ),
    'POST /community/review/approve': answers<typeof communityApi.reviewApprove>(
      moderatorsOnly((call) => {
        // The row that comes back isn't needed: after an approval nothing is hidden and the author
        // is not told.
        decide(call, 'approved')
        return {}
      }),
    ),
    'POST /community/review/reject': answers<typeof communityApi.reviewReject>(moderatorsOnly(reject)),
  },
})
