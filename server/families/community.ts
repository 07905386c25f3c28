/** The community: what members and brands post, and who likes it. */
import type { communityApi } from '@/api/modules/community'
import { answers, defineFamily, listPage, pageOf, refuse, type Call } from '../family'
import { countActions, recordAction } from '../domain/actions'
import { postRecord, relatedItem, WITH_LIKES, type Post, type Related } from '../domain/post-record'
import { needOpen } from '../domain/publishing'
import { answerOnce } from '../domain/requests'
import { postRows } from '../samples/posts'
import { HOUR } from '../time'

const MOST_PICTURES = 9
/**
 * Further tags are dropped without a word, whereas too many pictures have the post refused.
 */
const MOST_TAGS = 5
/** Or one member could fill everybody's feed. */
const MOST_AN_HOUR = 20
const MINUTE = 60_000

/** Hot is what is liked while it is young. */
const SORTS: Record<string, string> = {
  hot: '(likes + 1.0) / (MAX(0, :now - created_at) / 3600000.0 + 4) DESC',
  new: 'created_at DESC',
  popular: 'likes DESC, created_at DESC',
}

/**
 * Reads the post together with its likes, which `setLike` relies on for its answer. A missing post
 * ends the request here, so callers can use the result without a check.
 */
const postById = ({ db, input }: Call, name = 'id') =>
  db.one<Post>(`${WITH_LIKES} WHERE p.id = :id`, { id: input.id(name) }) ?? refuse(404, '这条动态已经不在了')

/** Only what the item is, as JSON text: its name and price are read where they are kept. */
function relatedIn({ db, input }: Call): Related[] {
  // No text means a post about nothing in particular, which is allowed. Any other text must name
  // something that exists, and only its type and numeric id are kept:
  // `{"type":"product","target_id":"5","title":"x"}` becomes product 5 without the title.
  const text = input.text('related_content', '')
  if (!text) return []
  try {
    const { type, target_id } = JSON.parse(text) as Related
    if (relatedItem(db, { type, target_id: Number(target_id) })) return [{ type, target_id: Number(target_id) }]
  } catch {
    /* refused below */
  }
  // Reached both when the text is not JSON and when the item is not found. It stands after the
  // `try` because a refusal thrown inside would land in the same `catch`.
  return refuse(400, '关联的内容已经不在了')
}

function publish(call: Call) {
  const { db, memberId, input, now } = call
  needOpen(db, 'community')
  const tags = input
    .list<unknown>('tags', [])
    .map((tag) => String(tag).trim().slice(0, 20))
    .filter(Boolean)
  // Content has no fallback, while title and location may be left out. Repeated tags are removed
  // before the cut to five, so they take no places: a, a, b, c, d, e keeps all five different
  // ones.
  const post = {
    member_id: memberId,
    title: input.text('title', '', 50),
    content: input.text('content', undefined, 2000),
    images: input.pictures('images', MOST_PICTURES),
    tags: [...new Set(tags)].slice(0, MOST_TAGS),
    location: input.text('location', '', 100),
    related: relatedIn(call),
    created_at: now,
  }
  // Counts the actions of kind `post` that this same function records below, so both places must
  // use the same kind. With 20 in the last hour, the next post is refused. The check comes after
  // the fields are read, so a faulty post gets its own message first.
  if (countActions(db, memberId, 'post', now - HOUR) >= MOST_AN_HOUR) refuse(80003, '发得太快了，过一会儿再来')
  // The post and its action are stored together or not at all. A post without its action would be
  // missing from the hourly count.
  return db.transaction(() => {
    // The row is read back rather than built from `post`, because `postRecord` takes a row with
    // its likes and with the columns that the table fills in, such as `source` and `pinned`.
    const id = db.insert('post', post)
    recordAction(db, memberId, 'post', `post:${id}`, now)
    return postRecord(db, db.one<Post>(`${WITH_LIKES} WHERE p.id = :id`, { id })!, memberId, now)
  })
}

/**
 * Without `wanted` the like is switched over, with `false` it is only removed. Both routes answer
 * with the state and the count as they are afterwards.
 */
function setLike(call: Call, wanted?: boolean) {
  const { db, memberId, now } = call
  const { id } = postById(call)
  const like = { id, memberId }
  // The delete also tells whether there was a like: one changed row means the member liked the
  // post until now.
  const taken = wanted !== true && db.run('DELETE FROM post_like WHERE post_id = :id AND member_id = :memberId', like).changes > 0
  // When switching, a like is added only if none was just removed. The primary key makes a
  // repeated insert change nothing, and then no action is recorded either, so one like is not
  // counted twice.
  if ((wanted ?? !taken) && db.run('INSERT OR IGNORE INTO post_like VALUES (:id, :memberId)', like).changes)
    recordAction(db, memberId, 'like', `post:${id}`, now)
  // Read again after the change, so the count comes from the stored likes and not from adding or
  // subtracting one.
  const { likes } = postById(call)
  return { is_liked: wanted ?? !taken, like_count: likes }
}

/**
 * Entries with a `parent_id` other than 0 stay out of the feed. `sort_by` only picks one of the
 * SQL fragments in `SORTS`, with `hot` for an unknown name, so the caller's own text does not
 * become part of the query. In that order, 9 likes after one hour score 10 / 5 = 2 and beat 19
 * likes after 16 hours, which score 20 / 20 = 1.
 */
export default defineFamily({
  tables: `
    CREATE TABLE post (
      id INTEGER PRIMARY KEY AUTOINCREMENT, parent_id INTEGER NOT NULL DEFAULT 0, member_id INTEGER NOT NULL, brand_id INTEGER NOT NULL DEFAULT 0,
      title TEXT NOT NULL DEFAULT '', content TEXT NOT NULL, images TEXT NOT NULL, tags TEXT NOT NULL, location TEXT NOT NULL, related TEXT NOT NULL,
      source TEXT NOT NULL DEFAULT 'user', subject INTEGER NOT NULL DEFAULT 0, pinned INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL);
    CREATE INDEX post_member ON post (member_id, created_at);
    CREATE TABLE post_like (post_id INTEGER NOT NULL, member_id INTEGER NOT NULL, PRIMARY KEY (post_id, member_id));
  `,
  firstData: (now) => ({ ...postRows(now) }),
  routes: {
    'GET /community/all-topics': answers<typeof communityApi.getAllTopics>(({ db, input, visitorId, now }) =>
      listPage(
        db,
        // Who has just posted finds it on top, whatever the order.
        `SELECT * FROM (${WITH_LIKES} WHERE p.parent_id = 0)
        ORDER BY pinned DESC, member_id = :me AND source = 'user' AND created_at > :now - ${10 * MINUTE} DESC, ${input.pick('sort_by', SORTS) ?? SORTS.hot}, id DESC`,
        { me: visitorId ?? 0, now },
        input.page(8),
        (post: Post) => postRecord(db, post, visitorId, now),
      ),
    ),
    'POST /community/posts': answers<typeof communityApi.publishPost>((call) => answerOnce(call, () => publish(call))),
    'POST /community/like': answers<typeof communityApi.likePost>((call) => setLike(call)),
    'POST /community/unlike': answers<typeof communityApi.unlikePost>((call) => setLike(call, false)),

    /** What a post can be about: first what the member has had or done, then what others like. */
    'GET /community/related-content': answers<typeof communityApi.getRelatedContent>(({ db, input, memberId }) => {
      const wish = input.page(20)
      // The final ORDER BY sorts products and tasks together, using the column names of the first
      // SELECT. Weight is the sales of a product and the number taken of a task. An empty keyword
      // becomes `%%`, which matches every name.
      const rows = db.all<Related>(
        `
        SELECT 'product' AS type, p.id AS target_id, EXISTS (SELECT 1 FROM purchase o WHERE o.product_id = p.id AND o.member_id = :memberId) AS mine, p.sales AS weight FROM product p WHERE p.name LIKE :keyword
        UNION ALL
        SELECT 'task', t.id, EXISTS (SELECT 1 FROM participation r WHERE r.task_id = t.id AND r.member_id = :memberId), t.taken FROM task t WHERE t.brand_id > 0 AND t.title LIKE :keyword
        ORDER BY mine DESC, weight DESC`,
        { memberId, keyword: `%${input.text('keyword', '', 50)}%` },
      )
      // Only the rows of this page are looked up in full, since each needs a call of
      // `relatedItem`. The total still counts all rows.
      return pageOf(
        rows.slice(wish.offset, wish.offset + wish.size).map((row) => relatedItem(db, row)!),
        rows.length,
        wish,
      )
    }),
  },
})
