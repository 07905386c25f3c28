/*
 * Lists, for pages of the game section, the queries to open them with, or the page to which an old
 * address should lead. The targets are worked out from the files on disk when this module loads,
 * so the expectation changes by itself once a page exists.
 */
import { existsSync } from 'node:fs'
import type { Samples } from '@tests/walk/pages'

/** An old address leads to the game's own page. Until that is there, the hall answers. */
const ledTo = (page: string) => [{ to: existsSync(`src/${page}.vue`) ? page : 'pages/game/index' }]

/**
 * The paths given to existsSync are relative, so the answer depends on the working directory being
 * the project root.
 */
export const samples: Samples = {
  'pages/game/detail': ['id=link_game', 'id=unheard_of'],
  'pages/game/duck-farm/index': ledTo('pages/game-extra/duck-farm/index'),
  'pages/game/duck-merge/index': ledTo('pages/game-extra/duck-merge/index'),
  'pages/game/parkour/index': ledTo('pages/game-extra/parkour/index'),
  'pages/game/play': ['game_id=link_game', 'mode=pk&room_code=EGG7'],
  'pages/game/precision-shot/index': ledTo('pages/game-extra/precision-shot/index'),
  'pages/game/ranking': ['', 'period=weekly', 'period=friends', 'game_type=quiz'],
  'pages/game/search': ['', 'keyword=xyz'],
  'pages/game/sudoku/index': ledTo('pages/game-extra/sudoku/index'),
}
