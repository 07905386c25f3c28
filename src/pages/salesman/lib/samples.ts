import type { Samples } from '@tests/walk/pages'

/** Works in a store, unlike the sample member whom the walk logs in. */
const seller = { query: '', user: '13800000009' }

export const samples: Samples = {
  'pages/salesman/index': [seller, ''],
  'pages/salesman/qrcode': [seller, ''],
  'pages/salesman/commission': [seller, ''],
  'pages/salesman/withdraw': [seller, ''],
  'pages/salesman/customers': [seller, ''],
}
