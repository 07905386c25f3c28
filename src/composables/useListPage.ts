/**
 * A page around one list: it is read as the page opens, grows as one scrolls to its end, and is read anew when the page is
 * pulled down. A page with several lists joins `usePagedList` to its hooks by itself.
 */
import { onLoad, onReachBottom, onShow } from '@dcloudio/uni-app'
import { pageQuery } from '@/utils/page-query'
import { onPullDown } from './onPullDown'
import { onNews } from './useNews'
import { usePagedList, type PagedListOptions } from './usePagedList'
import { usePageTimers } from './usePageTimers'

export interface ListPageOptions<T> extends PagedListOptions<T> {
  /** Takes from the page's address what the list asks with. */
  open?: (query: ReturnType<typeof pageQuery>) => unknown
  /** Reads what stands around the list, as the page opens and when it is pulled down. */
  beside?: () => unknown
  /**
   * Others change it all the time: the list, and what stands around it, are read again whenever the page comes back, and when a
   * notice arrives, wherever that leads. What guests and colleagues do shows on a phone that lies open at the `counter` by itself.
   * `load` is told when nobody has asked, so that a failure says nothing.
   */
  live?: boolean | 'counter'
}

/** How often a page at the counter looks by itself. */
export const LOOK_AGAIN = 10_000

export function useListPage<T>(
  load: (page: number, isQuiet: boolean) => Promise<unknown>,
  { open, beside, live, ...options }: ListPageOptions<T> = {},
) {
  let isQuiet = false
  const list = usePagedList<T>((page) => load(page, isQuiet), options)
  const readAll = () => Promise.all([beside?.(), list.refresh()])
  /** By itself. What somebody asks for meanwhile is their own wish. */
  function look(): Promise<void> {
    isQuiet = true
    const reading = list.reload()
    isQuiet = false
    return reading
  }
  /** Where a page could not be read, what stands around its list may be missing too: another try reads both. */
  const orAll = (load: () => Promise<void>) => async () =>
    void (await (beside && list.state.value === 'error' && !list.items.value.length ? readAll() : load()))

  onLoad((query) => {
    open?.(pageQuery(query))
    void readAll()
  })
  let hasShown = false
  if (live) {
    onShow(() => {
      if (hasShown) void beside?.()
      hasShown = true
      void list.reload()
    })
    onNews(({ category }) => {
      // A chat shows by itself what is new.
      if (category === 'chat') return
      void beside?.()
      void look()
    })
  }
  if (live === 'counter') usePageTimers().every(LOOK_AGAIN, look)
  onReachBottom(list.loadMore)
  onPullDown(readAll)

  return { ...list, refresh: orAll(list.refresh), loadMore: orAll(list.loadMore) }
}
