/** What happened on the member's walks, day by day. */
import type { FootprintEvent, FootprintKind } from '@/api/modules/footprint'
import { sayDay } from '@/utils/say-time'
import { groupByDate, type DayGroup } from '../collections/days'

export type TimelineFilter = 'all' | 'visit' | 'light' | 'favorite' | 'trip'
export const FILTERS: TimelineFilter[] = ['all', 'visit', 'light', 'favorite', 'trip']

const COLOURS: Record<FootprintKind, string> = {
  visit: '#F5A623',
  light: '#B8860B',
  favorite: '#F5A623',
  trip: '#0E6B5B',
  like: '#E8463A',
  share: '#2B7FFF',
}
export const colourOf = (kind: string): string => COLOURS[kind as FootprintKind] ?? '#737373'

export type TimelineEntry = FootprintEvent & { date: string; time: string }

/** "2026-05-01 09:30:00": the clock of the app's days, which begin in China. */
const clockOf = (at = '') => (at.length >= 16 ? at.slice(11, 16) : '')

export function timelineOf(events: FootprintEvent[], filter: TimelineFilter, now?: number): DayGroup<TimelineEntry>[] {
  const shown = events.filter(({ type }) => filter === 'all' || type === filter)
  return groupByDate(
    shown.map((event) => ({
      ...event,
      date: sayDay(event.date || event.created_at?.slice(0, 10) || '', now),
      time: clockOf(event.created_at),
    })),
  )
}

/** Never quite empty: also a first quarter of many should be seen. */
export const barOf = (visited: number, total: number): number =>
  total ? Math.min(100, Math.max(4, Math.round((visited / total) * 100))) : 4
