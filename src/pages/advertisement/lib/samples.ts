import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/advertisement/detail': ['id=8', 'id=999', { to: 'pages/home/index' }],
  'pages/advertisement/unlock': ['episode_id=8020', { query: 'id=1001', to: 'pages/home/index' }, { to: 'pages/home/index' }],
}
