import type { Samples } from '@tests/walk/pages'

/** Has not applied, unlike the sample member whom the walk logs in. */
const newcomer = { query: '', user: '13800000012' }

export const samples: Samples = {
  'pages/distribution/index': ['', newcomer],
  'pages/distribution/apply': ['', newcomer, { query: '', user: '13800000007' }, { query: '', user: '13800000010' }],
  'pages/distribution/commission': ['', newcomer],
  'pages/distribution/withdraw': ['', newcomer],
  'pages/distribution/withdraw-records': ['', newcomer],
  'pages/distribution/data': ['', newcomer],
  'pages/distribution/invite': ['', newcomer],
  'pages/distribution/my-team': ['', newcomer],
  'pages/distribution/team': ['', newcomer],
  'pages/distribution/orders': ['', newcomer],
  'pages/distribution/materials': ['', newcomer],
  'pages/distribution/poster': ['', newcomer],
  'pages/distribution/products': ['', newcomer],
}
