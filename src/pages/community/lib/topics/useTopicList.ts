/** Topics of one category, or those that a search finds. */
import { computed, ref } from 'vue'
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
  const list = useListPage<Topic>(
    (page) => (keyword.value ? communityApi.searchTopics({ keyword: keyword.value, page }) : load(category.value, page)),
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

  return { ...list, text, category, isSearched: computed(() => !!keyword.value), choose, search }
}
