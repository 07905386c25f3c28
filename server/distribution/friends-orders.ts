/** What friends buy brings something to those who brought them, and less to the two above these. */
import { FURTHER_PERCENT } from '@/api/codes/distribution'
import type { Database } from '../family'
import { distributorOf, peopleAbove, TEAM_DEPTH } from './distributors'
import { defineProgramme, type Share } from './order-commission'

/** By the steps between earner and buyer. */
export const REASONS = ['friend', 'friends_friend', 'third'] as const

function find(db: Database, { payer_id }: { payer_id: number }, at: number): Share[] {
  return peopleAbove(db, payer_id, TEAM_DEPTH).flatMap((memberId, step) => {
    // Whoever is no distributor is passed over, and nobody moves up.
    const distributor = distributorOf(db, memberId, at)
    return distributor ? [{ memberId, reason: REASONS[step]!, percent: step ? FURTHER_PERCENT[step - 1]! : distributor.level.percent }] : []
  })
}

defineProgramme('distribution', { find, kind: 'promote', title: '好友下单的佣金' })
