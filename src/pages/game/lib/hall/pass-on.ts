/** Old addresses of games that have moved: whoever comes by one goes on at once, with all that the address carries. */
import { openPage, type PagePath } from '@/utils/navigation'
import { withQuery } from './open'

/** Always in place of the old page, which is blank: going back must not end there. */
export async function passOn(path: PagePath, query: Record<string, string>): Promise<void> {
  const ways = [withQuery(path, query), '/pages/game/index', '/pages/tab-task/index']
  for (const way of ways) if (await openPage(way, { replace: true, missing: '' })) return
}
