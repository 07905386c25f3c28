/** A list that comes whole and is shown tab by tab. It is read anew each time its page is shown. */
import { onPullDownRefresh, onShow } from '@dcloudio/uni-app'
import { computed, ref } from 'vue'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { usePagedList, type ListState } from '@/composables/usePagedList'

export function useTabbedList<T extends { id: number }>(load: () => Promise<T[] | undefined>, tabOf: (item: T) => string = () => 'all') {
  const tab = ref<string | number>('all')
  const { items, state, reload } = usePagedList<T>(
    async () => {
      const list = await load()
      // An answer without the list is no empty list: what is shown stays.
      if (!Array.isArray(list)) throw new Error('The answer holds no list')
      return list
    },
    { hasMore: () => false },
  )
  const { arm, clear, timedOut } = useLoadTimeout()

  /** A load that takes too long offers another try; its answer still counts when it comes. */
  async function refresh(): Promise<void> {
    clear()
    arm()
    await reload()
    clear()
  }
  onShow(refresh)
  onPullDownRefresh(() => refresh().finally(() => uni.stopPullDownRefresh()))

  const rows = computed(() => (tab.value === 'all' ? items.value : items.value.filter((item) => tabOf(item) === tab.value)))
  const shownState = computed<ListState>(() => {
    if (state.value === 'loading') return timedOut.value ? 'error' : 'loading'
    return items.value.length && !rows.value.length ? 'empty' : state.value
  })

  return { tab, items, rows, state: shownState, refresh }
}
