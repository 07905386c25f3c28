import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

interface JobHead {
  title: string
  /** 兼职, 实习, 校招 or 活动执行. */
  job_type_text: string
  /** The brand. */
  merchant_name?: string
  merchant_logo?: string
  city?: string
  headcount: number
  /** Empty for as long as somebody is wanted. */
  expire_at?: string
  /** 1 for students of chosen schools alone. */
  school_scope?: number
  apply_count: number
}

export interface CampusJobRow extends JobHead {
  id: number
  school_count?: number
}

export interface CampusJob extends JobHead {
  id: number
  school_names?: string[]
  work_time?: string
  location?: string
  view_count: number
  requirement_text?: string
  description?: string
  /** How the brand gets in touch. */
  contact_notice?: string
  applied?: Flag
  apply_status?: { text?: string } | null
  /** Refuses whoever hasn't proven to study. */
  needs_proof?: Flag
  /** What a student can do nothing about. */
  reason_text?: string
}

export interface CampusApplication {
  application_id: number
  job_id: number
  title: string
  /** 0 sent, 1 read, 2 the brand is interested, 3 it is not. */
  status: number
  status_text: string
  merchant_name?: string
  job_type_text?: string
  city?: string
  created_at?: string
  /** Not once the job has ended. */
  job_online?: Flag
}

interface MonthlyUse {
  month_used?: number
  month_limit?: number
}

/** What the brand is sent: the member's profile as it stands, with their numbers hidden. */
export interface CampusResume {
  user_id?: number
  nickname?: string
  phone_masked?: string
  gender_text?: string
  school_name?: string
  verified?: Flag
  student_no_masked?: string
  grade?: string
  major?: string
  department?: string
}

export interface CampusResumePreview extends MonthlyUse {
  resume?: CampusResume
  /** After the next application. */
  month_left?: number
}

export const campusJobApi = {
  getJobs: (query: PageQuery & { city: string; job_type: number }) => requestClient.get<PagedList<CampusJobRow>>('/campus/jobs', query),
  getMyApplications: (query: PageQuery) =>
    requestClient.get<PagedList<CampusApplication> & MonthlyUse>('/campus/jobs/my-applications', query, true, true),
  getCampusJobDetail: (id: Id) => requestClient.get<CampusJob>(encodePath`/campus/jobs/${id}`),
  getResumePreview: () => requestClient.get<CampusResumePreview>('/campus/jobs/resume-preview', {}, true, true),
  /** The page says why it was refused. */
  apply: (body: { job_id: Id }) => requestClient.post<Done>('/campus/jobs/apply', body, false, true),
}
