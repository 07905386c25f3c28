import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/user/consumer-equity': ['brand_name=%E6%8A%98%E8%A7%92%E4%B9%A6%E5%BA%97', { user: '13800000002' }],
  'pages/user/address-edit': ['', 'id=1'],
  'pages/user/user-profile/index': ['userId=2', 'id=1', 'userId=999'],
  'pages/user/edit-profile': [{ to: 'pages/user/profile' }],
}
