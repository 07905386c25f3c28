import { expect, it } from 'vitest'
import { couponOf } from './coupon'

it.each([
  [
    { issue_id: '8', id: 3, type: '2', value: '8.5', min_amount: '1,500.00', status: 'used', status_code: 2 },
    { id: 8, source: 'legacy', kind: 'discount', amount: 8.5, least: 1500, status: 'used' },
  ],
  [
    {
      template_id: 4,
      coupon_type: 'Full_Reduction',
      discount_value: 0,
      amount: 9,
      min_purchase: 0,
      use_status: '1',
      store_name: '小河茶铺',
    },
    { id: 4, kind: 'full', amount: 9, least: 0, status: 'used', shop: '小河茶铺' },
  ],
  [
    { source: 'brand', type: 4, status: 'pending', valid_end: '2026.12.31', target_user_type: '3' },
    { source: 'brand', kind: 'free', status: 'available', until: '2026.12.31', isForNewcomers: true },
  ],
  [
    { type: 'toString', title: '茶券', is_new_user: '0', start_time: null, received_at: '2026-05-01' },
    { kind: 'other', name: '茶券', from: '2026-05-01', isForNewcomers: false },
  ],
  [
    { coupon_id: 5, coupon_name: '满减券', discount_amount: 5, min_spend: '20' },
    { id: 5, name: '满减券', amount: 5, least: 20 },
  ],
  [
    { name: '首单券', is_new_user: false },
    { kind: 'fixed', isForNewcomers: true },
  ],
])('reads the coupon %j', (record, coupon) => expect(couponOf(record as object)).toMatchObject(coupon))
