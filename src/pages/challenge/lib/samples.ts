import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/challenge/record': ['', `sport_type=ride&challenge_id=1&challenge_name=${encodeURIComponent('运河骑行周')}`],
}
