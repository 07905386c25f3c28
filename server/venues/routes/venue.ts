/** Venues for their merchant, sessions for whoever plays, and the scan between them. */
import { REFUSED } from '@/api/codes'
import type { venueApi } from '@/api/modules/venue'
import { createPayment } from '../../eggs/payments'
import { answerOnce } from '../../eggs/requests'
import {
  checkedVenue,
  closeAtCounter,
  endSession,
  IN_USE,
  scanInfo,
  sessionFor,
  sessionRecord,
  startSession,
  statsOf,
  summaryOf,
  VENUE_SESSION,
  VENUE_TYPES,
  venueById,
  venueRecord,
  type Session,
  type Venue,
} from '../venues'
import { merchantOf, ownMerchant } from '../../staff/staff'
import { answers, defineFamily, membersOnly, refuse, type Call } from '../../family'
import { answersResult } from '../../results'
import { holds } from '../../shared/find-words'
import { fen } from '@/utils/money'

/** Pages send 0 for a venue that they do not know. */
const scannedVenue = ({ db, input }: Call) => venueById(db, input.integer('venue_id', 0))

function ownVenue(call: Call, name = 'venue_id'): Venue & { in_use: number } {
  const { db, input } = call
  const values = { id: input.integer(name, 0), brandId: ownMerchant(call).id }
  return (
    db.one<Venue & { in_use: number }>(`SELECT *, ${IN_USE} AS in_use FROM venue WHERE id = :id AND brand_id = :brandId`, values) ??
    refuse(REFUSED.notThere, '没有找到这个场地')
  )
}

function formOf({ input }: Call) {
  return {
    ...checkedVenue(input.integer('venue_type_id', 0), input.number('hourly_rate', 0)),
    name: input.text('venue_name', undefined, 50),
    no: input.text('venue_no', '', 50),
    capacity: input.integer('capacity', 4, 1, 999),
    description: input.text('description', '', 200),
  }
}

const STATES: Record<string, string> = { 0: `NOT is_enabled AND NOT ${IN_USE}`, 1: `is_enabled AND NOT ${IN_USE}`, 2: IN_USE }

function venuesOf(call: Call) {
  const { db, input } = call
  const { size, offset } = input.page(20)
  const venues = db.all<Venue & { in_use: number }>(
    `SELECT *, ${IN_USE} AS in_use FROM venue WHERE brand_id = :brandId AND :type IN (0, type_id) AND ${input.pick('status', STATES) ?? '1'}
      AND ${holds("name || ' ' || no")} ORDER BY id DESC LIMIT :size OFFSET :offset`,
    { brandId: ownMerchant(call).id, type: input.integer('venue_type_id', 0), keyword: input.text('keyword', '', 50), size, offset },
  )
  return { data: venues.map(venueRecord) }
}

function ordersOf({ db, memberId, input, now }: Call) {
  const { size, offset } = input.page(20)
  // One's own sessions, and those at one's venues.
  const of = { memberId, brandId: merchantOf(db, memberId)?.id ?? 0, venueId: input.integer('venue_id', 0) }
  const visible = '(member_id = :memberId OR brand_id = :brandId) AND :venueId IN (0, venue_id)'
  const counts = { '-1': 0, '0': 0, '1': 0, '2': 0 }
  for (const { status, count } of db.all<{ status: 0 | 1 | 2; count: number }>(
    `SELECT status, COUNT(*) AS count FROM venue_session WHERE ${visible} GROUP BY status`,
    of,
  )) {
    counts[status] = count
    counts['-1'] += count
  }
  const sessions = db.all<Session>(
    `SELECT * FROM venue_session WHERE ${visible} AND :status IN (-1, status) ORDER BY started_at DESC, id DESC LIMIT :size OFFSET :offset`,
    { ...of, status: input.integer('order_status', -1), size, offset },
  )
  return { data: sessions.map((session) => sessionRecord(db, session, memberId, now)), counts }
}

/** The clock stops at the tap, whatever becomes of the payment. */
function end({ db, memberId, input, mode, now }: Call) {
  const id = input.integer('order_id', 0)
  const isPaid = input.has('pay_type') ? endSession(db, id, memberId, now) : (closeAtCounter(db, id, memberId, true, now), true)
  const summary = summaryOf(db, sessionFor(db, id, memberId))
  return isPaid ? summary : { ...summary, pay_params: createPayment(db, memberId, VENUE_SESSION, id, mode, now) }
}

export default defineFamily({
  spoken: { '/venue': 'type_name venue_type_name pay_type venue.type obstacle' },
  routes: {
    'GET /venue-type/list': answers<typeof venueApi.getVenueTypes>(
      membersOnly(() => ({ data: VENUE_TYPES.map((type) => ({ ...type, owner_pays_eggs: true })) })),
    ),
    'GET /venue/list': answers<typeof venueApi.getVenues>(venuesOf),
    'GET /venue/detail': answersResult<typeof venueApi.getVenueDetail>((call) => venueRecord(ownVenue(call, 'id'))),
    'GET /venue/stats': answers<typeof venueApi.getVenueStats>((call) => statsOf(call.db, ownVenue(call).id, call.now)),
    'POST /venue/create': answersResult<typeof venueApi.createVenue>((call) =>
      answerOnce(call, () => ({
        id: call.db.insert('venue', {
          ...formOf(call),
          brand_id: ownMerchant(call).id,
          is_enabled: Number(call.input.integer('status', 1) !== 0),
        }),
      })),
    ),
    'POST /venue/update': answersResult<typeof venueApi.updateVenue>((call) => {
      const { id, is_enabled } = ownVenue(call)
      // Only what is chosen changes: "in use" is no choice.
      const status = call.input.integer('status', 2)
      call.db.update('venue', id, { ...formOf(call), is_enabled: status === 2 ? is_enabled : Number(status === 1) })
      return { id }
    }),

    'POST /venue-scan/handle': answersResult<typeof venueApi.handleVenueScan>((call) =>
      scanInfo(call.db, scannedVenue(call), call.memberId, call.now),
    ),
    'POST /venue-scan/confirm': answersResult<typeof venueApi.confirmVenueScan>((call) => {
      const { db, memberId, input, now } = call
      const shownRate = input.has('hourly_rate') ? fen(input.number('hourly_rate')) : undefined
      return { order_id: startSession(db, scannedVenue(call).id, memberId, now, shownRate) }
    }),
    'POST /venue-scan/end': answersResult<typeof venueApi.endVenueScan>(end),

    'GET /venue/orders': answers<typeof venueApi.getVenueOrders>(ordersOf),
    'GET /venue/order/detail': answers<typeof venueApi.getVenueOrder>(({ db, memberId, input, now }) =>
      sessionRecord(db, sessionFor(db, input.integer('order_id', 0), memberId), memberId, now),
    ),
    'POST /venue/order/cancel': answersResult<typeof venueApi.cancelVenueOrder>(({ db, memberId, input, now }) => {
      const order_id = input.integer('order_id', 0)
      closeAtCounter(db, order_id, memberId, false, now)
      return { order_id }
    }),
  },
})
