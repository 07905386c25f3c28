import { onLoad } from '@dcloudio/uni-app'
import { onMounted } from 'vue'
import { getCurrentRouteInfo } from '@/subjects/share/page'

/** Runs once with the query that the page was opened with, also in a component that is made after the page has loaded. */
export function onPageQuery(step: (query: Record<string, string | undefined>) => void): void {
  let hasRun = false
  const run = (query: object = {}) => {
    if (hasRun) return
    hasRun = true
    step(query as Record<string, string | undefined>)
  }
  onLoad(run)
  // #ifdef MP
  // A mini program never tells such a component of the load; elsewhere the framework does.
  onMounted(() => run(getCurrentRouteInfo().options))
  // #endif
}
