import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'

/** Articles and their topics, older than the community's posts. */
export const contentApi = {
  getContentList: (query?: object) => requestClient.get('/content/list', query),
  getContentDetail: (contentId: Id) => requestClient.get('/content/detail', { content_id: contentId }),
  publishContent: (body: object) => requestClient.post('/content/publish', body),
  getCategories: () => requestClient.get('/content/categories'),
  getTopics: (query?: object) => requestClient.get('/content/topics', query),
  getHotTopics: (query?: object) => requestClient.get('/content/hot-topics', query),
  followTopic: (body: object) => requestClient.post('/content/follow-topic', body),
  unfollowTopic: (body: object) => requestClient.post('/content/unfollow-topic', body),
  followAuthor: (body: object) => requestClient.post('/content/follow-author', body),
}
