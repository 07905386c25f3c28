import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/exchange/coupon-detail': ['id=4', 'id=1'],
  'pages/exchange/coupon/detail': ['id=2', 'scene=c4', 'id=999'],
  'pages/exchange/coupon/use': ['id=1&source=legacy'],
  'pages/exchange/detail': ['id=1', 'id=101&source=merchant', 'id=24'],
  'pages/exchange/gift/create': ['product_id=1', 'product_id=101&source=merchant', ''],
  'pages/exchange/gift/list': ['', 'tab=out'],
  'pages/exchange/gift/detail': ['token=sample-waiting', 'token=sample-taken', ''],
  'pages/exchange/gift/sent': ['gift_token=sample-waiting', ''],
  'pages/exchange/gift/receive': ['token=sample-waiting', 'token=sample-taken', ''],
  'pages/exchange/gift/claim': [{ query: 'token=sample-waiting', user: '13800000002' }, { query: 'token=sample-received' }],
  'pages/exchange/hot-rank': ['', 'tab=recommend'],
  'pages/exchange/understand': ['type=1&id=1', 'type=3&id=101', ''],
  'pages/exchange/search/index': ['', 'keyword=%E5%92%96%E5%95%A1'],
}
