/*
 * Checks the mahjong pairs from dealing to scoring. Boards are dealt from fixed seeds and cleared
 * along their own solutions, while small boards drawn as text pin down single rules of paths and
 * hints. The path finder acts as referee: a solution counts only if each pair can be joined at the
 * moment its turn comes.
 */
import { expect, it } from 'vitest'
import type { LinkBoard } from '@/game-kit/rules/link'
import { seededRandom } from '@/game-kit/rules/random'
import { LINK_PRESETS } from './levels'
import {
  buildLinkRound,
  computeLinkResult,
  createSeededRandom,
  findLinkHint,
  findLinkPath,
  generateLinkBoard,
  removePair,
  reshuffleLinkBoard,
  tilesLeft,
  type CellPair,
} from './rules'

/** Letters are tiles, dots are empty cells. */
const read = (...rows: string[]): LinkBoard => rows.map((row) => [...row].map((icon) => ({ icon, removed: icon === '.' })))
const at = (row: number, col: number) => ({ row, col })

/**
 * Takes the pairs off in the given order and fails at the first that cannot be joined. The order
 * matters, since a later pair may need the gap an earlier one leaves.
 */
function clear(board: LinkBoard, pairs: CellPair[]): LinkBoard {
  for (const pair of pairs) {
    expect(findLinkPath(board, pair.first, pair.second)).toMatchObject({ connected: true })
    board = removePair(board, pair)
  }
  return board
}

it.each(LINK_PRESETS)('deals boards of the difficulty $id that can be cleared, and shuffles them into such', ({ id }) => {
  const random = seededRandom(3, 1)
  // `deal % pair_count` stops the clearing at every stage in turn: with 12 pairs, after 0 to 11 of
  // them. So the shuffle meets full boards as well as boards with one pair left.
  for (let deal = 0; deal < 500; deal++) {
    const { board, solution_pairs, pair_count, symbol_count, difficulty } = generateLinkBoard(id, { random })
    expect([solution_pairs.length, symbol_count]).toEqual([pair_count, difficulty.symbol_count])
    const half = clear(board, solution_pairs.slice(0, deal % pair_count))
    const again = reshuffleLinkBoard(half, random)
    expect(tilesLeft(again.board)).toHaveLength(tilesLeft(half).length)
    // Both ways on from the half-cleared board must end with no tiles: the rest of the old
    // solution, and the new one after the shuffle.
    expect([tilesLeft(clear(half, solution_pairs.slice(deal % pair_count))), tilesLeft(clear(again.board, again.solution_pairs))]).toEqual([
      [],
      [],
    ])
  }
})

it('shows the same board for the same seed', () => {
  const board = (seed: unknown) => buildLinkRound('easy', { seed }).board
  expect(board('preview:easy')).toEqual(board('preview:easy'))
  expect(board('preview:easy')).not.toEqual(board('preview:hard'))
  // A seed of 0 is replaced by a fixed number, and a missing one by a fixed word, so both still
  // give a repeatable series.
  expect(createSeededRandom(0)()).toBe(createSeededRandom(2654435769)())
  expect(createSeededRandom(null)()).toBe(createSeededRandom('mahjong-link')())
})

it('tells why two tiles do not go, and turns as little as possible', () => {
  const board = read('ab.a', 'c.ca', 'bddb')
  // The type drops the board from the parameters of `findLinkPath`, so a case can also leave out
  // the second cell.
  const reasonOf = (...cells: Parameters<typeof findLinkPath> extends [unknown, ...infer Rest] ? Rest : never) =>
    findLinkPath(board, ...cells).reason
  // One case for each refusal. The board is 4 wide, so column 4 is already outside; in the last
  // case the two `a` in opposite corners would need more than two turns.
  expect([
    reasonOf(at(0, 0)),
    reasonOf(at(0, 0), at(0, 4)),
    reasonOf(at(0, 0), at(0, 0)),
    reasonOf(at(0, 0), at(0, 2)),
    reasonOf(at(0, 0), at(0, 1)),
    findLinkPath(read('abc', 'bdd', 'cba'), at(0, 0), at(2, 2)).reason,
  ]).toEqual(['invalid_cell', 'out_of_bounds', 'same_cell', 'empty_cell', 'not_match', 'blocked'])
  // The path may leave the board by one step: it runs along row -1, above the tiles.
  expect(findLinkPath(board, at(0, 0), at(0, 3))).toMatchObject({ turns: 2, path: [at(0, 0), at(-1, 0), at(-1, 3), at(0, 3)] })
  // A way with one turn is as long as those with two.
  expect(findLinkPath(read('abb', '...', '..a'), at(0, 0), at(2, 2)).turns).toBe(1)
})

it('hints at pairs within a row first', () => {
  const random = seededRandom(1, 1)
  // The two `a` in the first column touch as well, yet the pair in a row is preferred.
  expect(findLinkHint(read('ab', 'ac', 'dd'), random)).toMatchObject({ symbol: 'd', turns: 0 })
  expect(findLinkHint(read('ab', 'ac'), random)).toMatchObject({ first: at(0, 0), second: at(1, 0) })
  // Equal tiles lie only on the diagonals here, and a way around the outside would take three
  // turns.
  expect(findLinkHint(read('ab', 'ba'), random)).toBeUndefined()
})

// The full sum for easy is 1000 points, 200 base, 60 seconds × 2 and 3 moves × 10, less 40 for a
// hint: 1310. Four helps leave one star even with 100 seconds to spare.
it.each([
  [
    { won: false, baseScore: 101 },
    { score: 35, stars: 0, time_bonus: 0, assistance_penalty: 0 },
  ],
  [
    { timeRemaining: 60, hintsUsed: 1 },
    { score: 1000 + 200 + 120 + 30 - 40, stars: 3 },
  ],
  [
    { timeRemaining: 40, hintsUsed: 1, undosUsed: 1 },
    { stars: 2, assistance_penalty: 60 },
  ],
  [{ timeRemaining: 100, hintsUsed: 2, shufflesUsed: 2 }, { stars: 1 }],
])('counts %o', (round, expected) => {
  // A won easy round without help; each case overrides what it is about, and fields it does not
  // expect go unchecked.
  const usual = { difficultyId: 'easy', won: true, baseScore: 1000, timeRemaining: 0, movesRemaining: 3, matchedPairs: 12 }
  expect(computeLinkResult({ ...usual, hintsUsed: 0, undosUsed: 0, shufflesUsed: 0, ...round })).toMatchObject(expected)
})
