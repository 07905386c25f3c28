/** Old addresses of games that have moved: whoever comes by one goes on at once, with all that the address carries. */
import { openPage, type PagePath } from '@/utils/navigation'

/** A route with what an address carried; what is empty stays behind. */
export function withQuery(route: string, query: Record<string, string | number>): string {
  const pairs = Object.entries(query).filter(([, value]) => value)
  if (!pairs.length) return route
  return `${route}${route.includes('?') ? '&' : '?'}${pairs.map((pair) => pair.map(encodeURIComponent).join('=')).join('&')}`
}

/** Always in place of the old page, which is blank: going back must not end there. */
export async function passOn(path: PagePath, query: Record<string, string>): Promise<void> {
  const ways = [withQuery(path, query), '/pages/game/index', '/pages/tab-task/index']
  for (const way of ways) if (await openPage(way, { replace: true, missing: '' })) return
}
