/** What members talk about, and who follows it. Tasks, posts and the topics' own page each sort them in their own way. */
import type { communityApi } from '@/api/modules/community'
import type { contentApi } from '@/api/modules/content'
import type { taskApi } from '@/api/modules/task'
import type { trialApi } from '@/api/modules/trial'
import { followTopic, hotTopics, sortedTopics, topicPage, topicWithPosts } from '../post-topics'
import { answers, defineFamily } from '../../family'
import { conditionOf } from '../../tasks/find-tasks'

export default defineFamily({
  spoken: {
    '/topics': 'description',
    '/content/topics': 'description',
    '/community/topics': 'description',
    '/content/hot-topics': 'description',
    '/content-topic/hot-topics': 'description',
    '/trial/topics': 'topic.description',
  },
  routes: {
    'GET /topics': answers<typeof taskApi.getTopics>((call) => {
      const category = call.input.text('category', '')
      // Daily tasks and those of brands are of many kinds: so are their topics.
      const kinds = `SELECT t.type FROM task t WHERE ${conditionOf(category)}`
      return topicPage(call, `(:category IN ('', 'all', category, CAST(kind AS TEXT)) OR category IN (${kinds}))`, { category })
    }),
    'GET /content/topics': answers<typeof contentApi.getTopics>((call) =>
      call.input.has('id')
        ? topicPage(call, 'id = :id', { id: call.input.id() })
        : call.input.has('sort')
          ? sortedTopics(call)
          : topicPage(call),
    ),
    'GET /trial/topics/:id': answers<typeof trialApi.getTopicDetail>(topicWithPosts),
    'GET /community/topics': answers<typeof communityApi.getTopicList>((call) =>
      topicPage(call, ":about IN ('', 'all', about)", { about: call.input.text('category', '') }),
    ),
    'GET /content/hot-topics': answers<typeof contentApi.getHotTopics>(hotTopics),
    'GET /content-topic/hot-topics': answers<typeof communityApi.getHotTopics>(hotTopics),
    'POST /content-topic/:id/follow': answers<typeof communityApi.followTopic>((call) => followTopic(call, call.input.id(), true)),
    'DELETE /content-topic/:id/follow': answers<typeof communityApi.unfollowTopic>((call) => followTopic(call, call.input.id(), false)),
  },
})
