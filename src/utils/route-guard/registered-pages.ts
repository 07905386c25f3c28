/** Tells which pages this build has, so that links from outside can be tested before they are opened. */
import { MEMBER_ROUTES, PUBLIC_ROUTES } from '@/utils/auth/public-routes'

const routes = new Set([...MEMBER_ROUTES, ...PUBLIC_ROUTES])

export function isRegisteredPage(url?: string): boolean {
  const [path = ''] = String(url ?? '')
    .trim()
    .split(/[?#]/)
  return path.startsWith('/') && routes.has(path.slice(1).replace(/\/+$/, ''))
}
