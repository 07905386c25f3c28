import type { Samples } from '@tests/walk/pages'

/** A member who was here last year too. */
const user = '13800000002'

export const samples: Samples = {
  'pages/annual/index': ['', { query: 'year=2012' }],
  'pages/annual/pk': [{ query: `year=${new Date().getFullYear()}&friend_id=1`, user }, ''],
  'pages/annual/share': [{ query: '', user }, `year=${new Date().getFullYear()}`],
}
