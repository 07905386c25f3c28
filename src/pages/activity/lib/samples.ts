import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/activity/announcement-detail': ['id=1', 'id=999', { to: 'pages/home/index' }],
  'pages/activity/promotion': ['', 'brand_id=1'],
  'pages/activity/registration-form': ['id=2', 'id=4', 'id=5', { to: 'pages/home/index' }],
  'pages/activity/voucher': ['id=1', 'id=2', 'id=999'],
  'pages/activity/detail': ['id=2', 'id=6', 'id=8', 'id=999'],
  'pages/activity/birthday-gift': ['', 'user_id=2', 'user_id=999'],
  'pages/activity/review': ['', 'type=slot_machine'],
  'pages/activity/lucky-wheel/index': ['', 'brandId=1', 'brandId=999'],
  'pages/activity/lucky-wheel/prizes': ['', 'recordId=101&needAddress=true'],
}
