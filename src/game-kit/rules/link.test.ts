import { expect, it } from 'vitest'
import { canLinkTiles, findLink, type LinkBoard } from './link'
import { hashText, seededRandom, shuffleList } from './random'

/** Letters are tiles, dots are empty cells. */
const read = (...rows: string[]): LinkBoard => rows.map((row) => [...row].map((icon) => ({ icon, removed: icon === '.' })))
const link = (board: LinkBoard, [row, col]: number[], [row2, col2]: number[]) =>
  findLink(board, board.length, board[0]!.length, { row: row!, col: col! }, { row: row2!, col: col2! })?.map((cell) => [cell.row, cell.col])

it.each([
  [
    'side by side',
    ['aab', 'bcc'],
    [0, 0],
    [0, 1],
    [
      [0, 0],
      [0, 1],
    ],
  ],
  [
    'over the top',
    ['abca', 'bcdd'],
    [0, 0],
    [0, 3],
    [
      [0, 0],
      [-1, 0],
      [-1, 3],
      [0, 3],
    ],
  ],
  [
    'round the left',
    ['ab', 'bc', 'ac'],
    [0, 0],
    [2, 0],
    [
      [0, 0],
      [0, -1],
      [2, -1],
      [2, 0],
    ],
  ],
  [
    'through a gap',
    ['ab.c', 'bc.d', 'dd.a'],
    [0, 1],
    [2, 3],
    [
      [0, 1],
      [0, 2],
      [2, 2],
      [2, 3],
    ],
  ],
  ['not from corner to corner', ['abc', 'bdd', 'cba'], [0, 0], [2, 2], undefined],
  ['not with three turns', ['bbbbb', 'ba..b', 'bbb.b', 'bb..b', 'bbabb', 'bbbbb'], [1, 1], [4, 2], undefined],
  ['not to itself', ['ab', 'ba'], [0, 0], [0, 0], undefined],
  ['not off the board', ['ab', 'ba'], [0, 0], [0, 2], undefined],
])('joins tiles %s', (_, rows, from, to, line) => {
  expect(link(read(...rows), from, to)).toEqual(line)
})

it('joins nothing without a board', () => {
  const [one, other] = [
    { row: 0, col: 0 },
    { row: 0, col: 1 },
  ]
  expect(canLinkTiles(undefined, 1, 2, one, other)).toBe(false)
  expect(canLinkTiles(read('aa'), 0, 2, one, other)).toBe(false)
  expect(canLinkTiles(read('aa'), 1, 2, one, other)).toBe(true)
})

it('repeats chance from a seed', () => {
  const draw = (seed: number) => {
    const random = seededRandom(seed, 7)
    return [random(), random(), random()].map((value) => Math.floor(value * 2 ** 32))
  }
  // The published first values of the generator.
  expect(draw(1)).toEqual([2693262067, 11749833, 2265367787])
  expect(draw(0)).toEqual(draw(7))
  expect([hashText(''), hashText('a'), hashText('foobar')]).toEqual([0x811c9dc5, 0xe40c292c, 0xbf9cf968])
  expect(shuffleList([1, 2, 3, 4], () => 0)).toEqual([2, 3, 4, 1])
})
