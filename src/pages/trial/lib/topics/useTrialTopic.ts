/** One topic and its posts, in the order that was chosen last. Joining and liking stay on this page. */
import { ref, shallowRef } from 'vue'
import { orRefused } from '@/api/helpers'
import { trialApi, type TrialTopicPost } from '@/api/modules/trial'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'

export function useTrialTopic() {
  const sort = ref('hot')
  const isJoined = ref(false)
  const topicId = ref('')
  const { isGone } = usePageTimers()
  /** Which posts the member likes or no longer likes here, whatever the server says. */
  const chosen = shallowRef<ReadonlyMap<number | TrialTopicPost, boolean>>(new Map())

  const {
    record: found,
    state,
    open: read,
    reload,
  } = useRecord(async () => {
    const answer = await orRefused(trialApi.getTopicDetail({ id: topicId.value, sort: sort.value }))
    // The community has a page for it too, and knows whether there is such a topic.
    if (!answer && !isGone()) await openPage(pageUrl('/pages/community/topic-detail', { id: topicId.value }), { replace: true })
    return answer?.topic ? answer : undefined
  })

  function open(id: string): Promise<void> {
    topicId.value = id
    return read()
  }
  function choose(next: string | number): void {
    if (next === sort.value) return
    sort.value = String(next)
    void reload()
  }

  function join(): void {
    isJoined.value = !isJoined.value
    showToast(t(`trialTopicDetailPage.${isJoined.value ? 'joinedToast' : 'cancelJoinToast'}`))
  }

  /** Some posts have no number. */
  const keyOf = (post: TrialTopicPost) => post.id || post
  function like(post: TrialTopicPost): void {
    chosen.value = new Map(chosen.value).set(keyOf(post), !likesOf(post).isLiked)
  }
  function likesOf(post: TrialTopicPost): { isLiked: boolean; likes: number } {
    const wasLiked = numberOf(post.liked) === 1
    const isLiked = chosen.value.get(keyOf(post)) ?? wasLiked
    return { isLiked, likes: Math.max(0, numberOf(post.like_count) + Number(isLiked) - Number(wasLiked)) }
  }

  return { topicId, found, state, sort, isJoined, open, reload, choose, join, like, likesOf }
}
