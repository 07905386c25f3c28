import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/user/address-edit': ['', 'id=1'],
  'pages/user/edit-profile': [{ to: 'pages/user/profile' }],
}
