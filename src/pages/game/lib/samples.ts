import type { Samples } from '../../../../tests/walk/pages'

export const samples: Samples = {
  'pages/game/detail': ['id=link_game', 'id=sudoku'],
  'pages/game/play': ['game_id=link_game', 'mode=pk&room_code=EGG7'],
  'pages/game/ranking': ['', 'period=weekly', 'period=friends'],
  'pages/game/search': ['', 'keyword=xyz'],
}
