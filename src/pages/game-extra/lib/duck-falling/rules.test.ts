import { expect, it } from 'vitest'
import { PIECE_SHAPES } from '@/game-kit/rules/blocks'
import { COLUMNS, ROWS, type Special } from './levels'
import {
  awardDuckFallingScore,
  buildDuckFallingSummary,
  createDuckFallingState,
  hardDropDuckFallingPiece,
  moveDuckFallingPiece,
  rotateDuckFallingPiece,
  stepDuckFallingState,
  type DuckFallingPiece,
  type DuckFallingState,
} from './rules'

/** The lowest rows as one sees them, with a piece at the top: "x" is filled, "e" an egg, "." free. */
function read(rows: string[], shape: string, piece: Partial<DuckFallingPiece> = {}): DuckFallingState {
  const state = createDuckFallingState(7)
  rows.forEach((line, i) => {
    const cells = [...line].map((mark) => (mark === '.' ? null : { kind: 0, special: (mark === 'e' ? 'egg' : 'normal') as Special }))
    state.board[ROWS - rows.length + i] = cells
  })
  const kind = PIECE_SHAPES.findIndex(({ key }) => key === shape)
  state.current = { ...state.current!, kind, special: 'normal', special_index: 0, x: 0, ...piece }
  return state
}
const drawn = ({ board }: DuckFallingState) =>
  board.map((line) => line.map((cell) => (cell ? 'x' : '.')).join('')).filter((line) => line.includes('x'))
const events = ({ score_events }: DuckFallingState) => score_events.map(({ reason, amount }) => [reason, amount])

it('deals the same pieces for the same seed, each shape once in ten, and specials now and then', () => {
  const play = (seed: unknown) => {
    const state = createDuckFallingState(seed)
    const dealt = []
    for (let piece = 0; piece < 300; piece++) {
      dealt.push(state.next!)
      state.board = createDuckFallingState(1).board
      state.lines = 0
      hardDropDuckFallingPiece(state)
    }
    return dealt
  }
  const dealt = play(5)
  expect(play('5.9')).toEqual(dealt)
  expect(new Set(dealt.slice(9, 19).map(({ kind }) => kind)).size).toBe(10)
  expect(dealt.map(({ sequence }) => sequence)).toEqual(dealt.map((_, i) => i + 2))
  for (const special of ['egg', 'bomb', 'speed'])
    expect(dealt.filter((piece) => piece.special === special).length / 300).toSatisfy((share: number) => share > 0.06 && share < 0.14)
  expect(createDuckFallingState('no number').seed).toBe(2654435769)
})

it.each<[string, string[], Partial<DuckFallingPiece>, unknown[], string[]]>([
  [
    'one with an egg',
    ['xxxxx.xxx', '...xxexxx'],
    {},
    [
      ['line_clear', 100],
      ['egg_bonus', 40],
    ],
    ['xxxxx.xxx'],
  ],
  ['one with a fast piece', ['...xxxxxx'], { special: 'speed' }, [['line_clear', 150]], []],
  // The bomb goes off before full rows are looked for.
  [
    'none around a bomb',
    ['.xxxxxxxx', '...xxxxxx'],
    { special: 'bomb', special_index: 2 },
    [['bomb_clear', 30]],
    ['....xxxxx', 'x...xxxxx'],
  ],
])('clears %s', (_, rows, piece, points, rowsLeft) => {
  const state = read(rows, 'stick', { y: ROWS - 1, ...piece })
  hardDropDuckFallingPiece(state)
  expect(events(state)).toEqual([['piece_lock', 4], ...points])
  expect(drawn(state)).toEqual(rowsLeft)
})

it('drops for a point a row up to twelve, and wins with the tenth row at once', () => {
  const state = read(['...xxxxxx'], 'stick')
  state.lines = 9
  expect(hardDropDuckFallingPiece(state)).toEqual({ locked: true, lines: 1, status: 'TARGET' })
  expect(events(state)).toEqual([
    ['hard_drop', 12],
    ['piece_lock', 4],
    ['line_clear', 100],
  ])
  expect([state.current, moveDuckFallingPiece(state, 'left').ok, hardDropDuckFallingPiece(state).locked]).toEqual([undefined, false, false])
  expect(buildDuckFallingSummary(state)).toMatchObject({ result: 'win', lines: 10, pieces: 1, score: 116, max_score_event: 100 })
})

it('turns beside a wall by moving aside, and stays where there is no room', () => {
  const state = read([], 'beam', { rotation: 1, x: COLUMNS - 1 })
  expect(rotateDuckFallingPiece(state)).toEqual({ ok: false })
  state.current!.x = COLUMNS - 2
  expect(rotateDuckFallingPiece(state)).toEqual({ ok: true, rotation: 2, kick: -2 })
  expect(moveDuckFallingPiece(state, 1)).toEqual({ ok: false, reason: 'blocked' })
})

it('sinks faster with each row, and twice as fast with a rocket', () => {
  const rowsIn = (lines: number, special: Special) => {
    const state = read([], 'stick', { special })
    state.lines = lines
    for (let i = 0; i < 100; i++) stepDuckFallingState(state, 0.05)
    return state.current!.y
  }
  expect([rowsIn(0, 'normal'), rowsIn(9, 'normal'), rowsIn(0, 'speed')]).toEqual([5, 9, 11])
})

it('is lost when a new piece finds no room', () => {
  const state = createDuckFallingState(3)
  while (state.status === 'PLAYING') hardDropDuckFallingPiece(state)
  expect(buildDuckFallingSummary(state)).toMatchObject({ result: 'lose', lines: 0 })
})

it('splits a large award, and stops at the best score of a round', () => {
  const state = createDuckFallingState(3)
  expect([awardDuckFallingScore(state, 'line_clear', 450), state.event_count]).toEqual([450, 3])
  expect([awardDuckFallingScore(state, 'line_clear', 9999), awardDuckFallingScore(state, 'line_clear', 9), state.score]).toEqual([
    2050, 0, 2500,
  ])
})
