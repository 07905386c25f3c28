import { requestClient } from '@/utils/request'

/** Of the last days. */
export interface AiUsageStats {
  chat_count: number
  review_count: number
  analysis_count: number
}

/** Where an answer leads: a page of the app, and what may have been meant by a question that was not understood. */
export interface AiWays {
  page?: { url: string; name: string }
  choices?: string[]
}

/** What was said before, as the server keeps it. */
export interface PastAiMessage extends AiWays {
  role?: string
  is_user?: boolean | number
  content?: string
  message?: string
  response?: string
  created_at?: string | number
  timestamp?: string | number
}

export type Risk = 'low' | 'medium' | 'high'

/** What a check found. Nobody looks into pictures: of them it says only whether the file is fine. */
export interface ContentVerdict {
  total_score?: number
  evaluation: string
  passed: boolean
  risk: Risk
  points: { kind: string; risk: Risk; found: string[] }[]
}

type Totals = Record<'earned' | 'spent' | 'tasks' | 'orders', number>

/** What the member did in the last days, beside as many days before. */
export interface OwnFigures {
  range: string
  totals: Totals
  before: Totals
  columns: { date: string; earned: number; spent: number }[]
  tasks: Record<'joined' | 'done', number>
  income: { type_text: string; amount: number }[]
  expense: { type_text: string; amount: number }[]
  /** For whoever runs one. Genders and ages only where there are enough buyers to hide among. */
  shop?: {
    brand: string
    revenue: number
    orders: number
    visitors: number
    products: { name: string; sales: number }[]
    guests: { count: number; genders: { gender: number; count: number }[]; ages: { label: string; count: number }[] }
  }
}

export interface ReviewForm {
  product_type: string
  product_name: string
  brand_name: string
  experience: string
  style: string
  length: string
  keywords: string[]
}

export interface CopyForm {
  tool_type: string
  product_name: string
  brand_name: string
  product_features: string
  style: string
}

/** A text that a tool wrote for the member. */
export interface OwnText {
  id: number
  title: string
  content: string
  created_at: string
}

type Written = string | { content?: string; result?: string } | null

/** The page says itself what is being done. */
const ask = <Answer,>(url: string, data: object) => requestClient.request<Answer>({ url, method: 'POST', data, showLoading: false })

/** The assistant's answers, and the texts that it writes. */
export const aiToolsApi = {
  getConversations: (query: { limit: number }) => requestClient.get<PastAiMessage[] | null>('/ai/conversations', query),
  chat: (body: { message: string; session_id: string }) =>
    ask<(AiWays & { reply?: string; content?: string; session_id?: string }) | null>('/ai/chat', body),
  getFigures: (query: { time_range: string }) => requestClient.get<OwnFigures>('/ai/figures', query),
  generateReview: (body: ReviewForm) => ask<Written>('/ai/generate-review', body),
  generateCopy: (body: CopyForm) => ask<Written>('/ai-advanced/marketing/generate', body),
  /** Nobody misses them who came to have another written. */
  getTexts: (kind: 'review' | 'copy') =>
    requestClient.request<{ list: OwnText[] }>({ url: '/ai/texts', data: { kind }, silent401: true, silentFail: true }),
}
