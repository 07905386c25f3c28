/** Posts by kind, by topic and one by one. */
import type { communityApi } from '@/api/modules/community'
import type { contentApi } from '@/api/modules/content'
import type { homeApi } from '@/api/modules/home'
import { findPosts } from '../find-posts'
import { followMember } from '../../friends/follows'
import { postRecord } from '../post-record'
import { mark, POST_CATEGORIES, postById } from '../posts'
import { followTopic, IN_TOPIC, topicName } from '../post-topics'
import { answers, defineFamily, type Call } from '../../family'

/** Of one topic when the caller names it; one that is gone has none. */
function posts(call: Call, sort: string) {
  const { db, input } = call
  if (!input.has('topic_id')) return findPosts(call, { sort })
  return findPosts(call, { sort, where: IN_TOPIC, values: { name: topicName(db, input.id('topic_id')) } })
}

export default defineFamily({
  spoken: { '/content/categories': 'name', '/content-topic/categories': 'name', '/content/detail': 'summary' },
  routes: {
    'GET /content/list': answers<typeof contentApi.getContentList>((call) => posts(call, 'new')),
    'GET /content-topic/list': answers<typeof communityApi.getContentList>((call) => posts(call, 'hot')),
    'GET /home/topics': answers<typeof homeApi.getHomeTopics>((call) =>
      // What somebody did without a word gives nothing to talk about.
      findPosts(call, { where: "p.title || p.content <> ''" }),
    ),
    'GET /content/detail': answers<typeof contentApi.getContentDetail>(({ db, input, visitorId, now }) => {
      const id = input.id('content_id')
      const post = postById(db, id, visitorId)
      if (visitorId && visitorId !== post.member_id) mark(db, 'post_view', id, visitorId)
      const tipped = db.value<number>('SELECT COALESCE(SUM(amount), 0) FROM tip WHERE post_id = :id AND member_id = :visitorId', {
        id,
        visitorId: visitorId ?? 0,
      })!
      const is_favorited = db.has('SELECT 1 FROM favorite_post WHERE post_id = :id AND member_id = :me', { id, me: visitorId ?? 0 })
      return { ...postRecord(db, postById(db, id, visitorId), visitorId, now), tipped, is_favorited }
    }),
    'GET /content/categories': answers<typeof contentApi.getCategories>(() => POST_CATEGORIES),
    'GET /content-topic/categories': answers<typeof communityApi.getTopicCategories>(() => POST_CATEGORIES),
    'POST /content/follow-topic': answers<typeof contentApi.followTopic>((call) => followTopic(call, call.input.id('topic_id'), true)),
    'POST /content/unfollow-topic': answers<typeof contentApi.unfollowTopic>((call) => followTopic(call, call.input.id('topic_id'), false)),
    'POST /content/follow-author': answers<typeof contentApi.followAuthor>((call) => followMember(call, true, 'author_id')),
  },
})
