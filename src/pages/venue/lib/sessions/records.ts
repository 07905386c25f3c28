/** Tables and rooms, and what goes on there, as all pages about them read them. */
import { dataOfResult } from '@/api/helpers'
import type { VenueCallResult } from '@/api/types'
import type { VenueOrderRecord, VenueRecord, VenueScanInfo, VenueStats } from '@/api/modules/venue'
import { figureIn, flagIn, numberIn, presentIn, recordOf, textIn, type Foreign } from '@/utils/fields'
import { isEnvelopeSuccess } from '@/utils/request'

export function venueOf(record: Foreign<VenueRecord>): VenueRecord {
  const status = presentIn(record, 'status')
  const enabled = presentIn(record, 'is_enabled')
  return {
    id: numberIn(record, 'id'),
    venue_type_id: numberIn(record, 'venue_type_id'),
    venue_type_name: textIn(record, 'venue_type_name'),
    venue_name: textIn(record, 'venue_name'),
    venue_no: textIn(record, 'venue_no'),
    capacity: numberIn(record, 'capacity') || 4,
    hourly_rate: numberIn(record, 'hourly_rate') || null,
    description: textIn(record, 'description'),
    status: status === undefined ? 1 : numberIn(record, 'status'),
    ...(enabled !== undefined && { is_enabled: numberIn(record, 'is_enabled') }),
  }
}

export const statsOf = (stats: Foreign<VenueStats>): Partial<VenueStats> => ({
  order_count: figureIn(stats, 'order_count'),
  total_amount: figureIn(stats, 'total_amount'),
  avg_duration: figureIn(stats, 'avg_duration'),
  points_earned: figureIn(stats, 'points_earned'),
})

export function scanInfoOf(info: Foreign<VenueScanInfo>): VenueScanInfo {
  const [venue, rule, order, other] = [recordOf(info.venue), recordOf(info.points_rule), recordOf(info.order), recordOf(info.open_order)]
  const sessionIn = (record: typeof order) =>
    Object.keys(record).length ? { id: numberIn(record, 'id'), order_no: textIn(record, 'order_no') } : null
  return {
    venue: {
      name: textIn(venue, 'name'),
      type: textIn(venue, 'type'),
      venue_type_id: numberIn(venue, 'venue_type_id'),
      no: textIn(venue, 'no'),
      capacity: numberIn(venue, 'capacity') || 4,
      hourly_rate: numberIn(venue, 'hourly_rate') || null,
      is_free: flagIn(venue, 'is_free'),
    },
    points_rule: {
      first_scan_points: numberIn(rule, 'first_scan_points'),
      consume_points_per_yuan: numberIn(rule, 'consume_points_per_yuan'),
      most_points: numberIn(rule, 'most_points'),
    },
    is_first_scan: flagIn(info, 'is_first_scan'),
    order: sessionIn(order),
    obstacle: textIn(info, 'obstacle'),
    open_order: sessionIn(other),
  }
}

export function sessionOf(record: Foreign<VenueOrderRecord>): VenueOrderRecord {
  const figure = (name: Parameters<typeof numberIn<typeof record>>[1]) => numberIn(record, name)
  return {
    id: figure('id'),
    order_no: textIn(record, 'order_no'),
    venue_name: textIn(record, 'venue_name'),
    venue_type_id: figure('venue_type_id'),
    user_name: textIn(record, 'user_name'),
    order_status: figure('order_status'),
    pay_status: figure('pay_status'),
    pay_type: textIn(record, 'pay_type'),
    start_time: textIn(record, 'start_time'),
    end_time: textIn(record, 'end_time'),
    created_at: textIn(record, 'created_at'),
    duration_minutes: figure('duration_minutes'),
    amount: figure('amount'),
    actual_amount: figure('actual_amount'),
    points_earned: figure('points_earned'),
    points_deducted: figure('points_deducted'),
    first_scan_points: figure('first_scan_points'),
    consume_points: figure('consume_points'),
    points_missed: figure('points_missed'),
    is_free: flagIn(record, 'is_free'),
    // Where nobody says whose shop it is, the server refuses whoever may not.
    can_manage: presentIn(record, 'can_manage') === undefined || flagIn(record, 'can_manage'),
  }
}

/** Not all answers to something that was done bring a result; a refusal has a code and words of its own. */
export function checkDone(answer: unknown): void {
  const result = recordOf(answer) as Partial<VenueCallResult<unknown>>
  if (!isEnvelopeSuccess(result)) dataOfResult(result as VenueCallResult<unknown>)
}
