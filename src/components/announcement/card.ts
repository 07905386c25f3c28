/** What the card of an announcement works out of its record, which may lack anything. */
import { numberOf } from '@/utils/fields'
import { sayCity, textsOf, type TextKeys } from '@/utils/i18n'
import { parseLooseDate, type AnnouncementBadge, type NormalizedAnnouncement } from './record'

const say = textsOf('announcementPart')

type Announcement = Partial<NormalizedAnnouncement>

const MOST_BADGES = 3
const HOUR = 3_600_000
const DAY = 24 * HOUR

/** The form of the post, unless the amounts beside it name it, and the platforms. */
export function badgesOf({ contentTypes, platformBadges, rewardOptions = [] }: Announcement): AnnouncementBadge[] {
  const isNamed = ({ key }: AnnouncementBadge) => rewardOptions.some((option) => option.key === key)
  return [...(contentTypes ?? []).filter((badge) => !isNamed(badge)), ...(Array.isArray(platformBadges) ? platformBadges : [])].slice(
    0,
    MOST_BADGES,
  )
}

/** Who may join. Followers and places are always said, the rest where something is asked. */
export function conditionsOf({ fanRequirementText, quotaRequirementText, regionText, required_level }: Announcement) {
  const level = numberOf(required_level)
  const condition = (key: TextKeys['announcementPart'], value: string) => ({ key, label: say(key), value })
  return [
    condition('fans', fanRequirementText || say('unlimited')),
    condition('quota', quotaRequirementText || say('unlimited')),
    // A city says enough, and the province beside it does not fit.
    ...(regionText ? [condition('region', sayCity(regionText.split(' · ').at(-1)!))] : []),
    ...(level > 0 ? [condition('level', `Lv.${level}`)] : []),
  ]
}

/** "4/10", or "4" without a number of places; empty where nobody counts them. */
export function confirmedTextOf({ confirmed_count, total_quota }: Announcement): string {
  if ((confirmed_count ?? undefined) === undefined) return ''
  const [confirmed, quota] = [confirmed_count, total_quota].map((count) => Math.max(0, numberOf(count)))
  if (quota) return `${confirmed}/${quota}`
  return confirmed ? String(confirmed) : ''
}

export interface Countdown {
  text: string
  tone: 'success' | 'warning' | 'danger'
}

/** Whoever wants to apply should not wait longer than this. */
const SOON = 3 * DAY

/** Why it is closed, or how long it is open: "2天 03:05", on the last day "00:59". */
export function countdownOf(announcement: Announcement, now: number): Countdown {
  const { statusLabel = '', deadlineStatusText = '', deadlineStatusTone } = announcement
  const tone = statusLabel || deadlineStatusTone === 'danger' ? 'danger' : deadlineStatusTone === 'warning' ? 'warning' : 'success'
  const end = parseLooseDate(announcement.deadline_time)
  if (statusLabel || end === undefined) return { text: statusLabel || deadlineStatusText, tone }
  const msLeft = end - now
  if (msLeft <= 0) return { text: say('ended'), tone: 'danger' }
  const days = Math.floor(msLeft / DAY)
  const clock = [Math.floor((msLeft % DAY) / HOUR), Math.floor((msLeft % HOUR) / 60_000)]
    .map((part) => String(part).padStart(2, '0'))
    .join(':')
  return {
    text: days ? say('countdown', { days, clock }) : clock,
    tone: msLeft < SOON && tone === 'success' ? 'warning' : tone,
  }
}
