import type { CampusClaimRow } from './campus-channel'
import type { Flag, Id } from '@/api/types'
import { withCampusChannelParams } from '@/subjects/campus/campus-channel'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

export interface CampusFeedback {
  /** 1 to 5 stars. */
  rating: number
  content: string
  reward_points: number
}

/** What a student has claimed, with all that the page of its code shows. */
export interface CampusClaim extends CampusClaimRow {
  delivery_mode: 'pickup_code' | 'coupon' | 'instant' | string
  /** Of gold eggs that are too many for one day, the rest follows by itself. */
  is_coming?: Flag
  /** What the picture of the code holds; without it the code itself. */
  qr_token?: string
  pickup_place?: string
  pickup_window?: string
  /** 1 waits to be checked, 2 is checked. */
  task_records?: { step: number; status: number; claimed?: Flag }[]
  can_feedback?: Flag
  feedback_available_at?: string
  /** The gold eggs that feedback brings; none where nobody who was logged in handed the sample out. */
  feedback_reward?: number
  feedback?: CampusFeedback | null
  partner_id?: number
  school_id?: number
}

export const campusClaimApi = {
  getClaim: (id: Id) => requestClient.get<CampusClaim>(encodePath`/campus/partner/claims/${id}`, withCampusChannelParams(), false, true),
  sendFeedback: (id: Id, body: Pick<CampusFeedback, 'rating' | 'content'>) =>
    requestClient.post<Pick<CampusFeedback, 'rating' | 'reward_points'>>(encodePath`/campus/partner/claims/${id}/feedback`, body),
}
