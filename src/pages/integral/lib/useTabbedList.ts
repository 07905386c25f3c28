/** A list that comes whole and is shown tab by tab. It is read anew each time its page is shown. */
import { computed, ref } from 'vue'
import { useListPage } from '@/composables/useListPage'

export function useTabbedList<T extends { id: number }>(load: () => Promise<T[] | undefined>, tabOf: (item: T) => string = () => 'all') {
  const tab = ref<string | number>('all')
  const { items, state, reload } = useListPage<T>(
    async (): Promise<T[]> => {
      const list = await load()
      // An answer without the list is no empty one: what is shown stays.
      return Array.isArray(list) ? list : items.value
    },
    { live: true, hasMore: () => false },
  )

  const rows = computed(() => (tab.value === 'all' ? items.value : items.value.filter((item) => tabOf(item) === tab.value)))
  const shownState = computed(() => (items.value.length && !rows.value.length ? 'empty' : state.value))

  return { tab, items, rows, state: shownState, refresh: reload }
}
