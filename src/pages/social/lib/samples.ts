import type { Samples } from '../../../../tests/walk/pages'

export const samples: Samples = {
  'pages/social/drama/detail': ['id=2', 'id=8', 'id=999', { to: 'pages/home/index' }],
  'pages/social/chat/index': ['to_user_id=2', 'merchant_id=7', { query: 'to_user_id=12', user: '13800000009' }],
}
