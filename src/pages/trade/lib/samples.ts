import type { Samples } from '../../../../tests/walk/pages'

export const samples: Samples = {
  'pages/trade/order/confirm': ['productId=1&qty=1', 'productId=104&source=merchant&qty=2', 'productId=24'],
  'pages/trade/payment/confirm': ['order_id=999', { query: 'order_id=5', to: 'pages/trade/order/pay-result' }],
  'pages/trade/order/detail': ['id=1', 'id=5', 'id=999'],
  'pages/trade/order/logistics': ['id=4', 'id=5'],
  'pages/trade/order/pay-method': ['orderId=5', 'orderId=999'],
  'pages/trade/order/pay-result': ['order_id=5', 'order_id=4&status=fail', 'order_id=999'],
}
