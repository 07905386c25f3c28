/** The content feed: posts of one kind and category, with the topics that many talk about. */
import { computed, ref, shallowRef } from 'vue'
import { extractList } from '@/api/helpers'
import { contentApi, type ContentCategory, type TopicRecord } from '@/api/modules/content'
import { useTopicActions } from '@/components/community/useTopicActions'
import { useRecord } from '@/composables/useRecord'
import { useRowAction } from '@/composables/useRowAction'
import { getAccessToken } from '@/utils/auth'
import { authorKey } from '@/subjects/community/content'
import type { TopicItem } from '@/subjects/community/topic'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openLogin } from '@/utils/navigation'
import { orSay } from '../detail/usePostMenu'
import { topicOf } from '../topics/topic'
import { PAGE_SIZE, usePostList } from './usePostList'

export const TYPES = ['topic', 'article', 'video'] as const
export type ContentType = (typeof TYPES)[number]

export function useContentFeed() {
  const { toggleFollow, ...actions } = useTopicActions()
  const categoryId = ref(0)
  const type = ref<ContentType>('topic')
  const categories = shallowRef<ContentCategory[]>([])
  /** One may follow them on their own pages, too. */
  const { record: hotTopics, open: loadTopics } = useRecord(
    async () => extractList<TopicRecord>(await contentApi.getHotTopics({ page: 1, per_page: 10 })).map(topicOf),
    { failure: '加载话题失败:' },
  )

  const list = usePostList((page) =>
    contentApi.getContentList({
      ...(categoryId.value && { category_id: categoryId.value }),
      type: type.value,
      page,
      per_page: PAGE_SIZE,
    }),
  )

  const loadCategories = async () => {
    try {
      categories.value = extractList(await contentApi.getCategories())
    } catch (error) {
      logger.warn('加载分类失败:', error)
    }
  }

  /** The three come side by side; what fails keeps what it showed. */
  const refresh = () => Promise.all([loadCategories(), loadTopics(), list.refresh()])

  function chooseCategory(id: number): Promise<void> {
    categoryId.value = id
    return list.reset()
  }
  function chooseType(next: ContentType): Promise<void> {
    type.value = next
    return list.reset()
  }

  const { run: follow } = useRowAction(
    async (item: TopicItem) => {
      if (item.is_followed || (item._user_type === 'brand' && item.brand_id)) return toggleFollow(item)
      if (!getAccessToken()) return void openLogin()
      await orSay(contentApi.followAuthor({ author_id: item.author_id || item.user_id }), 'contentFeedPage.followFailed')
      showToast(t('contentFeedPage.followed'), { done: true })
    },
    { keyOf: authorKey },
  )

  const { run: followTopic } = useRowAction(async ({ id, is_followed }: TopicRecord) => {
    if (!getAccessToken()) return void openLogin()
    await (is_followed ? contentApi.unfollowTopic({ topic_id: id }) : contentApi.followTopic({ topic_id: id }))
    hotTopics.value = hotTopics.value?.map((topic) => (topic.id === id ? { ...topic, is_followed: !is_followed } : topic))
    showToast(t(is_followed ? 'contentFeedPage.unfollowed' : 'contentFeedPage.followed'), { done: true })
  })

  const chips = computed(() => [{ id: 0, name: t('contentFeedPage.recommended') }, ...categories.value])

  return { ...list, ...actions, categoryId, type, chips, hotTopics, refresh, chooseCategory, chooseType, follow, followTopic }
}
