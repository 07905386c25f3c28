/*
 * Lists query strings by page path, typed for the tests' page walk.
 */
import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/user-extra/agreement': ['', 'type=privacy', 'type=distribution'],
  'pages/user-extra/member/level-privileges': ['', 'level=5'],
  'pages/user-extra/vip/result': ['record_id=1', ''],
}
