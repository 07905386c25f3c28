/** An event on campus as students see it, in the channel and on the page of their school. */
import type { CampusActivity } from '@/api/modules/campus-channel'
import type { Call } from '../family'
import { obstacle } from '../refusal'
import { timeText } from '../time'
import { checkSample, claimStatus, sampleOf } from './claims'
import { eventCounts, eventStatus, EVENT_STATUS_TEXT, type CampusEvent } from './events'
import { PARTNER, partnerBrand, schoolById } from './partner'

export function activityRecord({ db, visitorId, now }: Call, event: CampusEvent): CampusActivity {
  const { stock_left, done } = eventCounts(db, event, now)
  const brand = partnerBrand(db, event.brand_id)
  const claim = sampleOf(db, event.id, visitorId)
  return {
    id: event.id,
    name: event.title,
    type_text: event.kind,
    image: event.image,
    venue: event.venue,
    window_text: event.pickup_hours,
    school_id: event.school_id,
    school_name: schoolById(event.school_id)?.school_name,
    status: eventStatus(event, now),
    status_text: EVENT_STATUS_TEXT[eventStatus(event, now)],
    start_time: timeText(event.starts_at),
    end_time: timeText(event.ends_at),
    rights_remain: eventStatus(event, now) > 2 ? 0 : stock_left,
    daily_limit: event.daily_limit,
    rights_done: done,
    rights_total: event.total,
    rights_list: [{ title: event.sample, quantity: event.total }],
    partner: PARTNER,
    brand: brand && { id: brand.id, name: brand.name, logo: brand.logo, industry: brand.category },
    my_claim: claim ? { claim_id: claim.id, pickup_code: claim.code, status: claimStatus(claim, now) } : null,
    // Visitors learn it once they are logged in.
    reason_text: visitorId === undefined ? '' : obstacle(() => checkSample(db, event, visitorId, now)),
  }
}

/** What is gone comes last. */
export const goneLast = (one: CampusActivity, other: CampusActivity): number => Number(!one.rights_remain) - Number(!other.rights_remain)
