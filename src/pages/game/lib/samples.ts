import type { Samples } from '../../../../tests/walk/pages'

export const samples: Samples = {
  'pages/game/play': ['game_id=link_game', 'mode=pk&room_code=EGG7'],
  'pages/game/ranking': ['', 'period=weekly', 'period=friends'],
}
