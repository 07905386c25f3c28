import type { Flag } from '@/api/types'
import { requestClient } from '@/utils/request'

export type StudentState = 'none' | 'pending' | 'verified' | 'rejected' | 'expired'

/** How far a member has come with proving where they study. */
export interface StudentVerificationStatus {
  state: StudentState
  status_text?: string
  verified?: boolean
  /** Where they study, or say so. */
  school?: { school_id?: number; univ_key?: string; school_name?: string } | null
  real_name?: string
  department?: string
  grade?: string
  /** "2030-05-01 08:30:00" */
  expire_at?: string
  reject_reason?: string
}

export interface StudentVerificationForm {
  univ_key: string
  /** 0 where the school is known by its key alone. */
  school_id: number
  real_name: string
  student_no: string
  department: string
  grade: string
  /** One to three, uploaded before. */
  images: string[]
  idempotency_key?: string
}

/** A member's own campus: of a student, or of somebody who works for the partner. */
export interface MyCampus {
  state: StudentState
  access_granted?: Flag
  /** Works for the partner. */
  campus_staff?: Flag
  partner?: { name: string }
  member_role_text?: string
  school?: { school_name: string; city?: string; district?: string; campus_n?: number }
  /** `placements` and `tasks` of the school, or `brands`, `cases` and `tasks` of the partner. */
  counts?: Partial<Record<'brands' | 'cases' | 'tasks' | 'placements', number>>
  /** Where on the school's grounds they study. */
  campus?: { id: number; campus_name: string; is_main?: Flag; district?: string; zone_dist_m?: number | null }
  /** Opens in place of the page of that campus. */
  campusEntryUrl?: string
  entries?: { key: string; title: string; desc?: string; url?: string }[]
  hint?: string
  verify?: Pick<StudentVerificationStatus, 'expire_at' | 'reject_reason' | 'school'>
}

export const studentApi = {
  getStatus: () => requestClient.get<StudentVerificationStatus>('/campus/verify/status', {}, true, true),
  getMyCampus: () => requestClient.get<MyCampus>('/campus/my', {}, true, true),
  submit: (form: StudentVerificationForm) => requestClient.post<{ message?: string }>('/campus/verify/submit', form),
}
