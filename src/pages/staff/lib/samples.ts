import type { Samples } from '@tests/walk/pages'

/** The tea house: its owner sees everything, its clerk one store and no reports. */
const owner = (query = '') => ({ query: `brand_id=7&store_id=11${query}`, user: '13800000007' })
const clerk = { query: 'brand_id=7&store_id=11', user: '13800000009' }

export const samples: Samples = {
  'pages/staff/queue': [owner(), clerk],
  'pages/staff/reservations': [owner(), clerk],
  'pages/staff/tables': [owner(), clerk],
  'pages/staff/dining-orders': [owner(), clerk],
  'pages/staff/operations': [owner(), clerk, ''],
  'pages/staff/dashboard': [owner()],
  'pages/staff/reports': [owner()],
  'pages/staff/menu': [owner(), clerk],
  'pages/staff/stores': [owner(), clerk],
  'pages/staff/combos': [owner(), clerk],
  'pages/staff/members': [owner(), clerk],
  'pages/staff/index': [{ user: '13800000007' }, { user: '13800000009' }, ''],
  'pages/staff/verify': [{ query: 'brand_id=7&code=53001286', user: '13800000009' }, ''],
  'pages/staff/coin-gift': [{ query: 'merchant_id=7', user: '13800000007' }],
  'pages/staff/scan-entry': [{ query: 'scene=s3', user: '13800000002', to: 'pages/venue/brand/index' }, ''],
}
