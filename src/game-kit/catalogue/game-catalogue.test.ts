/*
 * Holds the generated list of games against the app's pages and against what the catalogue answers
 * for a code. Two tests look at codes, pages and picture addresses; the table then sends address,
 * code and variant through the cover resolver.
 */
import { expect, it } from 'vitest'
import { games } from '@/generated/games'
import { canOpen } from '@/utils/navigation'
import { siteRoot } from '@/utils/server-address'
import { getGameMeta, resolveGameCoverUrl } from '.'

it('knows each game once, with a page to play it', () => {
  const codes = games.map(({ code }) => code)
  // Keeps the second and later uses of a code, so a failure names the repeated ones.
  expect(codes.filter((code, i) => codes.indexOf(code) < i)).toEqual([])
  expect(games.filter(({ page }) => !canOpen(page))).toEqual([])
  // Plain objects inherit `constructor`, so a lookup without an own-key check would find something
  // here.
  expect(getGameMeta('constructor')).toBeUndefined()
})

it('gives each game its own pictures', () => {
  expect(getGameMeta('scratch-card')).toMatchObject({ code: 'guaguale', name: '刮刮乐', route: '/pages/game/scratch' })
  const fortune = getGameMeta('fortune_today')!
  expect(fortune).toMatchObject({ hasTopCover: false, topCover: '', iconRemote: fortune.icon })
  expect(fortune.coverWide).toContain('/cover16x9/game_cover_fortune_today.jpg?v=')
  const sudoku = getGameMeta('sudoku')!
  expect(sudoku.iconRemote).toContain('/game-icons/game_icon_sudoku.png')
  expect(sudoku.icon).not.toBe(sudoku.iconRemote)
})

const folder = `${siteRoot}/static/images/game/`
// The version is written out in the rows, so a new `GAME_ASSET_VERSION` must be entered here too.
// A known code outweighs the address: `anything.jpg` leaves no trace in the result.
it.each([
  ['anything.jpg', 'sudoku', 'detail', `${folder}top16x9/game_top_sudoku.jpg?v=20261223a`],
  ['anything.jpg', 'fortune_today', 'detail', `${folder}cover-list/game_cover_fortune_today.jpg?v=20261223a`],
  ['', 'reunion_relay', 'list', `${folder}cover-list/game_cover_yuxiang_relay.jpg?v=20261223a`],
  ['a.jpg', '', 'list', `${folder}cover-list/a.jpg?v=20261223a`],
  ['https://x.test/static/images/game/cover-list/a.jpg?v=1', '', 'list', 'https://x.test/static/images/game/cover-list/a.jpg?v=20261223a'],
  ['https://x.test/a.jpg?v=1', 'constructor', 'list', 'https://x.test/a.jpg?v=1'],
  ['//x.test/a.jpg', '', 'list', 'https://x.test/a.jpg'],
  ['/static/a.jpg', '', 'list', `${siteRoot}/static/a.jpg`],
  ['/other/a.jpg', '', 'list', '/other/a.jpg'],
  ['', '', 'list', ''],
] as const)('turns %j of %j (%s) into the right cover', (url, code, variant, cover) => {
  expect(resolveGameCoverUrl(url, code, variant)).toBe(cover)
})
