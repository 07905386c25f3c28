/** Where a code leads that somebody scans, or types, for one of the things to do in a shop. */
import { canOpen, pageUrl } from '@/utils/navigation'
import { resolveScanRoute } from '@/subjects/brands/scan-route'

const STORE = (id: string) => pageUrl('/pages/square/store-detail', { id })
/** What a bare number means there. */
const PAGES: Record<string, (id: string) => string> = {
  order: STORE,
  nav: STORE,
  queue: (store_id) => pageUrl('/pages/trade/dine-in/queue', { store_id }),
  checkin: (store_id) => pageUrl('/pages/trade/check-in/index', { store_id }),
  vote: (id) => pageUrl('/pages/marketing/vote/index', { id }),
  survey: (id) => pageUrl('/pages/marketing/survey/index', { id }),
}

/** A page of ours; empty for what is none of our codes. */
export function joinRoute(scene: string, code: string): string {
  const text = code.trim()
  const route = /^\d+$/.test(text) ? (PAGES[scene] ?? STORE)(text) : resolveScanRoute(text)
  return canOpen(route) ? route : ''
}
