import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { dealMatch3Board, findMatches, listValidSwaps, reshuffleMatch3Board, resolveSwap } from './board'
import { arrange, exchangePieces, letFall, letGo } from './pieces'

const read = (...rows: string[]) => rows.map((row) => [...row])
const at = (row: number, col: number) => ({ row, col })
/** New pieces that never match: x, y, z, x … */
const quiet = () => {
  let i = 0
  return { symbols: ['x', 'y', 'z'], random: () => ((i++ % 3) + 0.5) / 3 }
}

it('clears each cell of crossing lines once', () => {
  expect(findMatches(read('abc', 'abb', 'aaa'))).toEqual([at(0, 0), at(1, 0), at(2, 0), at(2, 1), at(2, 2)])
})

it.each([
  ['one line', read('aab', 'cda', 'dcd'), [at(0, 2), at(1, 2)], { score: 60, cleared: 3 }],
  ['two lines at once', read('aab', 'bba', 'cdc'), [at(0, 2), at(1, 2)], { score: 220, cleared: 6 }],
  ['a line of four', read('aaba', 'cdac', 'dcdd'), [at(0, 2), at(1, 2)], { score: 120, cleared: 4 }],
  ['a line that falls together twice', read('cdbe', 'dcaf', 'cdae', 'bbga'), [at(3, 2), at(3, 3)], { score: 180, cascades: 2 }],
  ['no line', read('abc', 'cab', 'bca'), [at(0, 0), at(0, 1)], { valid: false, reason: 'no_match', cleared: 0 }],
  ['over the edge', read('abc', 'cab', 'bca'), [at(0, 0), at(-1, 0)], { valid: false, reason: 'no_match' }],
  ['no neighbours', read('aab', 'cda', 'dcd'), [at(0, 0), at(1, 1)], { valid: false, reason: 'not_adjacent' }],
])('counts %s', (_, board, [from, to], expected) => {
  expect(resolveSwap(board, from!, to!, quiet())).toMatchObject(expected)
})

it('deals and reshuffles boards without a line and with a swap, down to three kinds', () => {
  const kinds = 'abcdef'
  for (let seed = 1; seed <= 500; seed++) {
    const random = seededRandom(seed, 1)
    const board = dealMatch3Board(8, 8, [...kinds].slice(0, 3 + (seed % 4)), random)
    const mixed = reshuffleMatch3Board(board, random)
    for (const each of [board, mixed]) expect([findMatches(each).length, listValidSwaps(each).length > 0]).toEqual([0, true])
  }
})

it('keeps the pieces when no swap is left', () => {
  const stuck = read('abc', 'bca', 'cab', 'abc')
  expect(listValidSwaps(stuck)).toEqual([])
  const mixed = reshuffleMatch3Board(stuck, seededRandom(3, 1))
  expect(mixed.flat().sort()).toEqual(stuck.flat().sort())
  expect([findMatches(mixed).length, listValidSwaps(mixed).length > 0]).toEqual([0, true])
})

it('moves the pieces that are seen to where the rule has them', () => {
  const random = seededRandom(9, 1)
  let board = dealMatch3Board(6, 6, [...'abcd'], random)
  let pieces = arrange([], board)
  for (let i = 0; i < 30; i++) {
    const { from, to } = listValidSwaps(board)[0]!
    const result = resolveSwap(board, from, to, { symbols: [...'abcd'], random })
    pieces = exchangePieces(pieces, { from, to })
    for (const step of result.steps) pieces = letFall(letGo(pieces, step.cells), step.board)
    pieces = arrange(pieces, result.board)
    board = result.board
    const seen = board.map((row) => row.map(() => ''))
    pieces.forEach(({ row, col, kind }) => (seen[row]![col] = kind))
    expect([pieces.length, seen]).toEqual([36, board])
  }
})
