/**
 * Ways through the pages.
 *   openPage('/pages/task/my-tasks')
 *   openPage(pageUrl('/pages/task/detail', { id }))              the query is checked against what the page reads
 *   openPage(url, { replace: true, missing: words })             in place of this page, with own words if it does not open
 *   <CellRow v-if="canOpen(url)" :to="url">                      a link to a page that this build lacks is not shown
 * What a text, a banner or a notice leads to may also be a web page or a phone number: `openLink` knows them all.
 */
import type { PageQueries } from '@/generated/page-queries'
import { buildLoginUrl, getPageUrl, getTopRoute, type PageRecord } from './auth/navigation'
import { TAB_PAGE_PATHS } from './build-env'
import { showToast } from './dialog'
import { t } from './i18n'
import { callPlatform } from './platform'
import { isRegisteredPage } from './route-guard/registered-pages'

/** Whether this build has the page that a link leads to. */
export { isRegisteredPage as canOpen }

const HOME = '/pages/home/index'

export type PagePath = `/pages/${string}`
type Value = string | number | boolean | null | undefined
type Query<Path> = Path extends keyof PageQueries ? { [Name in PageQueries[Path]]?: Value } : Record<string, Value>

/** The address of a page with its query; what is empty or false is left out. */
export function pageUrl<Path extends PagePath>(path: Path, query: Query<Path>): string {
  const pairs = Object.entries(query as Record<string, Value>)
    .filter(([, value]) => value || value === 0)
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
  return path + (pairs.length ? `?${pairs.join('&')}` : '')
}

export interface Opening {
  /** In place of this page: going back then leads past it. */
  replace?: boolean
  /** In place of all pages. */
  relaunch?: boolean
  /** What the member reads when the page does not open; '' when the caller has another way. */
  missing?: string
}

/** A mini program keeps ten pages open and refuses the next one: it then takes the place of the present page. */
const MOST_PAGES = 10

function openAbove(url: string) {
  return callPlatform('navigateTo', { url }).catch((error: unknown) =>
    getCurrentPages().length < MOST_PAGES ? Promise.reject(error) : callPlatform('redirectTo', { url }),
  )
}

/** Answers whether the page opened. */
export async function openPage(url: string, { replace, relaunch, missing = t('parts.pageFailed') }: Opening = {}): Promise<boolean> {
  const [path = ''] = url.split('?')
  const isTab = TAB_PAGE_PATHS.includes(path)
  try {
    if (!isRegisteredPage(url)) throw new Error(`No such page: ${url}`)
    if (relaunch) await callPlatform('reLaunch', { url })
    // Hosts refuse to switch to a tab with a query.
    else if (isTab) await callPlatform('switchTab', { url: path }).catch(() => callPlatform('reLaunch', { url: path }))
    else await (replace ? callPlatform('redirectTo', { url }) : openAbove(url))
    return true
  } catch {
    if (missing) showToast(missing)
    return false
  }
}

/** None, and then the one that leads into the app. */
const FIRST_PAGES = ['', 'pages/launch/index']
const LOOK_MS = 100

/** What a link or a message from outside names: an app that starts with it shows it once the first page has led in. */
export function openFromOutside(url: string): void {
  if (FIRST_PAGES.includes(getTopRoute())) setTimeout(openFromOutside, LOOK_MS, url)
  else void openPage(url, { missing: '' })
}

/** The login page leads back to this page, or to `target`. */
export const openLogin = (target?: string): Promise<boolean> => openPage(buildLoginUrl(target))

/** To the page below, or to `url` when the page was opened alone. Either way it is left for good, and what it had open ends. */
export function goBackOr(url: string): void {
  const goThere = () => void openPage(url, { replace: true })
  if (getCurrentPages().length > 1) callPlatform('navigateBack').catch(goThere)
  else goThere()
}

/** Whether a page shows what an address names: its query may say more than that. */
function isAt(page: PageRecord, url: string): boolean {
  const [path, ...query] = url.split(/[?&]/)
  const [itsPath, ...itsQuery] = getPageUrl(page).split(/[?&]/)
  return path === itsPath && query.every((pair) => itsQuery.includes(pair))
}

/** To a page further below, past what was opened from it. If it is not there, it opens in place of this one. */
export function backTo(url: string): void {
  const openThere = () => void openPage(url, { replace: true })
  const steps = [...(getCurrentPages() as PageRecord[])].reverse().findIndex((page) => isAt(page, url))
  if (steps > 0) callPlatform('navigateBack', { delta: steps }).catch(openThere)
  else openThere()
}

/** Takes nothing, so that it can be the answer to a tap, which would hand over its event. */
export const goBack = (): void => goBackOr(HOME)
