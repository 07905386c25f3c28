import { onShow } from '@dcloudio/uni-app'
import { onMounted } from 'vue'
import { logger } from '@/utils/log'
import { getChanges } from '@/utils/request/changes'

const FRESH_MS = 30_000

/**
 * For a page that loads several things at once: when it opens, and when it comes back after something changed, after half a
 * minute, or after a load that failed (`loader` rejects). One run at a time. Call it in the page's setup. `live`: what others change
 * is read each time the page is shown.
 */
export function useRefreshOnShow(loader: () => unknown, { mount = true, live = false } = {}) {
  let loadedAt = -Infinity
  let knownChanges = -1
  /** What was known as the newest load began. */
  let begunWith = -1
  let running: Promise<void> | undefined

  const isFresh = () => !live && knownChanges === getChanges() && Date.now() - loadedAt < FRESH_MS

  /** Never rejects: the request client has told the member, and the page shows what it has. */
  function refresh(): Promise<void> {
    // What is on its way was asked for before the last change, and may not know of it.
    if (running && begunWith !== getChanges()) return running.then(refresh)
    // At once: a record of the page that would read by itself sees that it is being read.
    running ??= load().finally(() => {
      running = undefined
    })
    return running
  }

  async function load(): Promise<void> {
    const changes = (begunWith = getChanges())
    try {
      await loader()
      knownChanges = changes
      loadedAt = Date.now()
    } catch (error) {
      knownChanges = -1
      logger.warn('加载未完成:', error)
    }
  }
  const run = () => running ?? (isFresh() ? Promise.resolve() : refresh())

  if (mount) onMounted(refresh)
  onShow(() => void run())
  return { run, refresh }
}
