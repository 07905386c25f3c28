/** Topics of one category, or those that a search finds. */
import { ref } from 'vue'
import { communityApi } from '@/api/modules/community'
import { useListPage } from '@/composables/useListPage'
import type { Topic } from './topic'

type Category = string | number

/** `beside` reads what stands above them; a `live` list is read again whenever the page comes back. */
export function useTopicList(load: (category: Category, page: number) => Promise<unknown>, beside?: () => unknown, live = false) {
  const text = ref('')
  const category = ref<Category>('all')
  /** What was searched for last; empty while a category shows. */
  const keyword = ref('')
  /** Whether what stands there was searched for. */
  const isSearched = ref(false)
  const list = useListPage<Topic>(
    async (page) => {
      const words = keyword.value
      const answer = await (words ? communityApi.searchTopics({ keyword: words, page }) : load(category.value, page))
      // Another choice may have been made meanwhile.
      if (words === keyword.value) isSearched.value = !!words
      return answer
    },
    { beside, live },
  )

  /** The words stay in the field. */
  function choose(next: Category): Promise<void> {
    category.value = next
    keyword.value = ''
    return list.reset()
  }

  /** Blanks find nothing: the category comes back. What was found stands below the hot topics. */
  async function search(): Promise<void> {
    keyword.value = text.value.trim() && text.value
    await list.refresh()
    if (keyword.value) uni.pageScrollTo({ selector: '#topics', duration: 200, fail: () => {} })
  }

  return { ...list, text, category, isSearched, choose, search }
}
