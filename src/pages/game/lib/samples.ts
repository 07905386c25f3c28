import type { Samples } from '../../../../tests/walk/pages'

/** Until the games of these addresses are there, the hall answers. */
const hall = [{ to: 'pages/game/index' }]

export const samples: Samples = {
  'pages/game/detail': ['id=link_game', 'id=sudoku'],
  'pages/game/duck-farm/index': hall,
  'pages/game/duck-merge/index': hall,
  'pages/game/parkour/index': hall,
  'pages/game/play': ['game_id=link_game', 'mode=pk&room_code=EGG7'],
  'pages/game/precision-shot/index': hall,
  'pages/game/ranking': ['', 'period=weekly', 'period=friends'],
  'pages/game/search': ['', 'keyword=xyz'],
  'pages/game/sudoku/index': hall,
}
