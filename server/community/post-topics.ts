/** What many talk about. A post belongs to a topic by its tag. */
import { REFUSED } from '@/api/codes'
import type { TopicRecord } from '@/api/modules/content'
import { defineFamily, listPage, pageFrom, refuse, type Call, type Database, type RowOf } from '../family'
import { topicRows } from '../samples/topics'
import { DAY, MINUTE } from '../time'
import { follow, followerCount, isFollowing, unfollow } from '../friends/follows'
import { postRecord } from './post-record'
import { LISTED, POSTS, type Post } from './posts'
import { notBlocked } from '../friends/blocks'

export interface Topic extends RowOf<typeof TABLES, 'content_topic'> {
  /** A kind of task. */
  category: string
  /** A kind of post. */
  kind: number
}

/** The posts `p` with the tag `:name` that the reader `:me` may see. */
export const IN_TOPIC = `p.id IN (SELECT post_id FROM post_tag WHERE name = :name) AND ${LISTED}`

/** Empty for a topic that is not there: no post has such a tag. */
export const topicName = (db: Database, id: number) => db.one<Topic>('SELECT name FROM content_topic WHERE id = :id', { id })?.name ?? ''

const topicById = (db: Database, id: number): Topic =>
  db.one<Topic>('SELECT * FROM content_topic WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '话题不存在')

type Reader = Pick<Call, 'db' | 'visitorId' | 'now'>

const countPosts = (db: Database, name: string, now: number, me: number) =>
  db.one<{ posts: number; members: number; recent: number; heat: number }>(
    `SELECT COALESCE(SUM(posts), 0) AS posts, COUNT(*) AS members, COALESCE(SUM(recent), 0) AS recent,
      CAST(ROUND(COALESCE(SUM(heat), 0)) AS INTEGER) AS heat
    FROM (SELECT COUNT(*) AS posts, SUM(created_at > :since) AS recent, MAX((10 + likes) / (1 + MAX(0, :now - created_at) / ${DAY}.0)) AS heat
      FROM post_tag WHERE name = :name AND is_listed AND ${notBlocked('member_id')} GROUP BY member_id)`,
    { name, now, since: now - 30 * DAY, me },
  )!

export function topicRecord({ db, visitorId: me = 0, now }: Reader, { id, category, name, description, cover }: Topic): TopicRecord {
  // Whoever has blocked nobody reads the same as all others.
  const counts = db.has('SELECT 1 FROM block WHERE member_id = :me', { me })
    ? countPosts(db, name, now, me)
    : db.kept(`topic:${name}`, ['post_tag'], () => countPosts(db, name, now, 0), Math.floor(now / MINUTE))
  return {
    id,
    category,
    name,
    title: name,
    description,
    cover,
    post_count: counts.posts,
    content_count: counts.posts,
    participant_count: counts.members,
    increment: counts.recent,
    recent_activity: counts.recent,
    // Each day without a word it cools down. Who says much heats it no more than others.
    heat: counts.heat,
    followers_count: followerCount(db, 'topic', id),
    is_followed: isFollowing(db, me, 'topic', id),
  }
}

/** Those that a condition on content_topic holds for. */
export const topicPage = (call: Reader & Pick<Call, 'input'>, where = '1', values: Record<string, string | number> = {}) =>
  listPage(call.db, `SELECT * FROM content_topic WHERE ${where} ORDER BY id`, values, call.input.page(50), (topic: Topic) =>
    topicRecord(call, topic),
  )

/** What is talked about most stands first, or what is new. */
const SORTS: Record<string, (one: TopicRecord, other: TopicRecord) => number> = {
  hot: (one, other) => other.heat! - one.heat! || one.id - other.id,
  new: (one, other) => other.id - one.id,
}
const allTopics = (call: Reader) => call.db.all<Topic>('SELECT * FROM content_topic').map((topic) => topicRecord(call, topic))

export const hotTopics = (call: Call) => pageFrom(allTopics(call).sort(SORTS.hot), call.input.page(20))

const MOST_HOT = 6
/** In the order that was asked for, with the few that are talked about most. */
export function sortedTopics(call: Call) {
  const topics = allTopics(call)
  return {
    ...pageFrom([...topics].sort(SORTS[call.input.oneOf('sort', ['hot', 'new'])]), call.input.page(20)),
    hot_topics: topics
      .sort(SORTS.hot)
      .slice(0, MOST_HOT)
      .map(({ id, name, post_count: count }) => ({ id, name: name!, count: count! })),
  }
}

const IS_REPORT = 'EXISTS (SELECT 1 FROM trial_report r WHERE r.post_id = p.id AND r.post_id > 0)'
const POST_SORTS: Record<string, string> = {
  hot: 'likes DESC, comments DESC, created_at DESC',
  new: 'created_at DESC',
  report: 'created_at DESC',
}
const MOST_POSTS = 50
/** They are chosen from the latest. */
const MOST_SORTED = 200

/** One topic with what is said about it. */
export function topicWithPosts(call: Call) {
  const { db, input, visitorId, now } = call
  const topic = topicById(db, input.id())
  const sort = input.oneOf('sort', ['hot', 'new', 'report'], 'hot')
  const posts = db.all<Post & { is_report: number }>(
    `SELECT p.*, ${IS_REPORT} AS is_report FROM (${POSTS} WHERE p.id IN (SELECT post_id FROM post_tag WHERE name = :name AND is_listed ORDER BY created_at DESC LIMIT ${MOST_SORTED}) AND ${LISTED}) p
      WHERE ${sort === 'report' ? IS_REPORT : '1'} ORDER BY ${POST_SORTS[sort]}, id DESC LIMIT ${MOST_POSTS}`,
    { name: topic.name, me: visitorId ?? 0 },
  )
  return {
    topic: topicRecord(call, topic),
    posts: posts.map((post) => {
      const { user_nickname, user_avatar, created_at, images, is_liked } = postRecord(db, post, visitorId, now)
      return {
        id: post.id,
        user_name: user_nickname!,
        avatar: user_avatar,
        created_at: created_at!,
        is_report: !!post.is_report,
        content: post.content || post.title,
        images,
        liked: !!is_liked,
        like_count: post.likes,
        comment_count: post.comments,
      }
    }),
  }
}

export function followTopic({ db, memberId, now }: Call, topicId: number, isFollowed: boolean) {
  const { id } = topicById(db, topicId)
  if (isFollowed) follow(db, memberId, 'topic', id, now)
  else unfollow(db, memberId, 'topic', id)
  return { is_followed: isFollowed, followers_count: followerCount(db, 'topic', id) }
}

const TABLES = `
  CREATE TABLE content_topic (
    id INTEGER PRIMARY KEY, category TEXT NOT NULL, kind INTEGER NOT NULL, about TEXT NOT NULL, name TEXT NOT NULL UNIQUE, description TEXT NOT NULL,
    cover TEXT NOT NULL);
`

export default defineFamily({
  tables: TABLES,
  firstData: () => ({ content_topic: topicRows() }),
})
