/** One topic: what it is about, who follows it, and the posts that belong to it. */
import { ref } from 'vue'
import { extractList, orMissing } from '@/api/helpers'
import { communityApi } from '@/api/modules/community'
import { contentApi } from '@/api/modules/content'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { countedByStats } from '@/subjects/community/content'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { PAGE_SIZE, usePostList } from '../content/usePostList'
import { topicOf } from './topic'

/**
 * The topic and its posts are read by separate requests that share `topicId` and `sort`. `load`
 * has to come first: until then `topicId` is empty, and posts and follow requests would go out
 * without a topic.
 */
export function useTopic() {
  const sort = ref('hot')
  let topicId = ''

  const {
    record: topic,
    state,
    open,
    reload,
  } = useRecord(
    async (id: string) => {
      // Even a request for one id is answered with a list, of which the first entry counts. An
      // empty list gives undefined, and `keeps` then leaves a topic that was read before.
      const [found] = extractList(await orMissing(contentApi.getTopics({ id })))
      return found && topicOf(found)
    },
    { keeps: true },
  )
  const posts = usePostList(
    (page) => communityApi.getContentList({ page, per_page: PAGE_SIZE, topic_id: topicId, sort_by: sort.value }),
    // The tag of this very topic would open its page once more.
    (post) => ({ ...countedByStats(post), topics: post.topics?.filter(({ id }) => String(id) !== topicId) }),
  )

  function load(id: string) {
    // Set before the posts are asked for, since both their request and the filter on their tags
    // read it.
    topicId = id
    return Promise.all([open(id), posts.refresh()])
  }
  const refresh = () => Promise.all([reload(), posts.refresh()])

  function sortBy(next: string | number) {
    sort.value = String(next)
    return posts.reset()
  }

  const { busy: following, run: toggleFollow } = useAction(async () => {
    if (!getAccessToken()) return void openLogin()
    // Settled before the request goes out, so that the call, the new state and the toast all speak
    // of the same wish.
    const isWanted = !topic.value?.is_followed
    try {
      await (isWanted ? communityApi.followTopicById(topicId) : communityApi.unfollowTopic(topicId))
    } catch (error) {
      // Leaves before the topic is touched, so a failed request doesn't show as followed.
      return showToast(reasonOr(error, t('topicDetailPage.opFailed')))
    }
    topic.value = { ...topic.value!, is_followed: isWanted }
    showToast(t(isWanted ? 'topicDetailPage.followSuccess' : 'topicDetailPage.unfollowToast'), { done: true })
  })

  return { topic, state, posts, sort, load, refresh, sortBy, following, toggleFollow }
}
