/** Where a member's page lies among the web pages of a brand. */
import { encodePath, siteRoot } from '@/utils/server-address'

const USUAL_HOMEPAGE = '8'

/** Without a member there is nothing of theirs to show, and the usual brand stands in, whichever was named. */
export function memberWebAddress({ userId, id, homepageId, homepage_id }: Partial<Record<string, string>>): string {
  const member = userId || id
  if (!member) return `${siteRoot}/h5web/brand/${USUAL_HOMEPAGE}`
  return siteRoot + encodePath`/h5web/brand/${homepageId || homepage_id || USUAL_HOMEPAGE}/member?user_id=${member}&from=miniprogram`
}
