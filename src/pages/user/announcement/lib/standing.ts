/** What a member can do with an announcement right now, and how its one button says so. */
import type { TextKeys } from '@/utils/i18n'
import { ANNOUNCEMENT } from '@/api/codes/daren-announcement'
import type { AnnouncementDetail } from '@/api/modules/daren-announcement'
import { parseLooseDate } from '@/components/announcement/record'
import { isPlainObject, numberOf } from '@/utils/fields'
import { serverNow } from '@/utils/server-time'

export interface Standing {
  /** Key of the button's text below `announcementDetailPage`. */
  label: TextKeys['announcementDetailPage']
  /** Without one the button says why. */
  act?: 'apply' | 'submit' | 'edit' | 'share' | 'again' | 'list'
}

/** By the number of the application's status; whatever else there is counts as taken. */
const APPLIED: Record<number, Standing> = {
  1: { label: 'submitWork', act: 'submit' },
  2: { label: 'withBrand' },
  4: { label: 'refused' },
  5: { label: 'cancelled' },
  6: { label: 'appealing' },
}
const OWN: Record<number, Standing> = {
  [ANNOUNCEMENT.draft]: { label: 'goOn', act: 'edit' },
  [ANNOUNCEMENT.refused]: { label: 'goOn', act: 'edit' },
  [ANNOUNCEMENT.reviewing]: { label: 'backToAnnouncements', act: 'list' },
}
const OVER: number[] = [ANNOUNCEMENT.draft, ANNOUNCEMENT.refused, ANNOUNCEMENT.ended, ANNOUNCEMENT.closed]
const BUDGET: Record<number, TextKeys['announcementDetailPage']> = { 1: 'quotaFull', 2: 'budgetUsed' }

export function standingOf(announcement: AnnouncementDetail, now = serverNow()): Standing {
  const applied = numberOf(announcement.apply_status)
  if (applied > 0) return APPLIED[applied] ?? { label: 'applied' }
  const status = announcement.status === undefined ? -1 : Number(announcement.status)
  if (announcement.is_mine && OWN[status]) return OWN[status]
  const closed = whyClosed(announcement, status, now)
  // Whoever published it looks for creators while it takes any, and may then publish the next.
  if (announcement.is_mine) return closed ? { label: 'publishNext', act: 'again' } : { label: 'invite', act: 'share' }
  if (closed || announcement.block_reason) return { label: closed || 'notForYou' }
  return { label: 'apply', act: 'apply' }
}

function whyClosed(announcement: AnnouncementDetail, status: number, now: number): TextKeys['announcementDetailPage'] | '' {
  const quota = numberOf(announcement.total_quota)
  const budget = numberOf(announcement.budget_status)
  if (OVER.includes(status) || (parseLooseDate(announcement.deadline_time) ?? Infinity) <= now) return 'ended'
  if (budget) return BUDGET[budget] ?? 'closed'
  return quota > 0 && numberOf(announcement.taken_count) >= quota ? 'quotaFull' : ''
}

function entriesOf(value: unknown): unknown[] {
  if (Array.isArray(value)) return value
  if (!value || typeof value !== 'string') return []
  try {
    const list: unknown = JSON.parse(value)
    if (Array.isArray(list)) return list
  } catch {
    /* plain lines */
  }
  return value.split(/\r?\n/)
}

/** Rules and the like, however they came: a list, its JSON, or lines. */
export const linesOf = (value: unknown): string[] =>
  entriesOf(value)
    .map((entry) => String((isPlainObject(entry) ? entry.text || entry.label || entry.name : entry) ?? '').trim())
    .filter(Boolean)
