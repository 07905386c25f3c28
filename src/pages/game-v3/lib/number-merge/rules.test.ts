import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { applyMergeMove, computeMergeResult, createMergeState, findMergeHint, moveBoard, slideLine, type MergeState } from './rules'
import { layTiles, slideTiles } from './tiles'

const stateOf = (board: number[][], more: Partial<MergeState> = {}): MergeState => ({ ...createMergeState('easy'), board, ...more })
const FULL = [
  [2, 4, 2, 4],
  [4, 2, 4, 2],
  [2, 4, 2, 4],
]

it.each([
  [[2, 2, 2, 2], [4, 4, 0, 0], 8, 2],
  [[2, 2, 4, 0], [4, 4, 0, 0], 4, 1],
  [[4, 0, 4, 8], [8, 8, 0, 0], 8, 1],
  [[2, 4, 8, 16], [2, 4, 8, 16], 0, 0],
])('slides %j to %j', (values, line, scoreGain, mergedTiles) => {
  expect(slideLine(values)).toMatchObject({ line, scoreGain, mergedTiles, moved: String(values) !== String(line) })
})

it('moves a board each way, and lets a tile in only after a move', () => {
  const board = [
    [2, 0],
    [2, 4],
  ]
  const moved = (way: 'up') => moveBoard(board, way, { spawn: false }).board
  expect(['up', 'down', 'left', 'right'].map((way) => moved(way as 'up'))).toEqual([
    [
      [4, 4],
      [0, 0],
    ],
    [
      [0, 0],
      [4, 4],
    ],
    [
      [2, 0],
      [2, 4],
    ],
    [
      [0, 2],
      [2, 4],
    ],
  ])
  expect(moveBoard(board, 'left')).toMatchObject({ moved: false, board })
  expect(moveBoard(board, 'up', { random: () => 0.9, fourChance: 1 }).spawnedTile).toEqual({ row: 1, column: 1, value: 4 })
  expect(() => moveBoard(board, 'round' as 'up')).toThrow('不支持的数字合并方向: round')
})

it('is won by the target, even on a full board, and lost when nothing can move', () => {
  const won = applyMergeMove(stateOf([...FULL, [64, 64, 8, 2]]), 'left', () => 0)
  expect(won).toMatchObject({ won: true, lost: false, state: { status: 'won', reason: 'target', maxTile: 128, moves: 1, score: 128 } })
  expect(applyMergeMove(won.state, 'up')).toMatchObject({ moved: false, won: true })
  const lost = applyMergeMove(stateOf([...FULL, [8, 8, 32, 8]]), 'right', () => 0)
  expect(lost).toMatchObject({ won: false, lost: true, state: { reason: 'blocked' } })
})

it('hints at the way that scores most', () => {
  expect(
    findMergeHint(
      stateOf([
        [8, 0, 8, 0],
        [2, 0, 0, 0],
        [2, 0, 0, 0],
        [0, 0, 0, 0],
      ]),
    ),
  ).toMatchObject({ scoreGain: 16, emptyCells: 13 })
})

it.each([
  [90, 1, 2300, 2],
  [80, 0, 2400, 3],
  [180, 9, 2000, 1],
])('after %i seconds and %i hints a won round scores %i', (elapsedSeconds, hintsUsed, score, stars) => {
  const state = stateOf(FULL, { status: 'won', score: 2000 })
  expect(computeMergeResult({ state, difficultyId: 'medium', elapsedSeconds, hintsUsed, undosUsed: 0 })).toMatchObject({ score, stars })
  expect(
    computeMergeResult({ state: { ...state, status: 'lost' }, difficultyId: 'medium', elapsedSeconds, hintsUsed, undosUsed: 0 }),
  ).toMatchObject({
    score: 2000,
    stars: 0,
    time_bonus: 0,
  })
})

it('shows on each cell the number that the board holds, move after move', () => {
  const random = seededRandom(3, 1)
  let state = createMergeState('expert', random)
  let tiles = layTiles(state.board)
  for (let move = 0; state.status === 'playing' && move < 400; move++) {
    const outcome = applyMergeMove(state, findMergeHint(state)!.direction, random)
    tiles = slideTiles(tiles, outcome)
    state = outcome.state
    const shown = Array<number>(16).fill(0)
    for (const { cell, value } of tiles.filter(({ gone }) => !gone)) shown[cell]! += value
    expect(shown).toEqual(state.board.flat())
  }
})
