/** What follows the page as it scrolls: the figures move into the bar on top, and a new choice shows its list from the start. */
import { nextTick, ref } from 'vue'
import type { usePageRects } from './usePageRects'

/** Of the bar on top, below the status bar. */
const BAR = 88

export function usePageScroll(hasHeader: () => boolean, findRects: ReturnType<typeof usePageRects>) {
  const barEnd = (uni.getWindowInfo().statusBarHeight ?? 0) + uni.upx2px(BAR)
  const isCompact = ref(false)
  let threshold = 0
  let offset = 0

  const compare = () => {
    isCompact.value = threshold > 0 && offset >= threshold
  }

  /** The header has left when the page has scrolled by its height. */
  async function measureEarningsHeader(): Promise<void> {
    await nextTick()
    const [header] = hasHeader() ? await findRects('.earnings-header') : []
    threshold = header?.height ?? 0
    compare()
  }

  function scroll(scrollTop: number): void {
    offset = scrollTop
    compare()
  }

  async function showListStart(): Promise<void> {
    const [list] = await findRects('.task-list')
    if (list && list.top < barEnd) uni.pageScrollTo({ scrollTop: Math.max(0, offset + list.top - barEnd), duration: 0, fail: () => {} })
  }

  return { barEnd, isCompact, measureEarningsHeader, scroll, showListStart }
}
