import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/challenge/record': ['', `sport_type=ride&challenge_id=1&challenge_name=${encodeURIComponent('运河骑行周')}`],
  'pages/challenge/detail': ['id=1', 'id=2', 'id=3', 'id=4', 'id=5', 'id=999', ''],
  'pages/challenge/shop': ['id=1', 'id=999'],
  'pages/challenge/video': ['track_id=4900000002&challenge_id=1', ''],
}
