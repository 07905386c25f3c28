import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { SLIDE_PUZZLE_PRESETS, slidePresetOf } from './levels'
import {
  applySlideMove,
  createSlidePuzzleState,
  findSlideHint,
  moveSlideBlank,
  moveSlideTile,
  scoreSlideRound,
  type SlidePuzzleState,
} from './rules'

const NEARLY = [
  [1, 2, 3],
  [4, 5, 6],
  [7, 0, 8],
]
const stateOf = (more: Partial<SlidePuzzleState> = {}): SlidePuzzleState => ({
  ...createSlidePuzzleState('easy', seededRandom(1, 1)),
  board: NEARLY,
  manhattan: 1,
  correctTiles: 7,
  ...more,
})

it('moves a tile into the free cell beside it, by tap or by way, and nothing else', () => {
  expect(moveSlideTile(NEARLY, 8)).toMatchObject({
    moved: true,
    from: 8,
    to: 7,
    tileValue: 8,
    tileDirection: 'left',
    blankDirection: 'right',
  })
  expect(moveSlideTile(NEARLY, 0)).toMatchObject({ moved: false, from: 0, to: 7, tileValue: 1, tileDirection: '' })
  for (const index of [9, -1, 1.5]) expect(moveSlideTile(NEARLY, index)).toMatchObject({ moved: false, from: index, to: -1 })
  expect(moveSlideBlank(NEARLY, 'up')).toMatchObject({ moved: true, from: 4, to: 7, tileDirection: 'down' })
  expect(moveSlideBlank(NEARLY, 'down')).toMatchObject({ moved: false, from: -1, to: 7, blankDirection: 'down' })
  expect(() => moveSlideBlank(NEARLY, 'round' as 'up')).toThrow('不支持的数字华容道方向: round')
})

it('points at the last move, and ends when all are in order', () => {
  const state = stateOf()
  expect(findSlideHint(state)).toMatchObject({ tileIndex: 8, value: 8, improvement: 1, placesTile: true })
  const { state: won, completed } = applySlideMove(state, 8)
  expect([completed, won.status, won.reason, won.moves, won.correctTiles]).toEqual([true, 'won', 'solved', 1, 8])
  expect(findSlideHint(won)).toBeUndefined()
  expect(applySlideMove(won, 7)).toMatchObject({ moved: false, completed: true })
})

it('leads to the end with its hints, and never back', () => {
  for (const { id } of SLIDE_PUZZLE_PRESETS) {
    let state = createSlidePuzzleState(id, seededRandom(2, 1))
    for (let hints = 0; hints < 300 && state.status === 'playing'; hints++) ({ state } = applySlideMove(state, findSlideHint(state)!.index))
    expect([id, state.status]).toEqual([id, 'won'])
  }
})

it('deals boards that are mixed, and can be solved', () => {
  const random = seededRandom(7, 1)
  for (const id of ['easy', 'medium', 'hard', 'expert']) {
    const { size } = slidePresetOf(id)
    for (let deal = 0; deal < 500; deal++) {
      const { board, status, correctTiles } = createSlidePuzzleState(id, random)
      const cells = board.flat()
      // Each move swaps two cells and changes the colour of the free one's square: so the two always keep step.
      let swaps = 0
      for (let cell = 0; cell < cells.length; cell++)
        while (cells[cell] !== (cell + 1) % cells.length) {
          const home = (cells[cell]! + cells.length - 1) % cells.length
          ;[cells[cell], cells[home]] = [cells[home]!, cells[cell]!]
          swaps++
        }
      const free = board.flat().indexOf(0)
      const steps = 2 * (size - 1) - Math.floor(free / size) - (free % size)
      expect([status, swaps % 2, correctTiles < size * size - 1]).toEqual(['playing', steps % 2, true])
    }
  }
})

it.each([
  [
    'the bonuses of a steady round',
    { moves: 40 },
    { elapsedSeconds: 200, hintsUsed: 1 },
    { score: 1050, move_bonus: 100, time_bonus: 300, stars: 2 },
  ],
  ['few moves up to a limit', { moves: 20 }, { elapsedSeconds: 300 }, { score: 1020, move_bonus: 300, stars: 2 }],
  ['no bonus for many moves', { moves: 63 }, { elapsedSeconds: 300 }, { score: 720, move_bonus: 0, stars: 1 }],
  ['three stars', { moves: 46 }, { elapsedSeconds: 195 }, { stars: 3 }],
  ['the tiles in place of a lost round', { status: 'playing', correctTiles: 9 }, { elapsedSeconds: 300 }, { score: 180, stars: 0 }],
] as const)('counts %s', (_, state, round, expected) => {
  const played = stateOf({ difficulty: 'medium', referenceMoves: 40, status: 'won', ...state })
  expect(scoreSlideRound({ state: played, ...round })).toMatchObject(expected)
})
