import { requestClient } from '@/utils/request'

/** The page says itself what is being done. */
const help = <Answer,>(url: string, data: object) => requestClient.request<Answer>({ url, method: 'POST', data, showLoading: false })

/** Writing help: checks, analyses, polishes and writes texts. */
export const aiApi = {
  reviewContent: (body: { content: string; type: string }) => help<{ total_score: number; evaluation: string }>('/ai/review-content', body),
  analyzeData: (body: object) => requestClient.post('/ai/analyze-data', body),
  polishText: (body: { text: string; style: string }) => help<{ polished_text?: string; content?: string }>('/ai/polish-text', body),
  generateContent: (body: { type: string; params: { content: string } }) =>
    help<{ content?: string; title?: string }>('/ai/generate-content', body),
  getAiStatistics: (query?: object) => requestClient.get('/ai/statistics', query),
  getUserPortrait: (query?: object) => requestClient.get('/ai-advanced/user-portrait', query),
}
