import { expect, it } from 'vitest'
import { dealLinkBoard, findPair, type LinkBoard } from '@/game-kit/rules/link'
import { seededRandom } from '@/game-kit/rules/random'
import { fitBoard, linkLevelOf, LINK_LEVELS } from './levels'
import { isWon, shuffleTiles, takeHint, tapTile, type LinkGame } from './rules'

const read = (...rows: string[]): LinkBoard => rows.map((row) => [...row].map((icon) => ({ icon, removed: icon === '.' })))
const begin = (board: LinkBoard, more: Partial<LinkGame> = {}): LinkGame => ({
  board,
  score: 0,
  combo: 0,
  pairs: 0,
  hints: 1,
  shuffles: 1,
  ...more,
})
const tap = (game: LinkGame, ...cells: [number, number][]) => cells.map(([row, col]) => tapTile(game, { row, col })).at(-1)

it('pays more for each pair in a row, and tells why two tiles stay', () => {
  const game = begin(read('aabb', 'cdcd', 'eeff'))
  expect(tap(game, [0, 0], [0, 1])).toMatchObject({ type: 'linked', gain: 10 })
  expect(tap(game, [0, 2], [0, 2])).toEqual({ type: 'released' })
  expect(tap(game, [0, 2], [0, 3])).toMatchObject({ gain: 15 })
  expect(tap(game, [0, 0])).toBeUndefined()
  expect(tap(game, [2, 0], [2, 1])).toMatchObject({ gain: 20 })
  expect(game).toMatchObject({ score: 45, pairs: 3, combo: 3, selected: undefined })

  expect(tap(game, [1, 0], [1, 1])).toMatchObject({ type: 'refused', reason: 'different' })
  expect(tap(game, [1, 0], [1, 2])).toMatchObject({ type: 'linked', gain: 10 })
  expect(isWon(game)).toBe(false)
  tap(game, [1, 1], [1, 3])
  tap(game, [2, 2], [2, 3])
  expect(isWon(game)).toBe(true)

  const blocked = begin(read('abc', 'bdd', 'cba'))
  expect(tap(blocked, [0, 0], [2, 2])).toMatchObject({ type: 'refused', reason: 'blocked' })
})

it('spends a hint or a shuffle only when it helps', () => {
  const stuck = begin(read('ab', 'ba'))
  expect([takeHint(stuck), stuck.hints]).toEqual([false, 1])
  expect(shuffleTiles(stuck, seededRandom(5, 1))).toBe(true)
  expect(findPair(stuck.board)).toBeDefined()
  expect(shuffleTiles(stuck, seededRandom(5, 1))).toBe(false)

  const game = begin(read('abc', '.b.', 'cda', '.d.'), { selected: { row: 2, col: 0 } })
  game.hints = 2
  expect([takeHint(game), takeHint(game), game.selected, game.hints]).toEqual([true, true, { row: 0, col: 1 }, 1])
  Object.assign(game, { selected: undefined, hints: 0 })
  expect(takeHint(game)).toBe(false)
})

it('deals only boards that can be cleared, and shuffles them into such', () => {
  const icons = Array.from({ length: 60 }, (_, i) => String(i % 30))
  for (let seed = 1; seed <= 40; seed++) {
    const random = seededRandom(seed, 1)
    const game = begin(dealLinkBoard(icons, 6, random))
    for (let pairs = 0; pairs < 10; pairs++) findPair(game.board)!.forEach((cell) => tapTile(game, cell))
    shuffleTiles(game, random)
    for (let pair = findPair(game.board); pair; pair = findPair(game.board)) pair.forEach((cell) => tapTile(game, cell))
    expect([isWon(game), game.pairs]).toEqual([true, 30])
  }
})

it('takes rows away on a small screen, but not too many', () => {
  const rowsAt = (height: number) => LINK_LEVELS.map((level) => fitBoard(level, 345, height).rows)
  expect(rowsAt(480)).toEqual([4, 6, 8, 10])
  expect(rowsAt(239)).toEqual([4, 4, 6, 6])
  expect(rowsAt(0)).toEqual([4, 4, 6, 6])
  expect(fitBoard(linkLevelOf('unknown'), 345, 480)).toEqual({ rows: 6, cell: 57.5 })
})
