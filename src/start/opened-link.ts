/**
 * A link to one of our pages opens the native app where that is installed: it then shows the page, once the first one has led into
 * the app. iPhones tell the whole address, and no query.
 */
import { onAppShow } from '@/utils/app-hooks'
import { getTopRoute } from '@/utils/auth'
import { openPage } from '@/utils/navigation'

/** None, and then the one that leads into the app. */
const FIRST_PAGES = ['', 'pages/launch/index']
const LOOK_MS = 100

/** The page that such an address names, with its query. */
export const pageIn = (options: unknown): string =>
  /^https:\/\/[^/]+(\/pages[^#]*)/.exec(String((options as { appLink?: string } | undefined)?.appLink ?? ''))?.[1] ?? ''

// #ifdef APP-PLUS
/** The phone names the same one each time the app comes back. */
let seen = ''
onAppShow((options) => {
  const page = pageIn(options)
  if (!page || page === seen) return
  seen = page
  const open = () => void (FIRST_PAGES.includes(getTopRoute()) ? setTimeout(open, LOOK_MS) : openPage(page, { missing: '' }))
  open()
})
// #endif
