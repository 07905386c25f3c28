/** The texts that the platform draws itself: the title of the page on top and the labels of the tab bar. */

/** Pages whose title is a text that is also shown elsewhere. They enter themselves as they open; the tab bar names its five before. */
export const NAV_TITLE_KEYS: Record<string, string> = {
  'pages/home/index': 'nav.home',
  'pages/tab-task/index': 'nav.task',
  'pages/tab-exchange/index': 'nav.exchange',
  'pages/tab-community/index': 'nav.community',
  'pages/tab-user/index': 'nav.user',
}
const TAB_ROUTES = Object.keys(NAV_TITLE_KEYS)

/** Every other page has its title under `navPages`. */
export const titleNameOf = (route: string): string => route.replace(/\//g, '__')
const titleKeyOf = (route: string): string => NAV_TITLE_KEYS[route] ?? `navPages.${titleNameOf(route)}`

interface TopPage {
  route?: string
  getTabBar?: () => { setData?: (data: object) => void } | undefined
}

/** What stands below the tabs. */
let labels: string | undefined

function nameTabs(locale: string, translate: (key: string) => string): void {
  const words = TAB_ROUTES.map((route) => translate(titleKeyOf(route)))
  // In Chinese they begin with what the build wrote there.
  if (locale === 'zh-CN') labels ??= words.join()
  if (labels === words.join()) return
  // Some hosts refuse while another page is on top; the next tab page that shows tries again.
  const keep = () => void (labels = words.join())
  words.forEach((text, index) => uni.setTabBarItem({ index, text, success: keep, fail: () => {} }))
}

export function showNativeTexts(locale: string, translate: (key: string) => string): void {
  try {
    // #ifdef H5
    // Readers aloud and translators of browsers go by it.
    document.documentElement.lang = locale
    // #endif
    nameTabs(locale, translate)
    const page = getCurrentPages().slice(-1)[0] as TopPage | undefined
    const route = page?.route
    if (!route) return
    const key = titleKeyOf(route)
    const title = translate(key)
    if (title !== key) uni.setNavigationBarTitle({ title, fail: () => {} })
    if (TAB_ROUTES.includes(route)) page.getTabBar?.()?.setData?.({ locale })
  } catch {
    /* a title is never worth a broken page */
  }
}
