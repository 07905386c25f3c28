import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/user/address-edit': ['', 'id=1'],
  'pages/user/user-profile/index': ['userId=2', 'id=1', 'userId=999'],
  'pages/user/edit-profile': [{ to: 'pages/user/profile' }],
}
