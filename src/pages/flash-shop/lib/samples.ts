import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/flash-shop/detail': ['id=2', 'id=5', 'id=999'],
  'pages/flash-shop/reserve': ['id=2'],
}
