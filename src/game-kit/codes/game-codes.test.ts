/*
 * Checks that old spellings, the page on screen and task titles lead to the right game.
 */
import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { getGameRoute, normalizeGameCode, normalizeGameName, resolvePageGameCode } from '.'

it.each([
  [' scratch-card ', 'guaguale', '/pages/game/scratch'],
  ['link_game', 'link_game', '/pages/game/link-game/index'],
  ['constructor', 'constructor', ''],
  [undefined, '', ''],
])('knows the game %j', (code, normalized, route) => {
  expect(normalizeGameCode(code)).toBe(normalized)
  expect(getGameRoute(code)).toBe(route)
})

it('takes the code of the page on screen before any other', () => {
  expect(resolvePageGameCode('grid-puzzle')).toBe('grid_puzzle')
  // The open page belongs to `jiugongge`, so it outweighs the code handed in, which gave
  // `grid_puzzle` a line earlier.
  platform.pages.push({ route: 'pages/game/grid-puzzle', options: {} })
  expect(resolvePageGameCode('grid-puzzle')).toBe('jiugongge')
})

it('finds the game that a task is about', () => {
  // Daily and challenge words, colon, space and `·鸭` all drop out, leaving `水果忍者`.
  expect(normalizeGameName('每日挑战：水果 忍者·鸭')).toBe(normalizeGameName('水果忍者'))
})
