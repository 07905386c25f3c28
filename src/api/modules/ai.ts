import { requestClient } from '@/utils/request'
import type { UserPortrait } from './ai-insights'
import type { AiUsageStats, ContentVerdict } from './ai-tools'

/** The page says itself what is being done. */
const help = <Answer,>(url: string, data: object) => requestClient.request<Answer>({ url, method: 'POST', data, showLoading: false })

/** Writing help: checks, analyses, polishes and writes texts. */
export const aiApi = {
  reviewContent: (body: { content: string; type: string; images?: string[]; video?: string }) =>
    help<ContentVerdict>('/ai/review-content', body),
  analyzeData: (body: { type: string; time_range: string }) => requestClient.post<{ notice_id?: number } | null>('/ai/analyze-data', body),
  polishText: (body: { text: string; style: string }) =>
    help<{ polished_text?: string; content?: string; data?: string }>('/ai/polish-text', body),
  generateContent: (body: { type: string; params: { content: string } }) =>
    help<{ content?: string; title?: string; data?: string }>('/ai/generate-content', body),
  getAiStatistics: (query?: { days: number }) => requestClient.get<Partial<AiUsageStats> | null>('/ai/statistics', query),
  getUserPortrait: (query: { refresh?: boolean } = {}) => requestClient.get<UserPortrait>('/ai-advanced/user-portrait', query),
}
