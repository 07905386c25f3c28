/** The page in front: where it is, and how the back button leaves it. */
import { getTopRoute } from '@/utils/auth'
import { t } from '@/utils/i18n'

export interface RouteInfo {
  route: string
  options: Record<string, string>
}

export function getCurrentRouteInfo(): RouteInfo {
  try {
    const route = getTopRoute()
    const page = getCurrentPages().at(-1) as { options?: Record<string, string>; $page?: { options?: Record<string, string> } } | undefined
    if (route) return { route: `/${route}`, options: page?.options ?? page?.$page?.options ?? {} }
  } catch {
    /* no page yet */
  }
  return { route: '', options: {} }
}

/** Keeps one accidental press from closing the app. True when the press was used up. */
export function createBackPressExitHandler({ interval = 2000, tip }: { interval?: number; tip?: string } = {}): () => boolean {
  const pause = interval > 0 ? interval : 2000
  let last = 0
  return () => {
    try {
      const now = Date.now()
      if (getCurrentPages().length > 1 || (last && now - last <= pause)) {
        last = 0
        return false
      }
      last = now
      uni.showToast({ title: tip || t('share.pressBackAgain'), icon: 'none', duration: pause })
      return true
    } catch {
      return false
    }
  }
}
