import { onMounted } from 'vue'
import { logger } from '@/utils/log'
import { getChanges } from '@/utils/request/changes'
import { within } from '@/utils/within'
import { useLoadTimeout } from './useLoadTimeout'
import { onLostAnswer, onNewsHere, onShowOrNewDay } from './useNews'

const FRESH_MS = 30_000
/** A load that takes longer hangs: another try gets past it, and its answer still counts. */
const PATIENCE_MS = 6000

/**
 * For a page that loads several things at once: when it opens, and when it comes back after something changed, after half a
 * minute, or after a load that failed (`loader` rejects). One run at a time, unless it hangs. Call it in the page's setup. `live`:
 * what others change is read each time the page is shown. While `isLate`, a page without anything to show offers another try.
 */
export function useRefreshOnShow(loader: () => unknown, { mount = true, live = false } = {}) {
  let loadedAt = -Infinity
  let knownChanges = -1
  /** What was known as the newest load began, and when that was. */
  let begunWith = -1
  let begunAt = 0
  let running: Promise<void> | undefined
  const { arm, clear, timedOut: isLate } = useLoadTimeout({ timeout: PATIENCE_MS })

  const isFresh = () => !live && knownChanges === getChanges() && Date.now() - loadedAt < FRESH_MS

  /** Never rejects: the request client has told the member, and the page shows what it has. */
  function refresh(): Promise<void> {
    const patience = begunAt + PATIENCE_MS - Date.now()
    if (running && patience > 0) {
      // What is on its way was asked for before the last change, and may not know of it.
      return begunWith === getChanges() ? running : within(patience, running).then(refresh)
    }
    // At once: a record of the page that would read by itself sees that it is being read.
    const newest = load().finally(() => {
      if (running === newest) running = undefined
    })
    return (running = newest)
  }

  async function load(): Promise<void> {
    const changes = (begunWith = getChanges())
    const begun = (begunAt = Date.now())
    clear()
    arm()
    try {
      await loader()
      knownChanges = changes
      loadedAt = Date.now()
    } catch (error) {
      // Of two, the newer one counts.
      if (begun === begunAt) knownChanges = -1
      logger.warn('加载未完成:', error)
    } finally {
      if (begun === begunAt) clear()
    }
  }
  const run = () => running ?? (isFresh() ? Promise.resolve() : refresh())

  if (mount) onMounted(refresh)
  onShowOrNewDay(run)
  onNewsHere(refresh)
  onLostAnswer(() => isFresh() || refresh())
  return { run, refresh, isLate }
}
