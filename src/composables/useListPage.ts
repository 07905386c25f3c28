/**
 * A page around one list: it is read as the page opens, grows as one scrolls to its end, and is read anew when the page is
 * pulled down. A page with several lists joins `usePagedList` to its hooks by itself.
 */
import { onLoad, onReachBottom, onShow } from '@dcloudio/uni-app'
import { pageQuery } from '@/utils/page-query'
import { onPullDown } from './onPullDown'
import { usePagedList, type PagedListOptions } from './usePagedList'
import { usePageTimers } from './usePageTimers'

export interface ListPageOptions<T> extends PagedListOptions<T> {
  /** Takes from the page's address what the list asks with. */
  open?: (query: ReturnType<typeof pageQuery>) => unknown
  /** Reads what stands around the list, as the page opens and when it is pulled down. */
  beside?: () => unknown
  /**
   * Others change it all the time: the list, and what stands around it, are read again whenever the page comes back. What guests
   * and colleagues do shows on a phone that lies open at the `counter` by itself; `load` is then told that nobody has asked, so
   * that a failure says nothing.
   */
  live?: boolean | 'counter'
}

const LOOK_AGAIN = 10_000

export function useListPage<T>(
  load: (page: number, isQuiet: boolean) => Promise<unknown>,
  { open, beside, live, ...options }: ListPageOptions<T> = {},
) {
  let isQuiet = false
  const list = usePagedList<T>((page) => load(page, isQuiet), options)
  const readAll = () => Promise.all([beside?.(), list.refresh()])
  /** Where a page could not be read, what stands around its list may be missing too: another try reads both. */
  const orAll = (load: () => Promise<void>) => async () =>
    void (await (beside && list.state.value === 'error' && !list.items.value.length ? readAll() : load()))

  onLoad((query) => {
    open?.(pageQuery(query))
    void readAll()
  })
  let hasShown = false
  if (live)
    onShow(() => {
      if (hasShown) void beside?.()
      hasShown = true
      void list.reload()
    })
  if (live === 'counter')
    usePageTimers().every(LOOK_AGAIN, async () => {
      isQuiet = true
      const reading = list.reload()
      // What somebody asks for meanwhile is their own wish.
      isQuiet = false
      await reading
    })
  onReachBottom(list.loadMore)
  onPullDown(readAll)

  return { ...list, refresh: orAll(list.refresh), loadMore: orAll(list.loadMore) }
}
