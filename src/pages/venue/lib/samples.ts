import type { Samples } from '@tests/walk/pages'

/** Runs the tea house, to which the tables belong. */
const merchant = (query = '') => ({ query, user: '13800000007' })

export const samples: Samples = {
  'pages/venue/confirm': ['venue_id=1', 'venue_id=999'],
  'pages/venue/orders': ['', merchant(), merchant('venue_id=1')],
  'pages/venue/order-detail': [
    'id=1',
    { query: 'id=5', user: '13800000002' },
    { query: 'id=6', user: '13800000011' },
    merchant('id=5&from=merchant'),
  ],
  'pages/venue/complete': ['venue_name=B01&duration_minutes=62&amount=46.5&points_earned=56&first_scan_points=10&consume_points=46', ''],
  'pages/venue/list': [merchant(), { to: 'pages/merchant/onboarding-guide' }],
  'pages/venue/add': [merchant(), merchant('id=2')],
  'pages/venue/detail': [merchant('id=1'), merchant('id=7')],
  'pages/venue/ticket/intake': ['', 'brand_id=11&merchant_id=11&store_id=16&title=%E6%8B%BE%E5%85%89%E5%BD%B1%E9%99%A2'],
  'pages/venue/ticket/rules': ['', 'brand_id=11', 'brand_id=1'],
  'pages/venue/brand/index': ['id=1', 'homepage_id=7', 'id=999', 'brand_id=1&homepage_id=1&partner_id=1&school_id=1'],
  'pages/venue/brand/member': ['brand_id=1', 'brand_id=7&homepage_id=7'],
  'pages/venue/brand/stored-value': ['brand_id=1', 'brand_id=7', 'brand_id=13&homepage_id=13'],
  'pages/venue/brand/profile': ['brand_id=1&homepage_id=1'],
  'pages/venue/brand/orders': ['brand_id=7&homepage_id=7&brand_name=%E4%B8%80%E7%9B%8F%E8%8C%B6%E7%A4%BE'],
  'pages/venue/brand/integral-detail': ['brand_id=1&homepage_id=1&brand_name=%E6%85%A2%E6%B8%A1%E5%92%96%E5%95%A1'],
  'pages/venue/brand/products': ['brand_id=1&homepage_id=1', 'brand_id=7'],
  'pages/venue/brand/activities': ['brand_id=1', 'brand_id=7&homepage_id=7'],
  'pages/venue/brand/fans': ['brand_id=1'],
  'pages/venue/brand/topics': ['brand_id=1&homepage_id=1'],
  'pages/venue/brand/reviews': ['brand_id=1', 'brand_id=7'],
  'pages/venue/brand/map': ['id=1', 'brand_id=7'],
  'pages/venue/brand/device-home': ['device_id=7', 'device_id=5&merchant_id=1', 'device_id=999'],
  'pages/venue/brand/menu': ['brand_id=1&homepage_id=1', 'brand_id=7'],
  'pages/venue/brand/dish-detail': ['brand_id=1&homepage_id=1&item_id=5&kind=member', 'homepage_id=7&brand_id=7&item_id=12&kind=member'],
  'pages/venue/brand/member-dishes': ['brand_id=1&homepage_id=1', 'brand_id=7&homepage_id=7'],
  'pages/venue/brand/benefit': ['brand_id=1&tab=available', 'brand_id=1&tab=mine', 'homepage_id=12'],
  'pages/venue/brand/member-claim': ['m=7&src=table&store_id=11&table_no=8', 'scene=mc1'],
  'pages/venue/brand/wifi-join': ['brand_id=1', 'brand_id=2'],
}
