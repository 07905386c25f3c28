/** The texts that the platform draws itself: the title of the page on top and the labels of the tab bar. */

import { titleKeyOf } from './title-keys'

/** In the order of the tab bar. */
const TAB_ROUTES = [
  'pages/home/index',
  'pages/tab-task/index',
  'pages/tab-exchange/index',
  'pages/tab-community/index',
  'pages/tab-user/index',
]

interface TopPage {
  route?: string
  getTabBar?: () => { setData?: (data: object) => void } | undefined
}

let labelsLocale = 'zh-CN'

function nameTabs(locale: string, translate: (key: string) => string): void {
  if (labelsLocale === locale) return
  // Some hosts refuse while another page is on top; the next tab page that shows tries again.
  const keep = () => void (labelsLocale = locale)
  TAB_ROUTES.forEach((route, index) => uni.setTabBarItem({ index, text: translate(titleKeyOf(route)), success: keep, fail: () => {} }))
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
