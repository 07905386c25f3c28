/** Posts that somebody has reported: moderators decide whether they stay. */
import type { communityApi, ReviewStatus } from '@/api/modules/community'
import { notify } from '../domain/notifications'
import { postRecord } from '../domain/post-record'
import { POSTS, type Post } from '../domain/posts'
import { answers, defineFamily, listPage, refuse, type Call } from '../family'

/**
 * Shows moderators the posts of one review status, with counts for all three, and lets them
 * approve or reject what is pending. The routes are all wrapped in moderatorsOnly. Approving and
 * rejecting both go through decide, which moves a post out of pending at most once. Rejecting also
 * tells the author, in the same transaction.
 */
const STATUS: Record<ReviewStatus, string> = { pending: '待审核', approved: '已通过', rejected: '已拒绝' }
const STATUSES = Object.keys(STATUS) as ReviewStatus[]

/**
 * Wraps a handler so that it runs just for members in the moderator table. The table is asked on
 * each call, so a change there counts from the next request on.
 */
const moderatorsOnly =
  <Result,>(handle: (call: Call) => Result) =>
  (call: Call): Result =>
    call.db.one('SELECT 1 FROM moderator WHERE member_id = :memberId', { memberId: call.memberId })
      ? handle(call)
      : refuse(403, '只有版主能审核')

/** What a deed is called stands on its card. */
function recordOf({ db, now }: Call, post: Post) {
  const { id, author_name, user_avatar, title, content, images, card, game, created_at } = postRecord(db, post, undefined, now)
  const status = post.review as ReviewStatus
  // The title falls back on the card's title, then on the game's name, then on an empty text. An
  // empty title is passed over like a missing one.
  return {
    id,
    author_name: author_name!,
    author_avatar: user_avatar!,
    title: title || card?.title || game?.name || '',
    content: content!,
    images: images!,
    status,
    status_text: STATUS[status],
    created_at: created_at!,
  }
}

function stats({ db }: Call): Record<ReviewStatus, number> {
  const counts = new Map(
    db
      .all<{ review: string; count: number }>('SELECT review, COUNT(*) AS count FROM post GROUP BY review')
      .map(({ review, count }) => [review, count]),
  )
  // A status without posts has no row in the grouped result, so its 0 is filled in here.
  return { pending: counts.get('pending') ?? 0, approved: counts.get('approved') ?? 0, rejected: counts.get('rejected') ?? 0 }
}

/** Whoever comes second changes nothing. */
function decide({ db, input }: Call, review: ReviewStatus): Post {
  const id = input.id()
  // Test and change are one statement. When two moderators decide the same post, the second update
  // finds nothing pending, changes no row and gets the 409. An unknown id ends the same way.
  if (!db.run("UPDATE post SET review = :review WHERE id = :id AND review = 'pending'", { id, review }).changes)
    refuse(409, '这条动态已经审核过了')
  // Read back after the update, because reject needs the author and the text.
  return db.one<Post>('SELECT * FROM post WHERE id = :id', { id })!
}

function reject(call: Call) {
  const { db, input, now } = call
  const reason = input.text('reason', '', 200)
  // Ties the decision to the notice: if notify fails, the post goes back to pending and can be
  // decided again.
  return db.transaction(() => {
    const { id, member_id, title, content } = decide(call, 'rejected')
    // Without an author there is nobody to tell, but the rejection stands.
    if (!member_id) return {}
    // Names the post in the notice by its title, else its content, else an ellipsis, cut to 20
    // characters.
    const post = (title || content || '…').slice(0, 20)
    notify(
      db,
      member_id,
      {
        category: 'system',
        title: '你的动态没有通过审核',
        content: reason ? `「${post}」：${reason}` : `「${post}」不再显示。`,
        bizType: 'post',
        bizId: id,
      },
      now,
    )
    return {}
  })
}

export default defineFamily({
  tables: 'CREATE TABLE moderator (member_id INTEGER PRIMARY KEY)',
  /** In production the back office names them. */
  firstData: (_, mode) => ({ moderator: mode === 'production' ? [] : [{ member_id: 1 }] }),
  routes: {
    'GET /community/review-list': answers<typeof communityApi.getReviewList>(
      moderatorsOnly((call) => {
        const review = call.input.oneOf('status', STATUSES, 'pending')
        // Pending posts come oldest first, so the longest wait is at the top; decided ones come
        // newest first. The id settles equal times, which keeps pages from overlapping. The text
        // goes into the SQL as it is, so it must stay one of these two constants.
        const order = review === 'pending' ? 'p.created_at, p.id' : 'p.created_at DESC, p.id DESC'
        const page = listPage(
          call.db,
          `${POSTS} WHERE p.review = :review ORDER BY ${order}`,
          { review, me: 0 },
          call.input.page(20),
          (post: Post) => recordOf(call, post),
        )
        // The counts cover all posts, whichever status is listed.
        return { ...page, stats: stats(call) }
      }),
    ),
    'POST /community/review/approve': answers<typeof communityApi.reviewApprove>(
      moderatorsOnly((call) => {
        // Approving sends no notice, so the post that decide returns isn't used.
        decide(call, 'approved')
        return {}
      }),
    ),
    'POST /community/review/reject': answers<typeof communityApi.reviewReject>(moderatorsOnly(reject)),
  },
})
