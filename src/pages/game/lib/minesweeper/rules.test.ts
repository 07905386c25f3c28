/*
 * Checks the rules of the minefield without any page: laying, spreading, losing, flags, hints and
 * score. Some tests deal a field from a seed, others read one from a drawing, where every cell and
 * its number are known beforehand. Cells are named by their index, row by row from the top left.
 */
import { expect, it } from 'vitest'
import { MINE_LEVELS } from './levels'
import { around, findSafeCell, newMinefield, openCell, safeCells, scoreMinefield, turnFlag, type Minefield } from './rules'

/** A field that is laid already: `*` is a mine, `F` one with a flag, `f` a flag on a safe cell. */
function read(...rows: string[]): Minefield {
  const map = [...rows.join('')]
  const size = { rows: rows.length, cols: rows[0]!.length, mines: map.filter((sign) => '*F'.includes(sign)).length }
  const blank = newMinefield(size, '')
  const cells = map.map((sign, at) => ({
    isMine: '*F'.includes(sign),
    isOpen: false,
    hasFlag: 'Ff'.includes(sign),
    near: '*F'.includes(sign) ? 0 : around(size, at).filter((one) => '*F'.includes(map[one]!)).length,
  }))
  return { ...blank, status: 'playing', cells, flags: cells.filter(({ hasFlag }) => hasFlag).length }
}
/**
 * Opens cells in turn. Each has to be one that can be opened, since a refused move gives undefined
 * and the next step would break on it.
 */
const play = (field: Minefield, ...cells: number[]) => cells.reduce((now, at) => openCell(now, at)!, field)

it.each(MINE_LEVELS)('lays mines away from the first cell, and its hints clear the field: $id', (level) => {
  for (let deal = 0; deal < 200; deal++) {
    // Steps of 7 move the first cell about the field. On 64 cells they reach every one, as 7 and
    // 64 share no factor.
    const first = (deal * 7) % (level.rows * level.cols)
    let field = play(newMinefield(level, `${deal}`), first)
    expect(field.cells.filter(({ isMine }) => isMine)).toHaveLength(level.mines)
    expect([first, ...around(field, first)].some((at) => field.cells[at]!.isMine)).toBe(false)
    // Ends because each hint opens at least one cell. A hint on a mine would end it too, but as
    // lost, and the next line would notice.
    while (field.status === 'playing') field = openCell(field, findSafeCell(field)!)!
    expect([field.status, field.opened]).toEqual(['won', safeCells(field)])
  }
})

it('lays mines under flags and beside the first cell only when nothing else is free', () => {
  // Flags set before the mines are laid can't be judged yet, so they are counted as wrong at the
  // first opening: here all three.
  const flagged = [0, 1, 2].reduce((now, at) => turnFlag(now, at)!, newMinefield({ rows: 4, cols: 4, mines: 3 }, ''))
  const clear = play(flagged, 15)
  expect([clear.wrongFlags, clear.cells.findIndex(({ isMine }) => isMine)]).toEqual([3, expect.any(Number)])
  expect(clear.cells.some(({ isMine, hasFlag }) => isMine && hasFlag)).toBe(false)

  // All four cells are the first one or touch it, so the mines take the other three. The only safe
  // cell is then open, and the round is won at once.
  const full = play(newMinefield({ rows: 2, cols: 2, mines: 3 }, ''), 3)
  expect([full.status, full.cells.map(({ isMine }) => isMine)]).toEqual(['won', [true, true, true, false]])
})

it('spreads over open ground up to numbers and flags', () => {
  // The flag at 5 keeps a safe cell closed: 13 of 14 are open, so the round goes on.
  const field = play(read('....*', 'f....', '.....'), 10)
  expect(field.cells.map(({ isOpen }) => (isOpen ? 1 : 0)).join('')).toBe('111100111111111')
  expect([field.last, field.status]).toEqual([{ at: 10, opened: 13 }, 'playing'])
  expect([openCell(field, 5), openCell(field, 10), turnFlag(field, 10), openCell(field, 99)]).toEqual([
    undefined,
    undefined,
    undefined,
    undefined,
  ])
})

it('shows all mines after a hit, counts none of them, and leaves flags on safe cells', () => {
  // Cell 11 touches the mine at 7 and opens alone. Then 0 goes off: the flag on mine 1 goes, the
  // one on safe cell 4 stays.
  const field = play(read('*F..', 'f..*', '....'), 11, 0)
  expect(field).toMatchObject({ status: 'lost', opened: 1, flags: 1, moves: 2 })
  expect(field.cells.flatMap(({ isMine, isOpen }, at) => (isMine && isOpen ? [at] : []))).toEqual([0, 1, 7])
  expect([openCell(field, 2), turnFlag(field, 2), findSafeCell(field)]).toEqual([undefined, undefined, undefined])
})

it('counts a wrong flag once and for all, and hints first at what the flags give away', () => {
  // The 1 at 18 has its flag at 19, so 12, 13, 14 and 17 are known to be safe. 12 is nearest to
  // the top left.
  const field = play(read('..*..', '.....', '.....', '....F'), 18)
  expect(findSafeCell(field)).toBe(12)
  const marked = turnFlag(turnFlag(field, 12)!, 12)!
  expect([marked.wrongFlags, marked.flags, marked.moves]).toEqual([1, 1, 3])
  expect(findSafeCell(turnFlag(field, 19)!)).toBe(0)
})

it('scores what was opened, the time and the end', () => {
  const [easy] = MINE_LEVELS
  const won = { ...newMinefield(easy!, ''), status: 'won', opened: 56, moves: 20, wrongFlags: 1 } as const
  // That makes 719, which is 35 above the 684 for a cleared field. Two stars need 27 here, three
  // need 108.
  expect(scoreMinefield(won, easy!, 100, 1)).toEqual({ score: 200 + 224 + 150 + 260 - 40 - 15 - 60, stars: 2 })
  expect(scoreMinefield({ ...won, wrongFlags: 0 }, easy!, 130, 0)).toMatchObject({ stars: 3 })
  // 200 - 180 - 200 - 15 would be -195, and the score stops at 0.
  expect(scoreMinefield({ ...won, status: 'lost', opened: 0, moves: 100 }, easy!, 0, 0).score).toBe(0)
})
