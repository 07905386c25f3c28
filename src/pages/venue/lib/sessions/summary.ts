/** What a session came to, as the address of the last page carries it. */
import type { VenueSessionSummary } from '@/api/modules/venue'
import { isPlainObject, numberOf } from '@/utils/fields'
import { logger } from '@/utils/log'

const FIGURES = [
  'duration_minutes',
  'amount',
  'actual_amount',
  'points_deducted',
  'points_earned',
  'first_scan_points',
  'consume_points',
  'points_missed',
] as const

function parse(data: string): Record<string, unknown> {
  try {
    const summary: unknown = JSON.parse(data)
    return isPlainObject(summary) ? summary : {}
  } catch (error) {
    logger.error('解析数据失败', error)
    return {}
  }
}

/** A field of its own counts more than the one in `data`; what is no number is 0. */
export function readSummary(query: Record<string, string> = {}): Omit<VenueSessionSummary, 'venue_type_id'> {
  const data = query.data ? parse(query.data) : {}
  const figures = Object.fromEntries(FIGURES.map((name) => [name, numberOf(query[name] || data[name])]))
  return { venue_name: query.venue_name || String(data.venue_name ?? ''), ...(figures as Record<(typeof FIGURES)[number], number>) }
}
