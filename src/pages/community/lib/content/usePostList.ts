/** Posts in a list that grows: what a tap does to one of them shows at once, and whoever comes back finds them as they are now. */
import { extractList, readPagination } from '@/api/helpers'
import { followPosts } from '@/components/community/feed-cache'
import { usePagedList } from '@/composables/usePagedList'
import { normalizeTopics, type TopicItem } from '@/subjects/community/topic'
import { isPlainObject } from '@/utils/fields'

export const PAGE_SIZE = 20

/** By the page numbers of the answer, else a full page means that there may be more. */
function hasMore(answer: unknown): boolean {
  const body = isPlainObject(answer) && isPlainObject(answer.data) ? answer.data : answer
  const { current_page, last_page } = readPagination(body)
  const isNumbered = isPlainObject(body) && isPlainObject(body.pagination) && !!body.pagination.current_page
  return isNumbered ? current_page < last_page : extractList(body).length >= PAGE_SIZE
}

export function usePostList(load: (page: number) => Promise<unknown>) {
  const list = usePagedList<TopicItem>(load, {
    read: (answer) => normalizeTopics(extractList(answer)),
    hasMore,
    failure: '加载内容列表失败:',
  })
  followPosts((change) => {
    list.items.value = change(list.items.value)
  })
  return list
}
