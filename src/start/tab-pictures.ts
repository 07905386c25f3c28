// #ifdef H5
import { onAppLaunch } from '@/utils/app-hooks'

declare const __uniConfig: { tabBar?: { list: { iconPath: string; selectedIconPath: string }[] } }

/** The bar asks for a tab's other picture only on the tap, which may come without a network. */
function fetchTabPictures(): void {
  for (const { iconPath, selectedIconPath } of __uniConfig.tabBar?.list ?? []) {
    // Some carry their picture within them by then, and some may lie on another server.
    for (const path of [iconPath, selectedIconPath].filter((path) => !/^\w+:/.test(path))) new Image().src = `/${path.replace(/^\//, '')}`
  }
}

/** On a page without the bar that page comes first. */
const LATER_MS = 3000
const fetchSoon = () =>
  void setTimeout(() => (document.querySelector('uni-tabbar') ? fetchTabPictures() : setTimeout(fetchTabPictures, LATER_MS)), 300)

onAppLaunch(() => {
  if (document.readyState === 'complete') fetchSoon()
  else window.addEventListener('load', fetchSoon, { once: true })
})
// #endif
