/**
 * A link to one of our pages opens the native app where that is installed: it then shows the page, once the first one has led into
 * the app. iPhones tell the whole address, and no query.
 */
import { onAppShow } from '@/utils/app-hooks'
import { resolveScanRoute } from '@/subjects/brands/scan-route'
import { openFromOutside } from '@/utils/navigation'
import { parseQuery } from '@/utils/query'

export type LinkQuery = Partial<Record<string, string>>
interface Opened {
  appLink?: string
  query?: LinkQuery
}

/** The page that such an address names, with its query. */
export function pageIn(options: unknown): string {
  const link = String((options as Opened | undefined)?.appLink ?? '')
  return /^https:\/\/[^/]+(\/pages[^#]*)/.exec(link)?.[1] ?? resolveScanRoute(link)
}

/** What the link says by which the app was opened. */
export function queryIn(options: unknown): LinkQuery {
  const page = pageIn(options)
  return page ? parseQuery(page.split('?')[1] ?? '') : ((options as Opened | undefined)?.query ?? {})
}

// #ifdef APP-PLUS
/** The phone names the same one each time the app comes back. Only a link that was tapped again brings a record of its own. */
let seen: object | undefined
onAppShow((options) => {
  const page = pageIn(options)
  const { query } = (options ?? {}) as Opened
  if (!page || query === seen) return
  seen = query
  openFromOutside(page)
})
// #endif
