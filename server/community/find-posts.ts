/** Finding posts: all lists of them ask here. */
import { listPage, type Call, type Values } from '../family'
import { MINUTE } from '../time'
import { postRecord } from './post-record'
import { LIKES, LISTED, postById, VIEWS, type Post } from './posts'

/** Hot is what is liked while it is young. */
const HOT = '(likes + 1.0) / (MAX(0, :now - created_at) / 3600000.0 + 4) DESC'
const SORTS: Record<string, string> = {
  hot: HOT,
  recommended: HOT,
  new: 'created_at DESC',
  latest: 'created_at DESC',
  popular: 'likes DESC, created_at DESC',
  most_liked: 'likes DESC, created_at DESC',
  most_viewed: 'views DESC, created_at DESC',
}

/** Lists sort the latest that fit, so that nobody waits while everything ever written is weighed. */
const MOST_SORTED = 600

/** No post can hold a video yet. */
const TYPES: Record<string, string> = { post: "p.images <> '[]'", article: "p.title <> ''", video: '0' }

export function findPosts(
  { db, input, visitorId, now }: Pick<Call, 'db' | 'input' | 'visitorId' | 'now'>,
  { where = '1', values = {}, sort = 'hot', size = 20 }: { where?: string; values?: Values; sort?: string; size?: number } = {},
) {
  const category = input.integer('category_id', 0, 0)
  const conditions = [LISTED, where, input.pick('type', TYPES), category && 'p.category_id = :category'].filter(Boolean)
  const found = `FROM post p WHERE ${conditions.join(' AND ')}`
  return listPage(
    db,
    // Who has just posted finds it on top, whatever the order.
    `SELECT id FROM (
      SELECT p.id, p.pinned, p.member_id, p.source, p.created_at, ${LIKES} AS likes, ${VIEWS} AS views
      ${found} ORDER BY p.pinned DESC, p.created_at DESC LIMIT ${MOST_SORTED})
    ORDER BY pinned DESC, member_id = :me AND source = 'user' AND created_at > :now - ${10 * MINUTE} DESC, ${input.pick('sort_by', SORTS) ?? SORTS[sort]}, id DESC`,
    { ...values, me: visitorId ?? 0, now, category },
    input.page(size),
    ({ id }: Pick<Post, 'id'>) => postRecord(db, postById(db, id, visitorId), visitorId, now),
    `SELECT COUNT(*) FROM (SELECT 1 ${found} LIMIT ${MOST_SORTED})`,
  )
}
