import type { Id } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface FaqGroup {
  key?: string
  title: string
  items: { q: string; a: string }[]
}
interface Lead {
  store_id: Id
  contact_name: string
  contact_phone: string
}
export interface GroupMealLead extends Lead {
  party_size: number
  /** In yuan; 0 where the guest didn't say. */
  budget_per_person: number
  meal_date: string
  meal_time: string
  meal_type: string
  hall_type: string
  requirement: string
}
export interface StoreVisitLead extends Lead {
  /** "xiaohongshu", "douyin", "dianping" or "other". */
  platform: string
  account_name: string
  account_url: string
  followers: number
  content_plan: string
  /** Empty where any day will do. */
  expect_date: string
}

/** Questions about a restaurant, and wishes that its people answer by phone. */
export const diningHelpApi = {
  getFaq: (query: { merchant_id: Id; store_id: Id }) =>
    requestClient.get<{ groups: FaqGroup[]; store_name?: string }>('/dining/faq', query, false, true),
  askForGroupMeal: (body: GroupMealLead) => requestClient.post<{ id: number }>('/dining/lead/group-meal/submit', body, false, true),
  applyForVisit: (body: StoreVisitLead) => requestClient.post<{ id: number }>('/dining/lead/store-visit/submit', body, false, true),
}
