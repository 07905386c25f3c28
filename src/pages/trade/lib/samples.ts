import type { Samples } from '../../../../tests/walk/pages'

export const samples: Samples = {
  'pages/trade/order/confirm': ['productId=1&qty=1', 'productId=104&source=merchant&qty=2', 'productId=24'],
  'pages/trade/payment/confirm': ['order_id=999', { query: 'order_id=5', to: 'pages/trade/order/pay-result' }],
  'pages/trade/payment/records': ['', 'tab=expense'],
  'pages/trade/order/detail': ['id=1', 'id=5', 'id=999'],
  'pages/trade/order/logistics': ['id=4', 'id=5'],
  'pages/trade/order/pay-method': ['orderId=5', 'orderId=999'],
  'pages/trade/order/pay-result': ['order_id=5', 'order_id=4&status=fail', 'order_id=999'],
  'pages/trade/order/after-sales': ['id=33', 'id=31', 'id=1', 'id=999', { query: '', to: 'pages/trade/order/refund-list' }],
  'pages/trade/order/refund-apply': ['order_id=33', 'id=999'],
  'pages/trade/order/refund-detail': ['id=1', 'id=2', 'id=3', 'id=4', 'id=999'],
  'pages/trade/payment/index': ['order_id=999', { query: 'order_id=5', to: 'pages/trade/order/pay-result' }],
  'pages/trade/payment/result': ['id=5', 'id=4&status=fail', 'id=999'],
  'pages/trade/order/review': ['id=1', 'id=33', 'id=3', 'id=999'],
  'pages/trade/order/review-detail': ['id=10', 'id=1', 'id=999'],
  'pages/trade/order/virtual-delivery': ['id=23', 'id=1', 'id=999'],
  'pages/trade/verify/result': ['code=53004711', ''],
  'pages/trade/verify/pickup-code': ['id=5', 'id=2', 'id=999'],
  'pages/trade/verification/result': ['', 'id=999'],
  'pages/trade/report-card/index': ['id=1000000000001&owner=1', 'order_id=5', 'id=999'],
}
