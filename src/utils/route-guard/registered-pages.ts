/** Tells which pages this build has, so that links from outside can be tested before they are opened. */
import { packedRoutes } from '@/generated/routes'
import { unpack } from '@/utils/i18n/packs'

const routes = new Set(unpack(packedRoutes) as string[])

export function isRegisteredPage(url?: string): boolean {
  const [path = ''] = String(url ?? '')
    .trim()
    .split(/[?#]/)
  return routes.has(path.replace(/\/+$/, ''))
}
