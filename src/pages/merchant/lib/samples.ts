import type { Samples } from '@tests/walk/pages'

/** Runs the tea house, unlike the sample member whom the walk logs in. */
const merchant = (query = '') => ({ query, user: '13800000007' })
/** Members without a shop are led on. */
const others = { to: 'pages/merchant/onboarding-guide' }

export const samples: Samples = {
  'pages/merchant/index': [merchant(), others],
  'pages/merchant/apply': ['', merchant()],
  'pages/merchant/growth': [merchant()],
  'pages/merchant/finance': [merchant()],
  'pages/merchant/level': [merchant(), ''],
  'pages/merchant/task-center': [merchant()],
  'pages/merchant/task-wizard': [merchant()],
  'pages/merchant/tasks': [merchant(), others],
  'pages/merchant/task-statistics': [merchant()],
  'pages/merchant/application-review': [merchant(), others],
  'pages/merchant/application-detail': [merchant('id=61'), merchant('id=64'), merchant('id=999')],
  'pages/merchant/quick-audit': [merchant()],
  'pages/merchant/product-form': [merchant(), merchant('id=114'), merchant('id=103')],
  'pages/merchant/product-center': [merchant()],
  'pages/merchant/inventory-management': [merchant()],
  'pages/merchant/mobile-delivery': [merchant()],
  'pages/merchant/review': [merchant(), 'merchant_id=7'],
  'pages/merchant/analytics': [merchant(), others],
  'pages/merchant/analytics-dashboard': [merchant(), others],
  'pages/merchant/daily-report': [merchant(), others],
  'pages/merchant/admin/analytics': [merchant(), others],
  'pages/merchant/brand-profile': [merchant(), ''],
  'pages/merchant/brand-cert': [merchant(), ''],
  'pages/merchant/marketing': [merchant(), ''],
  'pages/merchant/queue': [merchant(), ''],
  'pages/merchant/service': ['merchant_id=7', merchant()],
}
