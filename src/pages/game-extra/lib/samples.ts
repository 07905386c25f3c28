import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/game-extra/couple-match/index': ['', 'invite_code=EGG002'],
  'pages/game-extra/duck-farm/index': ['', 'farm_owner=3'],
  'pages/game-extra/quiz': ['', 'category=life&quiz_batch=1&product_id=5'],
}
