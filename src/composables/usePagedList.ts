/** A list that grows as one scrolls, and what every such list gets wrong when it is written by hand. */
import { computed, ref, shallowRef } from 'vue'
import { extractList, hasMorePages, readPagination } from '@/api/helpers'
import { logger } from '@/utils/log'

/** loading: nothing to show yet; more: there are further pages; end: all is shown. */
export type ListState = 'loading' | 'loadingMore' | 'more' | 'end' | 'empty' | 'error'

export interface PagedListOptions<T> {
  /** What tells two rows apart; a row that moved to the next page meanwhile is not shown twice. */
  keyOf?: (item: T) => unknown
  /** The rows of an answer of another form. */
  read?: (answer: unknown) => T[]
  /** Begins the line of the log about a page that did not load. */
  failure?: string
}

const idOf = (item: unknown) => (item as { id?: unknown } | null)?.id

/**
 * `load` reads the filters in force when it is called. After a filter changed call `refresh`: it starts at once, and the
 * answers of earlier loads are dropped. The page number rises only after success; a failed reload keeps the rows.
 */
export function usePagedList<T>(
  load: (page: number) => Promise<unknown>,
  { keyOf = idOf, read = extractList as (answer: unknown) => T[], failure = '列表加载失败:' }: PagedListOptions<T> = {},
) {
  const items = shallowRef<T[]>([])
  const state = ref<ListState>('loading')
  const total = ref(0)
  const isRefreshing = ref(false)
  /** What a further load asks for; a failed page is asked for again, also the first one of a new filter. */
  let nextPage = 1
  let loads = 0
  let running: Promise<void> | undefined

  function unseen(rows: T[]): T[] {
    const seen = new Set(items.value.map(keyOf))
    return rows.filter((row) => keyOf(row) === undefined || !seen.has(keyOf(row)))
  }

  async function loadPage(next: number): Promise<void> {
    const current = ++loads
    nextPage = next
    state.value = next > 1 ? 'loadingMore' : items.value.length ? state.value : 'loading'
    isRefreshing.value = next === 1
    try {
      const answer = await load(next)
      if (current !== loads) return
      const rows = read(answer)
      items.value = next === 1 ? rows : [...items.value, ...unseen(rows)]
      total.value = readPagination(answer).total || items.value.length
      nextPage = next + 1
      state.value = !items.value.length ? 'empty' : rows.length && hasMorePages(answer, next) ? 'more' : 'end'
    } catch (error) {
      if (current !== loads) return
      logger.warn(failure, error)
      state.value = 'error'
    } finally {
      if (current === loads) {
        isRefreshing.value = false
        running = undefined
      }
    }
  }

  /** Loads the first page anew, with the newest choice of filters. */
  const refresh = () => (running = loadPage(1))

  /** Loads the next page, or tries the failed one again; does nothing while a load runs or when all is shown. */
  function loadMore(): Promise<void> {
    if (running) return running
    if (state.value === 'end' || state.value === 'empty') return Promise.resolve()
    return (running = loadPage(nextPage))
  }

  /** For another list in the same place: the old rows go at once. */
  function reset(): Promise<void> {
    items.value = []
    return refresh()
  }

  const isEmpty = computed(() => state.value === 'empty')

  return { items, state, total, isRefreshing, isEmpty, refresh, loadMore, reset }
}
