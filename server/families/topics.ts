/** What members talk about around the tasks. A post belongs to a topic by its tag. */
import type { communityApi } from '@/api/modules/community'
import type { taskApi } from '@/api/modules/task'
import { answers, defineFamily, listPage, refuse, type Call, type Database } from '../family'
import { follow, followerCount, isFollowing, unfollow } from '../domain/follows'
import { DAY } from '../time'

/**
 * A row of content_topic. Posts refer to a topic by `name` alone, while follows refer to it by
 * `id`, so a changed name loses its posts but keeps its followers.
 */
interface Topic {
  id: number
  category: string
  name: string
  description: string
}

/**
 * The place in this list decides the id that firstData gives: the fifth entry gets id 5. Follows
 * are kept by id, so a topic put in the middle would hand the followers of all later ones to their
 * neighbours; new ones belong at the end.
 */
const TOPICS: [category: string, name: string, description: string][] = [
  ['browse', '秋天的第一片叶子', '在哪条路上捡到的？拍给大家看看。'],
  ['store_visit', '小店老板的一天', '开门、备料、等第一位客人。'],
  ['content', '把阳台种满', '种子、花盆和第一片新叶。'],
  ['signin', '早起的人', '六点半的街道归你们。'],
  ['content', '遛鸭不如遛猫', '猫、狗、鸭子，都可以。'],
  ['store_visit', '值得绕路的一杯', '为一杯喝的多走两站，值不值？'],
  ['dianping', '说真话的评价', '好坏都写，后来的人会谢谢你。'],
  ['exchange', '我的金蛋换了什么', '攒了多久，换到手开心吗？'],
]

/** `tags` is a JSON list of names. */
const POSTS = 'FROM post p, json_each(p.tags) tag WHERE tag.value = :name'
/**
 * `sql` starts at its FROM. COUNT without GROUP BY gives one row even when nothing matches, which
 * is why the result can be taken with `!`.
 */
const count = (db: Database, sql: string, values: Record<string, string | number>) =>
  db.one<{ count: number }>(`SELECT COUNT(*) AS count ${sql}`, values)!.count

/**
 * Takes the call first and the row second, so that `record(call)` fits as the shape of listPage.
 * The figures are not stored but read anew for each topic on the page, and recent activity covers
 * the 30 days before `now`.
 */
const record =
  ({ db, visitorId, now }: Pick<Call, 'db' | 'visitorId' | 'now'>) =>
  ({ id, category, name, description }: Topic) => ({
    id,
    category,
    name,
    title: name,
    description,
    post_count: count(db, POSTS, { name }),
    followers_count: followerCount(db, 'topic', id),
    recent_activity: count(db, `${POSTS} AND p.created_at > :since`, { name, since: now - 30 * DAY }),
    is_followed: isFollowing(db, visitorId, 'topic', id),
  })

/**
 * The topic is looked up before anything is written, so an unknown id ends in 404 and leaves no
 * follow behind. The followers are counted after the change, so the number already includes it.
 */
function setFollow({ db, memberId, input, now }: Call, wanted: boolean) {
  const { id } = db.one<Topic>('SELECT * FROM content_topic WHERE id = :id', { id: input.id() }) ?? refuse(404, '话题不存在')
  if (wanted) follow(db, memberId, 'topic', id, now)
  else unfollow(db, memberId, 'topic', id)
  return { is_followed: wanted, followers_count: followerCount(db, 'topic', id) }
}

export default defineFamily({
  tables:
    'CREATE TABLE content_topic (id INTEGER PRIMARY KEY, category TEXT NOT NULL, name TEXT NOT NULL UNIQUE, description TEXT NOT NULL)',
  // Ids come from the position alone, as the ids of first data must stay the same from start to
  // start.
  firstData: () => ({ content_topic: TOPICS.map(([category, name, description], i) => ({ id: i + 1, category, name, description })) }),
  routes: {
    'GET /topics': answers<typeof taskApi.getTopics>((call) =>
      listPage(
        call.db,
        "SELECT * FROM content_topic WHERE :category IN ('', category) ORDER BY id",
        { category: call.input.text('category', '') },
        call.input.page(50),
        record(call),
      ),
    ),
    'POST /content-topic/:id/follow': answers<typeof communityApi.followTopic>((call) => setFollow(call, true)),
    'DELETE /content-topic/:id/follow': answers<typeof communityApi.unfollowTopic>((call) => setFollow(call, false)),
  },
})
