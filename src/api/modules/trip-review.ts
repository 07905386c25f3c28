import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import type { TripPhoto, TripPlan } from './trip'

/** Coupons for whoever has eaten on the way. */
export interface TripMealOffer {
  /** The stop that offers them. */
  item_id: number
  /** They came just now, or they had come before. */
  granted: boolean
  skipped: boolean
  coupons: { id: number; name: string; merchant_name: string; use_condition: string }[]
}
export interface TripReview {
  plan: TripPlan
  /** On foot between stops that were reached. */
  walked_m: number
  /** From the first stop of each day to its last. */
  minutes: number
  /** These are missing where they didn't load. */
  spent_yuan?: number
  costs?: number
  photos?: TripPhoto[]
  meal_coupon: TripMealOffer | null
}

export const tripReviewApi = {
  getReview: (planId: Id) => requestClient.request<TripReview>({ url: `/trip/plans/${Number(planId)}/review`, silentFail: true }),
  claimMealCoupon: (planId: Id, stopId: Id) =>
    requestClient.post<TripMealOffer>(`/trip/plans/${Number(planId)}/meal-coupon`, { item_id: Number(stopId) }),
}
