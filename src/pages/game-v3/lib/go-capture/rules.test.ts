import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { serveRounds, settled } from '@tests/game-rounds'
import { openModel } from '@tests/open-page'
import { GO_CAPTURE_DIFFICULTIES, goCaptureLevelOf } from './levels'
import { goCaptureBestHint, goCaptureGenerate, goCaptureGroup, goCapturePlace, goCaptureScore, type GoBoard, type Point } from './rules'
import { useGoCapture } from './useGoCapture'

const boardOf = (...rows: string[]): GoBoard => rows.map((row) => [...row].map((stone) => '.xo'.indexOf(stone)))

it('takes whole chains, refuses stones without a liberty, and stops two stones from taking each other for ever', () => {
  const chain = boardOf('.xx..', 'xoo..', '.xx..')
  expect(goCaptureGroup(chain, 1, 1)).toMatchObject({ player: 2, stones: [{}, {}], liberties: [{ row: 1, col: 3 }] })
  expect(goCapturePlace(chain, 1, 3)).toMatchObject({ captureCount: 2, koPoint: undefined })
  expect(goCapturePlace(boardOf('.o.', 'o..', '...'), 0, 0)).toMatchObject({ reason: 'suicide' })
  // The stone takes its liberty from what it captures.
  expect(goCapturePlace(boardOf('.ox', 'ox.', 'x..'), 0, 0)).toMatchObject({ valid: true, captureCount: 2 })

  const ko = goCapturePlace(boardOf('.xo.', 'xo.o', '.xo.'), 1, 2)
  if (!ko.valid) throw new Error(ko.reason)
  expect(ko.koPoint).toEqual({ row: 1, col: 1 })
  expect(goCapturePlace(ko.board, 1, 1, 2, ko.koPoint)).toMatchObject({ reason: 'ko' })
  expect(goCapturePlace(ko.board, 1, 1, 2)).toMatchObject({ captures: [{ row: 1, col: 2 }] })
  expect([goCapturePlace(ko.board, 1, 2), goCapturePlace(ko.board, 3, 0)]).toMatchObject([{ reason: 'occupied' }, { reason: 'outside' }])
})

it.each(GO_CAPTURE_DIFFICULTIES)(
  'deals lessons of the difficulty $id that their solution and the best hint solve',
  ({ id, captureGoal }) => {
    const places = new Set<string>()
    for (let seed = 0; seed < 100; seed++) {
      const { board: dealt, solution, targetGroup } = goCaptureGenerate(id, `deal ${seed}`)
      const [first, second] = targetGroup as [Point, Point]
      places.add(`${first.row} ${first.col} ${second.row === first.row}`)
      expect(goCaptureGroup(dealt, first.row, first.col).liberties).toEqual(expect.arrayContaining(solution))
      let board = dealt
      for (let stones = 0; stones < solution.length; stones++) {
        const { row, col } = goCaptureBestHint(board, 1, captureGoal)!
        const placement = goCapturePlace(board, row, col)
        if (placement.valid) board = placement.board
      }
      expect([seed, board[first.row]![first.col]]).toEqual([seed, 0])
    }
    expect(places.size).toBeGreaterThan(15)
    expect(goCaptureGenerate(id, 'same')).toEqual(goCaptureGenerate(id, 'same'))
  },
)

it.each([
  [3, 1, 20, 4, true, Math.round((1560 + 360 + 900 + 500) * 1.2)],
  [0, 8, 20, 0, false, 0],
  [1, 5, 20, 1, false, Math.round((520 + 90 - 36) * 1.2)],
])('scores %i stones taken by %i', (captures, moves, elapsed, hints, won, score) =>
  expect(goCaptureScore(goCaptureLevelOf('normal'), captures, moves, elapsed, hints, won)).toBe(score),
)

serveRounds()

it('gives back a move with the hint that came after it, and is lost when the stones are used up', async () => {
  const { model: game } = await openModel(useGoCapture)
  game.choose('easy')
  await game.play()
  /** Stones that take nothing. */
  const waste = () => {
    const { board } = game.lesson.value
    const points = board.flatMap((line, row) => line.map((_, col) => ({ row, col })))
    const isIdle = ({ row, col }: Point) => {
      const placement = goCapturePlace(board, row, col)
      return placement.valid && !placement.captureCount
    }
    game.tap(points.find(isIdle)!)
  }
  waste()
  game.showHint()
  game.undo()
  expect(game.lesson.value).toMatchObject({ hints: 5, moves: [] })
  for (let stones = 0; stones < 6; stones++) waste()
  await flushPromises()
  expect(settled()).toMatchObject([{ result: 'out_of_moves', captures: 0, event_count: 6 }])

  await game.play()
  game.showHint()
  vi.advanceTimersByTime(10_000)
  game.tap(game.puzzle.value.solution[0]!)
  await flushPromises()
  expect([game.phase.value, game.score.value]).toEqual(['over', 1040 + 360 + 900 + 400])
  expect(settled()[1]).toMatchObject({ result: 'win', captures: 2, score: 2700, duration_seconds: 10, moves: [{ captures: 2 }] })
})
