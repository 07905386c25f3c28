import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/trial/online/detail': ['id=7&source=brand', 'id=8&source=platform', 'id=999'],
  'pages/trial/online/apply': ['id=4', 'id=2', 'id=999'],
  'pages/trial/payment/index': ['id=9&spec_id=91', 'id=999'],
  'pages/trial/tracking': ['id=100009', 'id=3', 'id=999'],
  'pages/trial/device/products': ['id=7', 'id=9', 'id=999'],
  'pages/trial/device/detail': ['id=31&device_id=7', 'id=999&device_id=7'],
  'pages/trial/device/pay': [{ query: 'order_id=35&device_id=2', to: 'pages/trial/device/pickup' }],
  'pages/trial/device/pickup': ['id=35', 'id=999'],
  'pages/trial/report/submit': ['biz_type=platform&biz_id=8', 'biz_type=brand&biz_id=2', 'biz_type=brand&biz_id=3&sync=1', 'id=1'],
  'pages/trial/report/view': ['id=1', 'id=999'],
  'pages/trial/review/index': ['type=trial&id=100006', 'type=trial&id=100008', 'type=order&id=1', 'id=7'],
  'pages/trial/detail': ['id=2', 'id=9&source=platform', 'id=999'],
  'pages/trial/topic/detail': ['id=7', { query: 'id=999', to: 'pages/community/topic-detail' }],
}
