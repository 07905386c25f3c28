import { logger } from '@/utils/log'
import { guardedNavigate, type Navigate, type NavigationMode, type NavigationOptions } from '.'
import { isRegisteredPage } from './registered-pages'

const MODES: NavigationMode[] = ['navigateTo', 'redirectTo', 'switchTab']

/**
 * Puts the guard before the platform's functions. They answer with its promise, also to callers with callbacks: a
 * navigation that ends on the login page calls neither of them.
 */
export function installRouteGuard(platform = uni as unknown as Record<NavigationMode, Navigate>): void {
  const [navigateTo, redirectTo, switchTab] = MODES.map((mode) => platform[mode].bind(platform)) as [Navigate, Navigate, Navigate]
  const below = { navigateTo, redirectTo, switchTab }
  for (const mode of MODES) {
    platform[mode] = (options: NavigationOptions = {}) => {
      const url = String(options.url ?? '')
      // Refused at once below; nobody should log in for a page that does not exist.
      if (url.startsWith('/pages') && !isRegisteredPage(url)) return below[mode](options)
      const opened = guardedNavigate(url, options, navigateTo, switchTab, redirectTo, mode)
      opened.catch((error: unknown) => options.fail ?? logger.log(`[nav:${mode}:fail]`, url, error))
      return opened
    }
  }
}
