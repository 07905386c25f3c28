import type { Samples } from '@tests/walk/pages'

/** Runs the tea house; members without a shop are led on. */
const merchant = { user: '13800000007' }
const others = { to: 'pages/merchant/onboarding-guide' }

export const samples: Samples = {
  'pages/social/private-domain/index': [merchant, others],
  'pages/social/private-domain/customers': [merchant],
  'pages/social/private-domain/tags': [merchant],
  'pages/social/private-domain/rules': [merchant],
  'pages/social/private-domain/analytics': [merchant, others],
  'pages/social/private-domain/wechat-work/index': [merchant],
  'pages/social/drama/detail': ['id=2', 'id=8', 'id=999', { to: 'pages/home/index' }],
  'pages/social/novel/detail': ['id=101', 'id=999'],
  'pages/social/novel/reader': ['book=101&id=101003&no=3', 'book=102&id=102004&no=4', 'book=101&id=101009'],
  'pages/social/hub/index': ['qr_code_id=7001', 'qr_code_id=2001', 'id=999', ''],
  'pages/social/scene/participation-detail': ['id=1', 'id=2', 'id=999'],
  'pages/social/scene/scan-join/index': ['scene=queue'],
  'pages/social/chat/index': ['to_user_id=2', 'merchant_id=7', { query: 'to_user_id=12', user: '13800000009' }],
}
