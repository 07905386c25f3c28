/** How well a member fits what an announcement asks for: the share of its demands that are met. */
import type { Database } from '../family'
import { creatorFacts } from './creators'
import type { DarenAnnouncement } from './daren-announcements'
import { memberById } from '../members/members'

/** Reads the member once, for a whole list. In percent. Nobody reads that they fit not at all before they have shown an account. */
export function matchFor(db: Database, memberId: number): (announcement: DarenAnnouncement) => number | undefined {
  const { level, accounts } = creatorFacts(db, memberId)
  const { city } = memberById(db, memberId)
  return (announcement) => {
    const { min_fans, max_fans, required_level } = announcement
    const platforms = JSON.parse(announcement.platform_tags) as string[]
    const suitable = accounts.filter(({ platform }) => !platforms.length || platforms.includes(platform))
    const demands: [asked: unknown, isMet: boolean][] = [
      [platforms.length, !!suitable.length],
      [min_fans || max_fans, suitable.some(({ followers }) => followers >= min_fans && (!max_fans || followers <= max_fans))],
      [required_level, level >= required_level],
      [announcement.city, announcement.city === city],
    ]
    const askedDemands = demands.filter(([isAsked]) => isAsked)
    const met = askedDemands.filter(([, isMet]) => isMet)
    if (!met.length && askedDemands.length && !accounts.length) return undefined
    return askedDemands.length ? Math.round((100 * met.length) / askedDemands.length) : 100
  }
}
