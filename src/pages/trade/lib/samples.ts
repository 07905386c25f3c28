import type { Samples } from '../../../../tests/walk/pages'

export const samples: Samples = {
  'pages/trade/order/confirm': ['productId=1&qty=1', 'productId=104&source=merchant&qty=2', 'productId=24'],
}
