/** Posts in a list that grows: what a tap does to one of them shows at once, and whoever comes back finds them as they are now. */
import { extractList } from '@/api/helpers'
import type { ContentRecord } from '@/api/modules/content'
import { followPosts } from '@/components/community/feed-cache'
import { usePagedList } from '@/composables/usePagedList'
import { normalizeTopics, type TopicItem } from '@/subjects/community/topic'
import { rowsOf } from '@/utils/fields'

export const PAGE_SIZE = 20

/** `rowOf` prepares a post as it came. */
export function usePostList(load: (page: number) => Promise<unknown>, rowOf = (post: ContentRecord) => post) {
  const list = usePagedList<TopicItem>(load, {
    // Posts come from several tables.
    keyOf: ({ _key }) => _key,
    read: (answer) => normalizeTopics(rowsOf(extractList<ContentRecord>(answer)).map(rowOf)),
    failure: '加载内容列表失败:',
  })
  followPosts((change) => {
    list.items.value = change(list.items.value)
  })
  return list
}
