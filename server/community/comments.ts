/** What members answer to a post: one thread, wherever it shows. Replies lie one level deep, under the comment they belong to. */
import { REFUSED } from '@/api/codes'
import type { CommentRecord, ContentReward } from '@/api/modules/community'
import { defineFamily, listPage, refuse, type Call, type Database } from '../family'
import { commentRows } from '../samples/comments'
import { HOUR, MINUTE, startOfDay, timeText } from '../time'
import { countActions, recordAction } from '../members/actions'
import { balanceOf, book, earnedAnew, takeBack, hadReward } from '../eggs/ledger'
import { memberById } from '../members/members'
import { dropNotices, notify } from '../messages/notifications'
import { LIVING_POSTS, postById, postOf, seenComment, type Post } from './posts'
import { needOpen } from '../members/publishing'
import { undoAction } from '../tasks/tasks'
import { hasBlocked, needWelcome, notBlocked } from '../friends/blocks'

export interface Comment {
  id: number
  post_id: number
  /** The comment above a reply, 0 for a comment. */
  parent_id: number
  member_id: number
  /** Whose reply is answered, 0 where that is the comment itself. */
  to_id: number
  content: string
  images: string
  pinned: number
  /** As for posts. */
  review: Post['review']
  created_at: number
  nickname: string
  avatar: string
  answered: string | null
  likes: number
  liked: number
  /** Its place in the thread, counted from the first; replies have none. */
  floor: number
}

const MOST_LETTERS = 500
const MOST_PICTURES = 3
/** Each comment is told to somebody. */
const MOST_A_MINUTE = 10
const MOST_AN_HOUR = 60

const LIKES = '(SELECT COUNT(*) FROM comment_like l WHERE l.comment_id = c.id)'
/** The reader is `:me`, as for posts. A blocked member is not named either. */
export const COMMENTS = `
  SELECT c.*, m.nickname, m.avatar, a.nickname AS answered,
    ${LIKES} AS likes,
    EXISTS (SELECT 1 FROM comment_like l WHERE l.comment_id = c.id AND l.member_id = :me) AS liked,
    CASE WHEN c.parent_id = 0 THEN (SELECT COUNT(*) FROM comment f WHERE f.post_id = c.post_id AND f.parent_id = 0 AND f.id <= c.id) END AS floor
  FROM comment c JOIN member m ON m.id = c.member_id LEFT JOIN member a ON a.id = c.to_id AND ${notBlocked('a.id')}`

/** Who has just spoken finds it on top, whatever the others like. */
const HOT = `pinned DESC, member_id = :me AND created_at > :now - ${10 * MINUTE} DESC, likes DESC, created_at DESC, id DESC`
const SORTS: Record<string, string> = { hot: HOT, time: 'created_at DESC, id DESC' }

function commentRecord(db: Database, comment: Comment, post: Post, me: number): CommentRecord {
  const { id, nickname, avatar, floor } = comment
  const replies = comment.parent_id
    ? []
    : db.all<Comment>(`${COMMENTS} WHERE c.parent_id = :id AND ${seenComment('c')} ORDER BY c.created_at, c.id`, { id, me })
  return {
    id,
    user_id: comment.member_id,
    nickname,
    username: nickname,
    user_name: nickname,
    user_nickname: nickname,
    avatar,
    user_avatar: avatar,
    content: comment.content,
    images: JSON.parse(comment.images),
    created_at: timeText(comment.created_at),
    is_author: comment.member_id === post.member_id,
    is_pinned: !!comment.pinned,
    ...(!comment.parent_id && { floor }),
    like_count: comment.likes,
    is_liked: !!comment.liked,
    reply_count: replies.length,
    replies: replies.map((reply) => ({
      id: reply.id,
      user_id: reply.member_id,
      username: reply.nickname,
      ...(reply.answered && { reply_to: reply.answered }),
      content: reply.content,
      images: JSON.parse(reply.images),
      created_at: timeText(reply.created_at),
    })),
  }
}

/** A post is named by `id` or `feed_id`. */
const postAbove = (call: Call) => postOf(call, call.input.has('id') ? 'id' : 'feed_id')

export function thread(call: Call) {
  const { db, input, visitorId: me = 0, now } = call
  const post = postAbove(call)
  const shown = `WHERE c.post_id = :postId AND c.parent_id = 0 AND ${seenComment('c')}`
  return listPage(
    db,
    // Only what is shown is read whole: under some posts stand thousands.
    `SELECT id FROM (SELECT c.*, ${LIKES} AS likes FROM comment c ${shown})
    ORDER BY ${input.pick('sort', SORTS) ?? HOT}`,
    { postId: post.id, me, now },
    input.page(20),
    ({ id }: Pick<Comment, 'id'>) => commentRecord(db, db.one<Comment>(`${COMMENTS} WHERE c.id = :id`, { id, me })!, post, me),
    `SELECT COUNT(*) FROM comment c ${shown}`,
  )
}

const commentOf = (db: Database, id: number, me: number) =>
  db.one<Comment>(`${COMMENTS} WHERE c.id = :id AND ${seenComment('c')}`, { id, me }) ?? refuse(REFUSED.notThere, '这条评论已经不在了')

const REWARD = 1
const MOST_REWARDS_A_DAY = 5

/** Whoever deletes a comment and writes it anew gets its egg again. */
const rewardSource = (db: Database, postId: number, memberId: number) => earnedAnew(db, `comment:${postId}:${memberId}`)

/** For the first words under a post of somebody else. */
function reward(db: Database, post: Post, memberId: number, now: number): ContentReward | null {
  if (post.member_id === memberId) return null
  const source = rewardSource(db, post.id, memberId)
  const booked = () => db.one<{ id: number }>('SELECT id FROM ledger WHERE source = :source', { source })
  const today = db.value<number>(
    `SELECT COUNT(*) FROM ledger WHERE member_id = :memberId AND amount > 0 AND source LIKE 'comment:%' AND created_at >= :since
      AND source NOT IN (SELECT source FROM egg_debt WHERE member_id = :memberId)`,
    { memberId, since: startOfDay(now) },
  )!
  if (today >= MOST_REWARDS_A_DAY || hadReward(db, memberId, source)) return null
  book(db, { memberId, amount: REWARD, kind: 'activity', title: '评论奖励', source }, now)
  return { points: REWARD, balance: balanceOf(db, memberId), issued: true, log_id: booked()!.id }
}

/** Whoever is answered hears of it, unless they have blocked the writer. */
function tell(db: Database, { id, parent_id, member_id, content }: Comment, post: Post, answeredId: number, now: number): void {
  if (!answeredId || answeredId === member_id || hasBlocked(db, answeredId, member_id)) return
  const { nickname } = memberById(db, member_id)
  notify(
    db,
    answeredId,
    {
      category: 'interaction',
      title: parent_id ? `${nickname}回复了你` : `${nickname}评论了你的动态`,
      content: content || '[图片]',
      // A poll has no page of its own.
      route: post.source === 'vote' ? `/pages/community/comment?postId=${post.id}` : `/pages/community/detail?id=${post.id}`,
      bizType: 'comment',
      bizId: id,
      from: member_id,
    },
    now,
  )
}

/** Belongs into a transaction. */
export function addComment(call: Call) {
  const { db, memberId, input, now } = call
  needOpen(db, 'community')
  const post = postAbove(call)
  const content = input.text('content', '', MOST_LETTERS)
  const images = input.pictures('images', MOST_PICTURES)
  if (!content && !images.length) refuse(REFUSED.badRequest, '说句话，或者放张图片')

  const answered = input.has('parent_id') ? commentOf(db, input.id('parent_id'), memberId) : undefined
  if (answered && answered.post_id !== post.id) refuse(REFUSED.notThere, '这条评论已经不在了')
  const above = answered?.parent_id ? commentOf(db, answered.parent_id, memberId) : undefined
  // Under their own post nobody can be silenced.
  if (post.member_id !== memberId) needWelcome(db, memberId, [post, answered, above])
  const countWritten = (span: number) =>
    countActions(db, memberId, 'comment', now - span) + countActions(db, memberId, 'unsaid', now - span)
  if (countWritten(MINUTE) >= MOST_A_MINUTE || countWritten(HOUR) >= MOST_AN_HOUR) refuse(REFUSED.tooOften, '发得太快了，过一会儿再来')
  const id = db.insert('comment', {
    post_id: post.id,
    parent_id: answered?.parent_id || answered?.id || 0,
    member_id: memberId,
    to_id: answered?.parent_id ? answered.member_id : 0,
    content,
    images,
    created_at: now,
  })
  recordAction(db, memberId, 'comment', `post:${post.id}`, now)
  const comment = commentOf(db, id, memberId)
  tell(db, comment, post, answered?.member_id ?? post.member_id, now)
  return { ...commentRecord(db, comment, post, memberId), reward: reward(db, post, memberId, now) }
}

/** A second tap takes the like back. */
export function likeComment({ db, memberId, input }: Call) {
  const { id } = commentOf(db, input.id(), memberId)
  return db.transaction(() => {
    const is_liked = !db.run('DELETE FROM comment_like WHERE comment_id = :id AND member_id = :memberId', { id, memberId }).changes
    if (is_liked) db.insert('comment_like', { comment_id: id, member_id: memberId })
    return { is_liked, like_count: commentOf(db, id, memberId).likes }
  })
}

function clear(db: Database, gone: string, values: Record<string, number>): void {
  dropNotices(db, 'comment', gone, values)
  db.run(`DELETE FROM comment_like WHERE comment_id IN (${gone})`, values)
  db.run(`DELETE FROM comment WHERE id IN (${gone})`, values)
}

/** What was said can be taken back, with the replies to it and the egg that it earned. Answers how many comments are left. */
export function removeComment({ db, memberId, input, now }: Call) {
  const { id, post_id, member_id, created_at } = commentOf(db, input.id(), memberId)
  if (member_id !== memberId) refuse(REFUSED.barred, '只能删除自己的评论')
  db.transaction(() => {
    clear(db, 'SELECT id FROM comment WHERE :id IN (id, parent_id)', { id })
    undoAction(db, memberId, 'comment', `post:${post_id}`, now, 'unsaid')
    // Nor does deleting make room for more within the hour.
    recordAction(db, memberId, 'unsaid', `post:${post_id}`, created_at)
    if (!db.has('SELECT 1 FROM comment WHERE post_id = :post_id AND member_id = :memberId', { post_id, memberId }))
      takeBack(db, rewardSource(db, post_id, memberId), '删除评论收回', now)
  })
  return { comment_count: postById(db, post_id, memberId).comments }
}

/** All that a member has said, with what lies under it. */
export function removeCommentsOf(db: Database, memberId: number): void {
  const theirs = 'SELECT id FROM comment WHERE member_id = :memberId'
  clear(db, `SELECT id FROM comment WHERE id IN (${theirs}) OR parent_id IN (${theirs})`, { memberId })
}

export default defineFamily({
  deeds: { comments: 'member_id, created_at AS at FROM comment' },
  noticeKinds: [{ category: 'interaction', type: 'comment', name: '评论和回复', note: '谁评论了你，谁回复了你', place: 20 }],
  notices: { comment: { kind: 'comment' } },
  tables: `
    CREATE TABLE comment (
      id INTEGER PRIMARY KEY AUTOINCREMENT, post_id INTEGER NOT NULL, parent_id INTEGER NOT NULL DEFAULT 0, member_id INTEGER NOT NULL,
      to_id INTEGER NOT NULL DEFAULT 0, content TEXT NOT NULL, images TEXT NOT NULL DEFAULT '[]', pinned INTEGER NOT NULL DEFAULT 0,
      review TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL);
    CREATE INDEX comment_member ON comment (member_id);
    CREATE INDEX comment_parent ON comment (parent_id);
    CREATE INDEX comment_time ON comment (created_at, member_id);
    CREATE INDEX comment_review ON comment (review, created_at) WHERE review <> '';
    CREATE INDEX comment_floor ON comment (post_id, parent_id);
    CREATE INDEX comment_seen ON comment (post_id, parent_id, review, member_id);
    CREATE TABLE comment_total (post_id INTEGER PRIMARY KEY, comments INTEGER NOT NULL);
    CREATE TRIGGER comment_added AFTER INSERT ON comment WHEN NEW.review <> 'rejected' BEGIN
      INSERT INTO comment_total (post_id, comments) VALUES (NEW.post_id, 1) ON CONFLICT (post_id) DO UPDATE SET comments = comments + 1;
    END;
    CREATE TRIGGER comment_gone AFTER DELETE ON comment WHEN OLD.review <> 'rejected' BEGIN
      UPDATE comment_total SET comments = comments - 1 WHERE post_id = OLD.post_id;
    END;
    CREATE TRIGGER comment_judged AFTER UPDATE OF review ON comment BEGIN
      UPDATE comment_total SET comments = comments + (NEW.review <> 'rejected') - (OLD.review <> 'rejected') WHERE post_id = NEW.post_id;
    END;
    CREATE TABLE comment_like (comment_id INTEGER NOT NULL, member_id INTEGER NOT NULL, PRIMARY KEY (comment_id, member_id));
  `,
  personal: {
    comment: removeCommentsOf,
    comment_like: 'delete',
  },
  renews: { comment: `post_id IN ${LIVING_POSTS}` },
  firstData: (now, _, begun) => commentRows(now, begun),
})
