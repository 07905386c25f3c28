import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

export interface RegistrationFormField {
  name: string
  required?: boolean
}
/** What the form of an activity asks for, and where the member stands. */
export interface RegistrationForm {
  activity_title?: string
  activity_name?: string
  cover_image?: string
  time_status?: string
  status?: number
  time_status_text?: string
  status_text?: string
  start_time_text?: string
  end_time_text?: string
  start_time?: string
  end_time?: string
  fields?: RegistrationFormField[]
  show_agreement?: boolean
  block_reason?: string
  my_status?: number | null
  has_registered?: Flag
  my_registration_id?: number
  can_cancel?: boolean
}
export interface RegistrationRecord {
  id: number
  activity_id?: number
  activity?: { id?: number }
  activity_title?: string
  title?: string
  cover_image?: string
  status?: number
  start_time?: string
  end_time?: string
  created_at?: string
  activity_is_open?: boolean
  can_cancel?: boolean
}
export interface RegistrationCounts {
  all?: number
  pending?: number
  completed?: number
  cancelled?: number
}
/** Held out at the door. */
export interface RegistrationVoucher {
  registration_id?: number
  activity_id?: number
  activity_title?: string
  cover_image?: string
  time_text?: string
  location_text?: string
  needs_verify?: number
  checked_in?: boolean
  checked_in_at?: string
  verify_code?: string
  real_name?: string
  phone?: string
  reward_text?: string
  status?: number
  /** The event has ended without the member. */
  is_over?: boolean
  can_cancel?: boolean
}

/** A member's places in activities. */
export const registrationApi = {
  getRegistrationForm: (activityId: Id) =>
    requestClient.get<RegistrationForm | undefined>('/activity-registrations/form', { activity_id: activityId }),
  submitRegistration: (activityId: Id, words: { real_name: string; name: string; phone: string; remark: string }) =>
    requestClient.post<{ registration_id?: number }>('/activity-registrations', { ...words, activity_id: activityId }),
  getMyRegistrations: (query?: PageQuery & { status?: string }) =>
    requestClient.get<PagedList<RegistrationRecord> & { counts?: RegistrationCounts }>('/activity-registrations', query),
  cancelRegistration: (id: Id) => requestClient.post<Done>(encodePath`/activity-registrations/${id}/cancel`),
  getRegistrationVoucher: (id: number) =>
    requestClient.get<RegistrationVoucher & { data?: RegistrationVoucher }>(encodePath`/activity-registrations/${id}/voucher`),
}
