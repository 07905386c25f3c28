import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/dining/table/index': ['scene=t11_8', 'store_id=18&table_no=3&scene_code=cold_start', 'table_no=3'],
  'pages/dining/voucher/index': ['merchant_id=7&store_id=11', 'merchant_id=13&scene_code=cold_start'],
  'pages/dining/redeem/index': ['brand_id=7', 'brand_id=13&store_id=18&scene_code=cold_start'],
  'pages/dining/combo/index': ['id=1', 'id=3', 'id=999'],
  'pages/dining/combo/orders': ['brand_id=7', 'brand_id=13&scene_code=cold_start'],
  'pages/dining/points/index': ['brand_id=7&store_id=11', ''],
  'pages/dining/faq/index': ['merchant_id=7&store_id=11', 'merchant_id=13', ''],
  'pages/dining/group-meal-apply/index': ['store_id=11'],
  'pages/dining/store-visit-apply/index': ['store_id=11'],
}
