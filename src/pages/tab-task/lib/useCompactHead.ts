/** The figures of the earnings header move into the bar on top once the header has scrolled away. */
import { nextTick, ref } from 'vue'
import type { usePageRects } from './usePageRects'

export function useCompactHead(isOn: () => boolean, findRects: ReturnType<typeof usePageRects>) {
  const isCompact = ref(false)
  let threshold = 0
  let offset = 0

  const compare = () => { isCompact.value = threshold > 0 && offset >= threshold }

  async function measureEarningsHeader(): Promise<void> {
    await nextTick()
    const [header] = isOn() ? await findRects('.earnings-header').catch(() => []) : []
    threshold = header?.height ?? 0
    compare()
  }

  function scroll(scrollTop: number): void {
    offset = scrollTop
    compare()
  }

  return { isCompact, measureEarningsHeader, scroll }
}
