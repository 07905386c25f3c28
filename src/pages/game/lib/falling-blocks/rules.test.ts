/*
 * Tests the rules of the falling blocks, and the hints by playing whole rounds with them. Most
 * cases draw a small grid as text, let read turn it into a state, make a move and compare the
 * score, the flags or the grid drawn back as text. Rounds from fixed seeds cover the dealing and
 * whether each difficulty can be won.
 */
import { expect, it } from 'vitest'
import { PIECE_SHAPES, rotateShapeCells } from '@/game-kit/rules/blocks'
import { suggestDropColumn } from './hint'
import { FALLING_BLOCKS_DIFFICULTIES, PIECE_STYLES } from './levels'
import {
  createFallingBlocksGame,
  gravityStep,
  hardDropPiece,
  rotateActivePiece,
  shiftActivePiece,
  softDropStep,
  type BlocksState,
} from './rules'

const block = { id: '', ...PIECE_STYLES[0]!, obstacle: false }

/** A grid as one sees it, with a piece at its top: letters are blocks, dots are free. */
function read(rows: string[], shapeKey: string, x = 0, more: Partial<BlocksState> = {}): BlocksState {
  // A real game supplies the bag, the seed and the counters. The grid then replaces its board and
  // size, and more comes last so that a case can override any of it.
  const state = createFallingBlocksGame('easy', 1)
  const board = rows.map((line) => [...line].map((mark) => (mark === '.' ? null : block)))
  const { cells } = PIECE_SHAPES.find(({ key }) => key === shapeKey)!
  return { ...state, rows: rows.length, cols: rows[0]!.length, board, active: { ...state.active!, cells, x }, ...more }
}
/**
 * Rocks and pieces both come out as x.
 */
const drawn = ({ board }: BlocksState) => board.map((line) => line.map((cell) => (cell ? 'x' : '.')).join(''))

it('deals the same rocks and pieces for the same seed, and no row that could not be filled', () => {
  for (const { id, rows, cols, obstacles } of FALLING_BLOCKS_DIFFICULTIES)
    for (let seed = 1; seed < 100; seed++) {
      const { board } = createFallingBlocksGame(id, seed)
      const rocks = board.map((line) => line.filter(Boolean).length)
      expect(rocks.reduce((sum, n) => sum + n, 0)).toBe(obstacles)
      expect(Math.max(...rocks)).toBeLessThanOrEqual(cols - 2)
      // Rocks start no higher than this row: with 14 rows that is 14 - 1 - 7 = 6. The next check
      // keeps the lowest row free.
      expect(rocks.findIndex(Boolean)).toSatisfy((first: number) => first < 0 || first >= rows - 1 - Math.floor(rows / 2))
      expect(rocks[rows - 1]).toBe(0)
    }
  // A seed given as text counts like the same number. Both games are dropped piece by piece to
  // their end, so the later bags are compared too.
  let [one, other] = [createFallingBlocksGame('hard', 5), createFallingBlocksGame('hard', '5')]
  while (one.status === 'PLAYING') [one, other] = [hardDropPiece(one).state, hardDropPiece(other).state]
  expect(one).toEqual(other)
  // A seed that is no number becomes 0, which is replaced by this fixed one.
  expect(createFallingBlocksGame('easy', 'no number')).toEqual(createFallingBlocksGame('easy', 1831565813))
})

it.each([
  // What lies there, the score of the piece that falls, and the combo before it.
  [1, 0, 12 + 120 + 10],
  [1, 1, 12 + 180 + 10],
  [2, 0, 332],
  [3, 0, 602],
  [4, 0, 952],
  [0, 3, 12],
])('counts %i rows after %i in a row', (rows, combo, score) => {
  // The lowest rows lack just column 0, and those above them lack column 1 as well, so a beam
  // upright in column 0 fills exactly as many rows as the case asks for.
  const grid = ['....', '....', '....', '....', ...Array.from({ length: 4 }, (_, row) => (row >= 4 - rows ? '.xxx' : '..xx'))]
  const upright = rotateShapeCells(PIECE_SHAPES.find(({ key }) => key === 'beam')!.cells, 1)
  const state = read(grid, 'beam', 0, { combo, targetLines: 9 })
  // The beam starts at row 4, where it already rests, so the drop itself adds no points. What
  // remains is 12 for the piece and the points for rows: two rows give 12 + 300 + 20 = 332.
  const { state: after, cleared, won } = hardDropPiece({ ...state, active: { ...state.active!, cells: upright, y: 4 } })
  expect([cleared, won, after.score, after.combo]).toEqual([rows, false, score, rows ? combo + 1 : 0])
})

it('lets what lies above a full row sink, and is won before another piece comes', () => {
  // The stick is three cells wide. From column 0 it is caught by the block in that column and
  // rests on row 1; from column 1 it gets down to row 2 and fills it.
  const { state, won } = hardDropPiece(read(['....', '....', 'x...', '...x'], 'stick', 0, { targetLines: 1 }))
  expect(won).toBe(false)
  expect(drawn(state)).toEqual(['....', 'xxx.', 'x...', '...x'])
  const last = hardDropPiece(read(['....', '....', 'x...', '...x'], 'stick', 1, { targetLines: 1 }))
  expect(drawn(last.state)).toEqual(['....', '....', '....', '...x'])
  expect([last.won, last.state.status, last.state.active]).toEqual([true, 'WON', undefined])
  // Once a round is won a step returns the same object, not a copy.
  expect(gravityStep(last.state).state).toBe(last.state)
})

it('gives a point for each row that a piece is hurried, two for a drop, and none for lying down', () => {
  const state = read(['....', '....', '....', '....'], 'stick')
  const hurried = softDropStep(state)
  expect([hurried.moved, hurried.state.score]).toEqual([true, 1])
  // The stick can't sink here, so it locks: 12 for the piece and no point for the hurry.
  expect(softDropStep(read(['....', 'xx..'], 'stick')).state.score).toBe(12)
  // It falls 3 rows at 2 points each, and then locks for 12.
  expect(hardDropPiece(state).state.score).toBe(3 * 2 + 12)
})

it('turns beside a wall by moving aside, and not where there is no room', () => {
  const upright = rotateActivePiece(read(['.....', '.....', '.....', '.....'], 'beam', 1), 1)
  const atWall = shiftActivePiece(shiftActivePiece(upright.state, 1).state, 1).state
  expect([atWall.active!.x, atWall.active!.rotation]).toEqual([3, 1])
  // Lying flat, the beam takes 4 of the 5 columns, so from column 3 it has to move aside by 2.
  expect(rotateActivePiece(atWall, 1).state.active).toMatchObject({ x: 1, rotation: 2 })
  expect(shiftActivePiece(shiftActivePiece(atWall, 1).state, 1).moved).toBe(false)
  expect(rotateActivePiece(read(['....', 'xxxx'], 'beam'), 1).moved).toBe(false)
  // A crate looks the same after a turn, so this is no move even where there is room.
  expect(rotateActivePiece(read(['....', '....'], 'crate'), 1).moved).toBe(false)
})

it('is over when a new piece finds no room', () => {
  // The stick rests on row 0 across columns 1 to 3, right where the next piece comes in: one that
  // is 3 wide starts at column (5 - 3) / 2 = 1.
  const { state, over } = hardDropPiece(read(['.....', 'x.xxx', 'x.xxx'], 'stick', 1, { cols: 5 }))
  expect([over, state.status, state.active]).toEqual([true, 'OVER', undefined])
})

it('hints at the place that clears most', () => {
  expect(suggestDropColumn(read(['.....', '.....', '.....', '.....', 'xx.xx', 'xx.xx', 'xx.xx'], 'stick'))).toMatchObject({
    column: 2,
    rotation: 1,
    expectedLines: 3,
  })
  // With no free cell in the top row there is no place to suggest.
  expect(suggestDropColumn(read(['xxxx'], 'stick'))).toBeUndefined()
})

// The number is how many of the 20 seeds must at least be won. Changing the weights in hint.ts,
// the rocks or the deal of pieces can shift these counts.
it.each([
  ['easy', 20],
  ['medium', 18],
  ['hard', 17],
  ['expert', 15],
])('can be won in the difficulty %s by whoever follows the hints', (id, least) => {
  let won = 0
  for (let seed = 1; seed <= 20; seed++) {
    let state = createFallingBlocksGame(id, seed)
    // Ends by itself, since there is no hint once the round is won or over. The hinted piece is
    // put straight where it rests, so neither time nor the way there is tested.
    for (let hint = suggestDropColumn(state); hint; hint = suggestDropColumn(state))
      state = hardDropPiece({ ...state, active: hint.piece }).state
    if (state.status === 'WON') won++
  }
  expect(won).toBeGreaterThanOrEqual(least)
})
