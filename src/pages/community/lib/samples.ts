import type { Samples } from '../../../../tests/walk/pages'

export const samples: Samples = {
  'pages/community/detail': ['id=25', { user: '13800000002' }],
}
