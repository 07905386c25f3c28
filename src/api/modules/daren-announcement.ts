import type { Done, Flag, Id, PagedList, PageQuery } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** Somebody pays creators for posts. Money in yuan. */
export interface AnnouncementRecord {
  id: number
  title?: string
  description?: string
  /** 1 recommends, 2 sells, 3 tests; others by their word, as "visit". */
  announcement_type?: number | string
  brand_id?: number
  brand_name?: string
  /** The brand stays unnamed. */
  brand_hidden?: Flag
  brand_logo?: string
  merchant_id?: number
  merchant_name?: string
  /** Who wrote it elsewhere, where it was collected. */
  source_author?: string
  is_certified?: Flag
  product_image?: string
  /** As `ANNOUNCEMENT` names them. */
  status?: number | string
  /** 0 takes applications, 1 has no place left, 2 no budget, anything else is closed: the text tells why. */
  budget_status?: number
  budget_status_text?: string
  budget_display?: string
  /** 0 for any number of places. */
  total_quota?: number
  taken_count?: number
  confirmed_count?: number
  total_budget?: number
  budget_used?: number
  /** The same in gold eggs, where a member has set them aside for it. */
  budget_eggs?: number
  budget_eggs_used?: number
  reward_image?: number
  reward_video?: number
  reward_commission_min?: number
  reward_commission_max?: number
  /** Gold eggs. */
  reward_integral?: number
  /** Nobody looks at the work: its money comes as gold eggs that buy things. */
  pays_eggs_only?: boolean
  /** All that one may get, in words. */
  reward_display?: string
  /** How well the member fits, in percent. */
  match_score?: number
  platform_tags?: string[] | string
  /** 1 pictures and text, 2 video, 3 either. */
  content_type?: number
  /** 1 a merchant here, 2 collected elsewhere, 3 other. */
  source_type?: number
  min_fans?: number
  max_fans?: number
  required_level?: number
  province?: string
  city?: string
  view_count?: number
  /** Until when creators may apply. */
  deadline_time?: string
  created_at?: string
  published_at?: string
  updated_at?: string
  /** The member, or the member's brand, pays for it. */
  is_mine?: Flag
  // Only in some answers, or the same under other names
  announcement_title?: unknown
  notice_title?: unknown
  brief_title?: unknown
  product_name?: unknown
  brand_logo_url?: unknown
  logo?: unknown
  summary?: unknown
  cover_image?: unknown
  image?: unknown
  settlement_type?: unknown
}

/** Somebody who applied, as the writer of the announcement sees them: the card they chose, and their work. */
export interface CreatorAtWork {
  /** How often the writer has sent the work back. */
  sent_back?: number
  id: number
  /** As `APPLICATION` names them. */
  status: number
  card_platform: string
  card_platform_name: string
  nickname: string
  fans_count: number
  card_url: string
  /** What they said to whoever publishes. */
  words: string
  /** Where a promised sample goes, for as long as it can be on its way. */
  receiver?: { name: string; phone: string; address: string }
  /** Why they were not chosen, what their work still lacks, or why it ended. */
  reason: string
  content_url: string
  content_screenshot: string
  updated_at: string
  /** When work that was handed in is paid by itself. */
  paid_by_time?: string
}

export interface AnnouncementDetail extends AnnouncementRecord {
  /** The member's application: 1 waits for the work, 2 for the brand, 3 accepted, 4 refused; 0 without one. */
  apply_status?: number
  apply_id?: number
  /** Why it is not for this member; empty where it is. */
  block_reason?: string
  /** Until when the member's work may come. */
  work_due_time?: string
  /** When it is paid by itself, after it was handed in. */
  paid_by_time?: string
  is_favorited?: Flag
  /** Why it was not published, for its writer. */
  refused_reason?: string
  writing_rules?: string[] | string
  highlights?: string[] | string
  requirements?: string[] | string
  /** What the application asks for. */
  form_fields?: { show_wechat?: boolean; show_platform?: boolean; show_address?: boolean }
  card_id?: number
  // As it was written, for its writer.
  commission_rate?: number
  gift_description?: string
  school_scope?: number
  school_ids?: number[]
  /** The same with their names. */
  schools?: { school_id: number; school_name: string }[]
  // Once it was sent, what came of it, for its writer.
  eggs?: { held: number; paid: number; returned: number }
  creators?: CreatorAtWork[]
}

/** A member's application, with its own status and the announcement inside. */
export interface AnnouncementApplicationRecord {
  id: number
  announcement_id: number
  status: number
  settlement_status?: number
  reward_status?: number
  /** What is in it for the creator, in words: money, or eggs. */
  reward?: string
  reward_display?: string
  /** Of the eggs in it, once the work was accepted. */
  eggs_to_come?: number
  /** In yuan. */
  reward_cash_issued?: number
  /** In fen. */
  reward_amount_cents?: number
  quoted_price?: number
  /** Why it was refused, or what to do better. */
  remark?: string
  content_url?: string
  content_screenshot?: string
  card_platform?: string
  card_platform_name?: string
  /** Until when accepted work may come. */
  work_due_time?: string
  /** When work that was handed in is paid by itself. */
  paid_by_time?: string
  created_at?: string
  updated_at?: string
  announcement?: AnnouncementRecord
  // Only in some answers, or the same under other names
  announcement_title?: unknown
  notice_title?: unknown
  brief_title?: unknown
  title?: unknown
  product_name?: unknown
}

export interface AnnouncementQuery extends PageQuery {
  type?: string
  keyword?: string
  brand_id?: Id
  merchant_id?: Id
  /** 1 for those that the member wrote. */
  mine?: number
}

/** What a writer fills in. */
export interface AnnouncementDraft {
  title: string
  announcement_type: number
  platform_tags: string[]
  total_quota: number
  total_budget: number | null
  [field: string]: unknown
}

/** Announcements for creators: finding them, applying, handing in the work, and writing one. */
export const announcementApi = {
  /** Quiet for pages that show some of them beside other things. */
  getList: (query?: AnnouncementQuery, isQuiet = false) =>
    requestClient.get<PagedList<AnnouncementRecord>>('/daren/announcements', query, isQuiet, isQuiet),
  /** Of what is gone the page itself speaks. */
  getDetail: (id: Id) => requestClient.get<AnnouncementDetail>(encodePath`/daren/announcements/${id}`, {}, false, true),
  /** Nobody waits for it. */
  recordView: ({ announcement_id }: { announcement_id: Id }) =>
    requestClient.request<{ view_count: number }>({
      url: encodePath`/daren/announcements/${announcement_id}/view`,
      method: 'POST',
      showLoading: false,
      silent401: true,
      silentFail: true,
      changes: false,
    }),
  favorite: (id: Id) => requestClient.post<{ is_favorited: boolean }>(encodePath`/daren/announcements/${id}/favorite`),
  unfavorite: (id: Id) => requestClient.delete<{ is_favorited: boolean }>(encodePath`/daren/announcements/${id}/favorite`),

  apply: ({ announcement_id, ...body }: { announcement_id: Id; card_id: number; apply_message: string; idempotency_key?: string }) =>
    requestClient.post<{ id: number }>(encodePath`/daren/announcements/${announcement_id}/apply`, body),
  getMyApplications: (query?: PageQuery & { status?: Id }) =>
    requestClient.get<PagedList<AnnouncementApplicationRecord>>('/daren/applications', query),
  getMyApplicationDetail: (id: Id) => requestClient.get<AnnouncementApplicationRecord>(encodePath`/daren/applications/${id}`),
  submitContent: ({
    application_id,
    ...body
  }: {
    application_id: Id
    content_url: string
    content_screenshot: string
    actual_content_type?: number
    idempotency_key?: string
  }) => requestClient.post<{ status: number }>(encodePath`/daren/applications/${application_id}/submit`, body),

  /** By the writer: whom a promised sample goes to, and whether a work is what was asked for. */
  choose: (applicationId: Id, approve: boolean, reason = '') =>
    requestClient.post<{ status: number }>(encodePath`/daren/applications/${applicationId}/choose`, { approve, reason }),

  create: (draft: AnnouncementDraft) => requestClient.post<{ id: number }>('/daren/announcements', draft),
  update: (id: Id, draft: AnnouncementDraft) => requestClient.put<Done>(encodePath`/daren/announcements/${id}`, draft),
  submitAudit: (id: Id) => requestClient.post<{ status: number }>(encodePath`/daren/announcements/${id}/audit`),
}
