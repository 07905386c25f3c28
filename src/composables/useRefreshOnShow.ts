import { onShow } from '@dcloudio/uni-app'
import { onMounted } from 'vue'

export interface RefreshOptions {
  minInterval?: number
  mount?: boolean
  show?: boolean
}

/** Loads a page's data when it opens, and again when it comes back after a while. One run at a time. Call it in the page's setup. */
export function useRefreshOnShow(loader: () => unknown, { minInterval = 30000, mount = true, show = true }: RefreshOptions = {}) {
  let finishedAt = 0
  let running: Promise<void> | undefined

  function run(force = false): Promise<void> {
    if (running) return running
    if (!force && finishedAt && Date.now() - finishedAt < minInterval) return Promise.resolve()
    running = Promise.resolve()
      .then(loader)
      .then(() => {})
      .finally(() => {
        finishedAt = Date.now()
        running = undefined
      })
    return running
  }
  /** The hooks have nobody who could hear of a failure: the request client has told the member. */
  const runQuietly = (force: boolean) => void run(force).catch(() => {})

  if (mount) onMounted(() => runQuietly(true))
  if (show) onShow(() => runQuietly(false))
  return { run, refresh: () => run(true) }
}
