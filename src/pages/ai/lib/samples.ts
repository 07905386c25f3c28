import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/ai/chat/chat': ['', 'message=%E9%87%91%E8%9B%8B%E6%98%AF%E4%BB%80%E4%B9%88'],
  'pages/ai/user-profile/index': ['userId=2&homepageId=1', ''],
}
