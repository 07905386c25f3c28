/** What is said in the community: who sees it, how much it counts, and how it goes again. */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Call, type Database } from '../family'
import { gameRounds } from '../eggs/opening-eggs'
import { postRows } from '../samples/posts'
import { hasCome } from '../members/sample-members'
import { dropNotices } from '../messages/notifications'
import { OWN_SHOPS } from '../brands/left-alone'
import { notBlocked } from '../friends/blocks'

export interface Post {
  id: number
  parent_id: number
  /** 0 for a poll, which nobody signs. */
  member_id: number
  /** A brand speaks through its owner. */
  brand_id: number
  title: string
  content: string
  images: string
  tags: string
  category_id: number
  /** Written with the help of the machine. */
  assisted: number
  location: string
  latitude: number | null
  longitude: number | null
  /** In a quarter of the walks: whether its writer chose the place on a map. */
  on_map: number
  related: string
  /** "user" for words, "vote" for a poll, else what kind of deed `subject` is. */
  source: string
  subject: number
  pinned: number
  /** What moderators say of it, empty while nobody has reported it. */
  review: '' | 'pending' | 'approved' | 'rejected'
  created_at: number
  likes: number
  comments: number
  shares: number
  views: number
}

/** What a post is, as its writer sorts it. */
export const POST_CATEGORIES = ['测评', '种草', '探店', '知识', '日常', '品牌'].map((name, i) => ({ id: i + 1, name }))

/** For a comment that no moderator has rejected. It goes together with the one above it. */
export const seenComment = (row: string) =>
  `${row}.review <> 'rejected' AND ${notBlocked(`${row}.member_id`)} AND (${row}.parent_id = 0 OR NOT EXISTS (
    SELECT 1 FROM comment above WHERE above.id = ${row}.parent_id AND NOT (above.review <> 'rejected' AND ${notBlocked('above.member_id')})))`
/** Who sees a post: everybody but those who have blocked its author, until it is rejected. */
export const SEEN = `p.review <> 'rejected' AND ${notBlocked('p.member_id')}`
/** Who may open it: its writer also after it was rejected, to copy or delete it. */
const OPEN = `(${SEEN} OR (:me > 0 AND p.member_id = :me))`
/** What lists, counts and searches hold. Polls have a list of their own. The plus keeps the database from searching by it: most posts stand alone. */
export const LISTED = `${SEEN} AND +p.parent_id = 0 AND p.source <> 'vote'`

/** What each member does once to a post, and the running total of it. */
const MARKS = { post_like: 'likes', post_share: 'shares', post_view: 'views' }
const total = (name: string) => `COALESCE((SELECT ${name} FROM post_total t WHERE t.post_id = p.id), 0)`
/** How many like or have read a post `p`, for what is sorted by it. */
export const LIKES = total('likes')
export const VIEWS = total('views')
/** From a running total, see community/comments, without what lies under a rejected one. Whoever has blocked somebody sees fewer: for them all are looked at. */
const COMMENTS = `CASE WHEN EXISTS (SELECT 1 FROM block WHERE member_id = :me)
  THEN (SELECT COUNT(*) FROM comment x WHERE x.post_id = p.id AND ${seenComment('x')})
  ELSE COALESCE((SELECT comments FROM comment_total t WHERE t.post_id = p.id), 0)
    - (SELECT COUNT(*) FROM comment above CROSS JOIN comment x ON x.parent_id = above.id AND x.review <> 'rejected'
      WHERE above.post_id = p.id AND above.parent_id = 0 AND above.review = 'rejected') END`
/** Posts with their figures, as `postRecord` reads them. */
export const POSTS = `
  SELECT p.*, ${LIKES} AS likes, ${total('shares')} AS shares, ${VIEWS} AS views, ${COMMENTS} AS comments
  FROM post p`

/** What a member wrote, also in a quarter of the walks, without the deeds that stand in the feed by themselves. */
export const OWN_WORDS = `${POSTS} WHERE ${OPEN} AND p.member_id = :memberId AND p.brand_id = 0 AND p.source IN ('user', 'citywalk_zone') ORDER BY p.created_at DESC, p.id DESC`

export const postById = (db: Database, id: number, viewerId?: number) =>
  db.one<Post>(`${POSTS} WHERE p.id = :id AND ${OPEN}`, { id, me: viewerId ?? 0 }) ?? refuse(REFUSED.notThere, '这条动态已经不在了')

/** The post that a call names, for who may see it. */
export const postOf = ({ db, input, visitorId }: Call, name = 'id') => postById(db, input.id(name), visitorId)

/** Once for each member. True when it was the first time. */
export const mark = (db: Database, table: keyof typeof MARKS, postId: number, memberId: number) =>
  db.run(`INSERT OR IGNORE INTO ${table} VALUES (:postId, :memberId)`, { postId, memberId }).changes > 0

/** So many rows go at a time: under some posts lie thousands of comments, and whoever deletes one would hold up everybody. */
const MOST_AT_ONCE = 1000

/** With all that hangs on it. */
export function removePost(db: Database, id: number): void {
  // What friends did on the same day stands on its own then.
  db.run('UPDATE post SET parent_id = 0 WHERE parent_id = :id', { id })
  // The totals first: else each like and comment would still be taken off them.
  for (const table of ['post_total', 'post_tag', 'comment_total']) db.run(`DELETE FROM ${table} WHERE post_id = :id`, { id })
  db.run('DELETE FROM post WHERE id = :id', { id })
  db.insert('removed_post', { post_id: id })
  clearAfter(db, id)
}

function clearAfter(db: Database, id: number): void {
  const some = (table: string) => `SELECT rowid FROM ${table} WHERE post_id = :id ORDER BY rowid LIMIT ${MOST_AT_ONCE}`
  dropNotices(db, 'comment', some('comment'), { id })
  db.run(`DELETE FROM comment_like WHERE comment_id IN (${some('comment')})`, { id })
  const gone = ['comment', 'favorite_post', ...Object.keys(MARKS)].map(
    (table) => db.run(`DELETE FROM ${table} WHERE rowid IN (${some(table)})`, { id }).changes,
  )
  if (Math.max(...gone) < MOST_AT_ONCE) db.run('DELETE FROM removed_post WHERE post_id = :id', { id })
}

/** Each mark changes the total in its own transaction. */
const TOTALS = `
  CREATE TABLE post_total (
    post_id INTEGER PRIMARY KEY, likes INTEGER NOT NULL DEFAULT 0, shares INTEGER NOT NULL DEFAULT 0, views INTEGER NOT NULL DEFAULT 0);
  ${Object.entries(MARKS)
    .map(
      ([table, name]) => `
  CREATE TRIGGER ${table}_added AFTER INSERT ON ${table} BEGIN
    INSERT INTO post_total (post_id, ${name}) VALUES (NEW.post_id, 1) ON CONFLICT (post_id) DO UPDATE SET ${name} = ${name} + 1;
  END;
  CREATE TRIGGER ${table}_gone AFTER DELETE ON ${table} BEGIN UPDATE post_total SET ${name} = ${name} - 1 WHERE post_id = OLD.post_id; END;`,
    )
    .join('')}
`

const ADD_TAGS = `INSERT INTO post_tag (name, post_id, member_id, created_at, is_listed, likes)
  SELECT DISTINCT value, NEW.id, NEW.member_id, NEW.created_at, NEW.review <> 'rejected' AND NEW.parent_id = 0 AND NEW.source <> 'vote',
    COALESCE((SELECT likes FROM post_total WHERE post_id = NEW.id), 0) FROM json_each(NEW.tags);`
/** With what is counted by them: else each topic would look into all of its posts. */
const TAGS = `
  CREATE TABLE post_tag (
    name TEXT NOT NULL, post_id INTEGER NOT NULL, member_id INTEGER NOT NULL DEFAULT 0, created_at INTEGER NOT NULL DEFAULT 0,
    is_listed INTEGER NOT NULL DEFAULT 0, likes INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (name, post_id)) WITHOUT ROWID;
  CREATE INDEX post_tag_post ON post_tag (post_id);
  CREATE INDEX post_tag_listed ON post_tag (name, member_id, created_at, likes, is_listed) WHERE is_listed;
  CREATE TRIGGER post_written AFTER INSERT ON post BEGIN ${ADD_TAGS} END;
  CREATE TRIGGER post_changed AFTER UPDATE OF tags, review, parent_id, created_at ON post BEGIN
    DELETE FROM post_tag WHERE post_id = OLD.id;
    ${ADD_TAGS}
  END;
  CREATE TRIGGER post_gone AFTER DELETE ON post BEGIN DELETE FROM post_tag WHERE post_id = OLD.id; END;
  CREATE TRIGGER post_liked AFTER INSERT ON post_like BEGIN UPDATE post_tag SET likes = likes + 1 WHERE post_id = NEW.post_id; END;
  CREATE TRIGGER post_unliked AFTER DELETE ON post_like BEGIN UPDATE post_tag SET likes = likes - 1 WHERE post_id = OLD.post_id; END;
`

const SAMPLE_POSTS = "(SELECT row_id FROM given_row WHERE table_name = 'post')"

/**
 * In SQL: sample posts that go on by themselves, since somebody who came here wrote them, or wrote something below, or since they
 * are a poll that runs. The others stay as new as they were, and what sample members say there with them.
 */
export const LIVING_POSTS = `(SELECT id FROM post WHERE id IN ${SAMPLE_POSTS} AND (member_id > 0 AND ${hasCome()} OR brand_id IN ${OWN_SHOPS}
    OR EXISTS (SELECT 1 FROM comment x WHERE x.post_id = post.id AND ${hasCome('x.member_id')}))
  UNION ALL SELECT post_id FROM poll WHERE ends_at > :now)`

export default defineFamily({
  spoken: { '/': 'card.title card.sub dynamics.action related.title', '/community/related-content': 'title' },
  deeds: { posts: "member_id, created_at AS at FROM post WHERE source = 'user' AND brand_id = 0" },
  tables: `
    CREATE TABLE post (
      id INTEGER PRIMARY KEY AUTOINCREMENT, parent_id INTEGER NOT NULL DEFAULT 0, member_id INTEGER NOT NULL, brand_id INTEGER NOT NULL DEFAULT 0,
      title TEXT NOT NULL DEFAULT '', content TEXT NOT NULL, images TEXT NOT NULL DEFAULT '[]', tags TEXT NOT NULL DEFAULT '[]',
      category_id INTEGER NOT NULL DEFAULT 0, assisted INTEGER NOT NULL DEFAULT 0,
      location TEXT NOT NULL DEFAULT '', latitude REAL, longitude REAL, on_map INTEGER NOT NULL DEFAULT 0, related TEXT NOT NULL DEFAULT '[]',
      source TEXT NOT NULL DEFAULT 'user', subject INTEGER NOT NULL DEFAULT 0, pinned INTEGER NOT NULL DEFAULT 0,
      review TEXT NOT NULL DEFAULT '', created_at INTEGER NOT NULL);
    CREATE INDEX post_member ON post (member_id, created_at);
    CREATE INDEX post_own ON post (member_id, source, brand_id, review);
    CREATE INDEX post_time ON post (created_at);
    CREATE INDEX post_order ON post (pinned, created_at);
    CREATE INDEX post_brand ON post (brand_id, created_at) WHERE brand_id > 0;
    CREATE INDEX post_parent ON post (parent_id, created_at);
    CREATE INDEX post_subject ON post (subject, source);
    CREATE INDEX post_review ON post (review, created_at) WHERE review <> '';
    CREATE TABLE post_like (post_id INTEGER NOT NULL, member_id INTEGER NOT NULL, PRIMARY KEY (post_id, member_id));
    CREATE INDEX post_like_member ON post_like (member_id);
    CREATE TABLE post_share (post_id INTEGER NOT NULL, member_id INTEGER NOT NULL, PRIMARY KEY (post_id, member_id));
    CREATE TABLE post_view (post_id INTEGER NOT NULL, member_id INTEGER NOT NULL, PRIMARY KEY (post_id, member_id));
    CREATE TABLE complaint (
      member_id INTEGER NOT NULL, kind TEXT NOT NULL, target_id INTEGER NOT NULL, reason TEXT NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (member_id, kind, target_id));
    ${TOTALS}
    ${TAGS}
    CREATE TABLE removed_post (post_id INTEGER PRIMARY KEY);
  `,
  passTime(db) {
    for (const { post_id } of db.all<{ post_id: number }>('SELECT post_id FROM removed_post LIMIT 1')) clearAfter(db, post_id)
  },
  personal: {
    post: (db, memberId) => {
      for (const { id } of db.all<{ id: number }>('SELECT id FROM post WHERE member_id = :memberId AND brand_id = 0', { memberId }))
        removePost(db, id)
    },
    // It goes with its post.
    post_tag: 'keep',
    post_like: 'delete',
    post_share: 'delete',
    post_view: 'delete',
    complaint: 'delete',
  },
  renews: { post: `id IN ${LIVING_POSTS}` },
  firstData: (now, _, begun) => ({ ...postRows(now, gameRounds(begun), begun) }),
})
