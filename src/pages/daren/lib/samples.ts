import type { Samples } from '@tests/walk/pages'

/** Creates already, unlike the sample member whom the walk logs in. */
const creator = (query = '') => ({ query, user: '13800000002' })

export const samples: Samples = {
  'pages/daren/index': [creator(), ''],
  'pages/daren/center': [{ to: 'pages/user/daren/index' }],
  'pages/daren/apply': ['', creator()],
  'pages/daren/level': [creator(), ''],
  'pages/daren/certify': [creator(), ''],
  'pages/daren/ranking': [creator()],
  'pages/daren/achievement': [creator(), ''],
  'pages/daren/daren-card/list': [creator(), ''],
  'pages/daren/daren-card/add': [creator('id=1'), 'id=999', ''],
  'pages/daren/contact/list': [creator(), ''],
  'pages/daren/contact/add': [creator('id=1'), 'id=999', ''],
  'pages/daren/network': [creator(), ''],
  'pages/daren/commission': [creator(), ''],
  'pages/daren/withdraw': [creator(), ''],
  'pages/daren/earnings': [creator(), ''],
  'pages/daren/dashboard': [creator()],
  'pages/daren/fans': [creator()],
  'pages/daren/fans-profile': [creator()],
  'pages/daren/cooperations': [creator(), ''],
  'pages/daren/cooperation': [creator(), ''],
  'pages/daren/cooperation-detail': [creator('id=1'), creator('id=5'), creator('id=6'), creator('id=9'), 'id=999'],
  'pages/daren/exclusive-tasks': [creator(), ''],
  'pages/daren/marketplace': [creator(), ''],
  'pages/daren/tasks': [creator(), ''],
}
