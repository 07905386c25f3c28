/** One thing that a student has claimed, and what they say about it some days later. */
import { REFUSED } from '@/api/codes'
import type { campusClaimApi, CampusClaim as ClaimRecord } from '@/api/modules/campus-claims'
import { bookReward } from '../../eggs/reward-news'
import { answers, defineFamily, membersOnly, refuse, type Call, type Database } from '../../family'
import { DAY, timeText } from '../../time'
import { claimRecord, type CampusClaim } from '../claims'
import { eventById } from '../events'
import { PARTNER } from '../partner'
import { studentOf } from '../students'
import { isStillComing } from '../task-progress'

const FEEDBACK_REWARD = 50
/** Nobody knows at the stall yet whether it was good. */
const FEEDBACK_AFTER = 3 * DAY

/** Eggs come only where somebody else, who was logged in, handed the sample out. */
const rewardFor = ({ code, is_unseen }: CampusClaim) => (code && !is_unseen ? FEEDBACK_REWARD : 0)

/**
 * The member is part of the query, so somebody else's claim gets the same answer as one that does
 * not exist.
 */
const ownClaim = (db: Database, id: number, memberId: number): CampusClaim =>
  db.one<CampusClaim>('SELECT * FROM campus_claim WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
  refuse(REFUSED.notThere, '没有找到这次领取')

/**
 * Counts from the claim and not from the pickup: claimed on day 1 and picked up on day 3, it opens
 * on day 4.
 */
const feedbackOpens = ({ claimed_at }: CampusClaim) => claimed_at + FEEDBACK_AFTER
/** Only who has it can say how it is. */
const canTell = (claim: CampusClaim, now: number) => !!claim.used_at && !claim.rating && feedbackOpens(claim) <= now

/**
 * Builds on the record that the list of claims uses and adds what a single claim needs.
 * `can_feedback` comes from canTell, which also decides when feedback is sent, so the page and the
 * refusal agree.
 */
function recordOf({ db, memberId, now }: Call, claim: CampusClaim): ClaimRecord {
  // A claim without an event has no pickup place or window, and its school is then the one where
  // the student is now.
  const event = claim.event_id ? eventById(db, claim.event_id) : undefined
  return {
    ...claimRecord(db, claim, now),
    delivery_mode: claim.delivery,
    is_coming: isStillComing(db, claim),
    ...(event && { pickup_place: event.venue, pickup_window: event.pickup_hours }),
    task_records: claim.task_id ? [1, 2, 3].map((step) => ({ step, status: 2, claimed: step === 3 })) : [],
    can_feedback: canTell(claim, now),
    feedback_reward: rewardFor(claim),
    feedback_available_at: claim.used_at ? timeText(feedbackOpens(claim)).slice(0, 16) : '取到样品后',
    feedback: claim.rating ? { rating: claim.rating, content: claim.feedback, reward_points: rewardFor(claim) } : null,
    partner_id: PARTNER.id,
    school_id: event?.school_id ?? studentOf(db, memberId, now)?.school_id,
  }
}

export default defineFamily({
  spoken: { '/campus/partner/claims': 'reward_title status_text pickup_place pickup_window feedback_available_at' },
  routes: {
    'GET /campus/partner/claims/:id': answers<typeof campusClaimApi.getClaim>(
      membersOnly((call: Call) => recordOf(call, ownClaim(call.db, call.input.id(), call.memberId))),
    ),
    'POST /campus/partner/claims/:id/feedback': answers<typeof campusClaimApi.sendFeedback>(
      membersOnly(({ db, memberId, input, now }: Call) =>
        db.transaction(() => {
          // Read inside the transaction, so that the check for an earlier rating, the new rating
          // and the booking belong together. If the booking throws, the rating is not kept either.
          const claim = ownClaim(db, input.id(), memberId)
          // Sent twice, it is the first that counts.
          if (claim.rating) return { rating: claim.rating, reward_points: rewardFor(claim) }
          // Must come after the check for an earlier rating. canTell is false for a rated claim as
          // well, so in the other order a repeated request would be refused and not answered.
          if (!canTell(claim, now)) refuse(REFUSED.notClaimable, '取到样品、领取满 3 天后再来说说吧')
          const rating = input.integer('rating', undefined, 1, 5)
          db.update('campus_claim', claim.id, { rating, feedback: input.text('content', undefined, 500) })
          // `claim` is still the row as read before the update. That does no harm, as rewardFor
          // looks at `code` and `is_unseen`, which the update leaves alone.
          const amount = rewardFor(claim)
          const reward = { memberId, amount, kind: 'activity', title: '校园体验反馈', bound: true } as const
          // With nothing to pay, no reward is booked, but the feedback stays and the answer says
          // 0. The source names the claim, so the booking can be told from those of other claims.
          if (amount) bookReward(db, { ...reward, source: `campus_claim:${claim.id}:feedback` }, now)
          return { rating, reward_points: amount }
        }),
      ),
    ),
  },
})
