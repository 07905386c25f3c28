import type { Done } from '@/api/types'
import { requestClient } from '@/utils/request'

export interface FeedbackBody {
  type: string
  title?: string
  content: string
  contact?: string
  images?: string[]
}

export const feedbackApi = {
  sendFeedback: (body: FeedbackBody) => requestClient.post<Done>('/user/feedback', body, false, true),
}
