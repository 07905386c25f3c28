/*
 * Checks dealt boards, light, hints and results through the exported functions of the rules.
 * Boards come from seeded random numbers, so a failing deal can be repeated. The hint tests start
 * from a solved board and turn single tiles, so that just those lie wrong.
 */
import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { PIPE_PRESETS } from './levels'
import { computePipeResult, findEnergizedTiles, findPipeHint, generatePipePuzzle, isSolved, rotateTile, type PipePuzzle } from './rules'

/**
 * Sets the rotation outright instead of adding to it, and leaves the given puzzle unchanged.
 */
const turn = (puzzle: PipePuzzle, index: number, rotation: number): PipePuzzle => ({
  ...puzzle,
  tiles: puzzle.tiles.map((tile, i) => (i === index ? { ...tile, rotation } : tile)),
})
const solvedOf = (puzzle: PipePuzzle) => ({ ...puzzle, tiles: puzzle.tiles.map((tile) => ({ ...tile, rotation: 0 })) })

it.each(PIPE_PRESETS)('deals boards of the difficulty $id that as many taps solve as are counted', ({ id, size }) => {
  const random = seededRandom(11, 1)
  for (let deal = 0; deal < 500; deal++) {
    let puzzle = generatePipePuzzle(id, random)
    expect([isSolved(puzzle), puzzle.reference_rotations >= size]).toEqual([false, true])
    expect([puzzle.solution_path[0], puzzle.solution_path.at(-1)]).toEqual([0, size * size - 1])
    let taps = 0
    // Only clockwise taps are played. The counts agree as long as no tile is dealt at rotation 1,
    // which needs 3 taps but adds 1 to `reference_rotations`.
    for (const { index, turns } of puzzle.solution_actions) for (let i = 0; i < turns; i++, taps++) puzzle = rotateTile(puzzle, index, 'cw')
    expect([isSolved(puzzle), taps]).toEqual([true, puzzle.reference_rotations])
  }
})

it('never turns the ends, and lights only what is joined to the source', () => {
  const puzzle = generatePipePuzzle('easy', seededRandom(2, 1))
  // On a side of 4, tile 0 is the source, 15 the sink, and 99 lies off the board.
  expect([rotateTile(puzzle, 0, 'cw').tiles, rotateTile(puzzle, 15, 'cw').tiles, rotateTile(puzzle, 99, 'cw').tiles]).toEqual(
    Array(3).fill(puzzle.tiles),
  )
  const lit = findEnergizedTiles(puzzle)
  expect([lit[0], lit.length < 16]).toEqual([0, true])
  expect(findEnergizedTiles(solvedOf(puzzle))).toHaveLength(16)
  expect(findEnergizedTiles({ ...puzzle, tiles: [] })).toEqual([])
})

it('hints at a pipe on the way first, the shorter way round, and never at one that lies right', () => {
  const solved = solvedOf(generatePipePuzzle('medium', seededRandom(4, 1)))
  expect(findPipeHint(solved)).toBeUndefined()
  const isBent = (index: number) => ![5, 10, 15].includes(solved.tiles[index]!.openings) && !solved.tiles[index]!.fixed
  // Sorted by index, because the hint takes the lowest wrong tile on the way, not the one nearest
  // the source.
  const onWay = solved.solution_path.filter(isBent).sort((a, b) => a - b)[0]!
  const aside = solved.tiles.findIndex((_, index) => isBent(index) && !solved.solution_path.includes(index))
  for (const [rotation, direction, turns] of [
    [1, 'ccw', 1],
    [2, 'cw', 2],
    [3, 'cw', 1],
  ] as const)
    expect(findPipeHint(turn(turn(solved, aside, 2), onWay, rotation))).toMatchObject({ index: onWay, direction, turns })
  // Half a turn leaves a straight pipe as it was, so the hint must go to the tile aside.
  const straight = solved.tiles.findIndex(({ openings, fixed }) => !fixed && (openings === 5 || openings === 10))
  expect(findPipeHint(turn(turn(solved, aside, 3), straight, 2))).toMatchObject({ index: aside })
  // One tap more turns it right, however it was turned before.
  expect(findPipeHint(turn(solved, straight, 1))).toMatchObject({ index: straight, direction: 'cw', turns: 1 })
})

// Easy has a base of 600 and 90 seconds. After 45 seconds half of the 180 is left: 690. 13 taps,
// 10 + 3, are the last that earn two stars; 14 give 1 - 0.08 × 0.4 = 0.968, shown as 97.
it.each([
  [10, 0, { stars: 3, score: 780, time_bonus: 180, efficiency: 100 }],
  [10, 45, { stars: 3, score: 690, time_bonus: 90 }],
  [10, 70, { stars: 2 }],
  [13, 0, { stars: 2, rotation_delta: 3 }],
  [14, 0, { stars: 1, efficiency: 97 }],
  [200, 90, { score: 300, efficiency: 50 }],
])('counts %i taps in %i seconds, where 10 would do', (rotations, elapsedSeconds, expected) => {
  const round = { difficultyId: 'easy', rotations, referenceRotations: 10, elapsedSeconds }
  expect(computePipeResult({ ...round, hintsUsed: 0 })).toMatchObject(expected)
  expect(computePipeResult({ ...round, hintsUsed: 20 }).score).toBe(100)
})
