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

export const studentApi = {
  getStatus: () => requestClient.get<StudentVerificationStatus>('/campus/verify/status', {}, true, true),
  submit: (form: StudentVerificationForm) => requestClient.post<{ message?: string }>('/campus/verify/submit', form),
}
