/** A list that grows as one scrolls, and what every such list gets wrong when it is written by hand. */
import { computed, ref, shallowRef } from 'vue'
import { extractList, hasMorePages, readPagination } from '@/api/helpers'
import { getAccessToken } from '@/utils/auth/session'
import { logger } from '@/utils/log'
import { useFreshness } from './useFreshness'
import { useLoadTimeout } from './useLoadTimeout'

/** loading: nothing to show yet; more: there are further pages; end: all is shown. */
export type ListState = 'loading' | 'loadingMore' | 'more' | 'end' | 'empty' | 'error'

export interface PagedListOptions<T> {
  /** What tells two rows apart; a row that moved to the next page meanwhile is not shown twice. */
  keyOf?: (item: T) => unknown
  /** The rows of an answer of another form. */
  read?: (answer: unknown) => T[]
  /** Whether an answer says that there are further pages, where it says so in a way of its own. */
  hasMore?: (answer: unknown, page: number) => boolean
  /** Begins the line of the log about a page that did not load. */
  failure?: string
  /** The member's own: the server is not asked for a visitor, whom `isGuest` lets the page offer the login. */
  own?: boolean
  /** After so many milliseconds whoever waits may try again, six seconds if nothing is said; a late answer still counts. */
  patience?: number
}

/** How many pages without anything to show are passed over at once. */
const MOST_BLANK = 5

const idOf = (item: unknown) => (item as { id?: unknown } | null)?.id

/**
 * `load` reads the filters in force when it is called. After a filter changed call `reset`: it starts at once, and the
 * answers of earlier loads are dropped. The page number rises only after success; a reload that failed or was refused keeps the rows.
 *
 * When the page comes back after something changed, all that was loaded is read again and changes in one go, so that
 * whoever has read on keeps their place.
 */
export function usePagedList<T>(
  load: (page: number) => Promise<unknown>,
  {
    keyOf = idOf,
    read = extractList as (answer: unknown) => T[],
    hasMore = hasMorePages,
    failure = '列表加载失败:',
    own: isOwn = false,
    patience,
  }: PagedListOptions<T> = {},
) {
  const items = shallowRef<T[]>([])
  const state = ref<ListState>('loading')
  const total = ref(0)
  const isRefreshing = ref(false)
  /** What a further load asks for; a failed page is asked for again, also the first one of a new filter. */
  let nextPage = 1
  let loads = 0
  /** The answers of loads up to this one no longer count. */
  let past = 0
  let running: Promise<void> | undefined
  const isGuest = ref(!getAccessToken())
  const freshness = useFreshness(reload, forget)
  const watchdog = useLoadTimeout({
    timeout: patience,
    onTimeout: () => {
      running = undefined
      isRefreshing.value = false
      state.value = 'error'
    },
  })

  const look = () => {
    isGuest.value = !getAccessToken()
  }

  async function ask(page: number): Promise<unknown> {
    look()
    if (isOwn && isGuest.value) return []
    try {
      return await load(page)
    } finally {
      // The answer may end the session.
      look()
    }
  }

  function unseen(rows: T[], shown: T[]): T[] {
    // A server that knows no pages sends the same one again, and its rows need not have a key.
    const isRepeated = (row: T, index: number) => JSON.stringify(row) === JSON.stringify(shown[shown.length - rows.length + index])
    if (rows.length && rows.every(isRepeated)) return []
    const seen = new Set(shown.map(keyOf))
    return rows.filter((row) => keyOf(row) === undefined || !seen.has(keyOf(row)))
  }

  /** The pages from `first` to `last` take the place of all rows, or join them when earlier ones stay. */
  async function loadPages(first: number, last = first, isRetry = false): Promise<void> {
    // Of several tries the first one that ends counts, unless something changed since.
    if (!isRetry || !freshness.isCurrent()) past = loads
    const current = ++loads
    const isReread = first < nextPage
    if (first === 1) freshness.loading()
    watchdog.clear()
    if (state.value === 'loading') watchdog.arm()
    try {
      const answers = await Promise.all(Array.from({ length: last - first + 1 }, (_, index) => ask(first + index)))
      if (current <= past) return
      // Nothing at all is what loads make of a refusal, and that is no empty list.
      if (first === 1 && items.value.length && answers[0] === undefined) throw new Error('Not listed again')
      const before = first === 1 ? [] : items.value
      let shown = answers.reduce<T[]>((rows, answer) => [...rows, ...unseen(read(answer), rows)], before)
      let newest = answers.at(-1)
      const isBlank = () => shown.length === before.length
      // Whoever is sent the same rows again has all of them, unless the answer counts further pages.
      const goesOn = () => hasMore(newest, last) && !(isBlank() && read(newest).length && readPagination(newest).last_page <= last)
      // Nobody could scroll past a page of which nothing is shown.
      for (let triesLeft = MOST_BLANK; triesLeft && isBlank() && goesOn(); triesLeft--) {
        newest = await ask(++last)
        if (current <= past) return
        shown = [...shown, ...unseen(read(newest), shown)]
      }
      items.value = shown
      total.value = readPagination(newest).total || shown.length
      nextPage = last + 1
      state.value = !shown.length ? 'empty' : goesOn() ? 'more' : 'end'
      past = loads
    } catch (error) {
      if (current <= past || current !== loads) return
      logger.warn(failure, error)
      freshness.failed()
      // What was shown stays as it was, unless a further page was on its way.
      if (!isReread || state.value === 'loadingMore') state.value = 'error'
    } finally {
      if (current === loads || past === loads) {
        watchdog.clear()
        isRefreshing.value = false
        running = undefined
      }
    }
  }

  function loadFirst(isRetry: boolean): Promise<void> {
    nextPage = 1
    isRefreshing.value = true
    if (!items.value.length) state.value = 'loading'
    return (running = loadPages(1, 1, isRetry))
  }

  /** Loads the first page anew, with the newest choice of filters. */
  const refresh = () => loadFirst(false)

  /** Loads the next page, or tries the failed one again; does nothing while one is on its way or when all is shown. */
  function loadMore(): Promise<void> {
    // A page tells only once that its end was reached: whoever gets there while all is read anew goes on after that, unless it failed.
    const goOn = () => (running || nextPage > 1 ? loadMore() : undefined)
    if (running) return items.value.length && state.value !== 'loadingMore' ? running.then(goOn) : running
    if (state.value === 'end' || state.value === 'empty') return Promise.resolve()
    if (nextPage === 1) return loadFirst(true)
    state.value = 'loadingMore'
    return (running = loadPages(nextPage))
  }

  /** Reads all that is shown once more and keeps the place. List and page may both ask for it as the page comes back. */
  function reload(): Promise<void> {
    if (running && freshness.isCurrent()) return running
    // The words that nothing is there stay while that is looked up again, but not for a visitor who has logged in since.
    const hasLoggedIn = isGuest.value && !!getAccessToken()
    if (state.value === 'empty' && !hasLoggedIn) return (running = loadPages(1))
    // A further page that is on its way comes along.
    const last = state.value === 'loadingMore' ? nextPage : nextPage - 1
    return last && items.value.length ? (running = loadPages(1, last)) : refresh()
  }

  function forget(): void {
    items.value = []
    // That one member has nothing says nothing of the next.
    state.value = 'loading'
  }

  /** For another list in the same place, such as after a filter changed: the old rows go at once, and with them the old place. */
  function reset(): Promise<void> {
    forget()
    return refresh()
  }

  const isEmpty = computed(() => state.value === 'empty')

  return { items, state, total, isRefreshing, isEmpty, isGuest, refresh, reload, loadMore, reset }
}
