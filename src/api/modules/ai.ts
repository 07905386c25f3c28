import { requestClient } from '@/utils/request'

/** Writing help: checks, analyses, polishes and writes texts. */
export const aiApi = {
  reviewContent: (body: object) => requestClient.post('/ai/review-content', body),
  analyzeData: (body: object) => requestClient.post('/ai/analyze-data', body),
  polishText: (body: object) => requestClient.post('/ai/polish-text', body),
  generateContent: (body: object) => requestClient.post('/ai/generate-content', body),
  getAiStatistics: (query?: object) => requestClient.get('/ai/statistics', query),
  getUserPortrait: (query?: object) => requestClient.get('/ai-advanced/user-portrait', query),
}
