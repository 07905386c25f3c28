/*
 * Plays whole rounds through the rules and checks deals, placement, scoring, the step limit, the
 * summary and the mapping of touches. Most rounds start from `createTidyRound` and are driven by
 * two helpers: one places things where the packing had them, the other makes attempts that must
 * fail. Both pass each new state on to the next call. The expected numbers depend on the fixed
 * deal of the first luggage level, so a change to seeds, random draws or level rows shows up here.
 */
import { describe, expect, it } from 'vitest'
import { checkTidyPlacement, tidyShapeBounds } from './board'
import { TIDY_LEVELS } from './levels'
import {
  createTidyRound,
  findTidySolutionCell,
  mapTouchToTidyCell,
  placeTidyItem,
  spendTidyStep,
  summarizeTidyRound,
  type TidyRoundState,
} from './rules'
import { TIDY_SCENE_ORDER, TIDY_SHAPES } from './scenes'

/**
 * Plays the first `count` things of the tray at their packed places. The ids are taken from the
 * tray at the start, so its shrinking on the way skips none.
 */
const solve = (state: TidyRoundState, count = Infinity) =>
  state.tray.slice(0, count).reduce((now, id) => {
    const { r, c } = findTidySolutionCell(now, id)!
    return placeTidyItem(now, id, r, c).state
  }, state)
/** A place outside, which no thing fits. */
const miss = (state: TidyRoundState, times = 1): TidyRoundState =>
  Array.from({ length: times }).reduce<TidyRoundState>((now) => placeTidyItem(now, now.tray[0]!, -9, 0).state, state)

describe('deals', () => {
  it.each(TIDY_SCENE_ORDER)('levels for %s that their own packing solves, in sorting ones band by band', (sceneId) => {
    let most = 0
    for (const { index, fillCap, zoneCount } of TIDY_LEVELS[sceneId]) {
      const start = createTidyRound({ sceneId, levelIndex: index })
      const { cleared, wrongCount, tray } = solve(start)
      // Each thing must go in at the first try, which proves that the packing obeys the same
      // walls, bands and bounds as the player.
      expect([cleared, wrongCount, tray, start.zones.length]).toEqual([true, 0, [], zoneCount])
      expect(start.items.length).toBeGreaterThanOrEqual(Math.min(4, fillCap))
      // No miss and the whole time left: the best result that this way of playing can give for the
      // level.
      most = Math.max(most, summarizeTidyRound(solve(start), { remainingSeconds: start.plan.time }).score)
    }
    // The server accepts no more.
    expect(most).toBeLessThanOrEqual(1220)
  })

  it('the same board for a level each time', () => {
    const first = createTidyRound({ sceneId: 'luggage' })
    // Seven things and a slack of 4 make the 11 steps.
    expect(first).toMatchObject({ walls: ['5:0', '5:3'], stepsTotal: 11, levelIndex: 0 })
    expect(first.items.map(({ cells }) => cells.length)).toEqual([2, 2, 2, 2, 2, 2, 2])
    // A negative index is taken as 0, and index 20 of 20 levels comes round to the first plan.
    expect(createTidyRound({ sceneId: 'luggage', levelIndex: -3 })).toEqual(first)
    expect(createTidyRound({ sceneId: 'luggage', levelIndex: 20 }).plan.id).toBe('luggage-01')

    const sorting = createTidyRound({ sceneId: 'luggage', levelIndex: 7 })
    // Six things and a slack of 5 make 11 steps here.
    expect([sorting.walls.length, sorting.items.length, sorting.stepsTotal]).toEqual([4, 6, 11])
    expect(sorting.zones).toMatchObject([
      { id: 'luggage-z1', top: 0, bottom: 2, categories: ['gear'] },
      { id: 'luggage-z2', top: 3, bottom: 5, categories: ['care'] },
    ])
  })

  it('nothing for a place that does not exist', () => expect(() => createTidyRound({ sceneId: 'attic' })).toThrow('未知场景: attic'))
})

it.each([
  ['duo_h', 0, 5, 'out_of_bounds', ['0:5']],
  ['duo_h', 0, 0, 'wall', ['0:0', '0:1']],
  ['duo_v', 0, 2, 'occupied', ['0:2']],
  ['duo_v', 2, 3, 'zone_span', ['2:3', '3:3']],
  ['duo_h', 4, 0, 'zone_mismatch', ['4:0', '4:1']],
  ['duo_v', 5, 0, 'zone_missing', ['5:0']],
  ['duo_h', 1, 0, 'ok', ['1:0', '1:1']],
])('%s at %i:%i is %s', (shapeId, r, c, reason, cells) => {
  // The bands end at row 4 while the board has 7 rows, so a thing in row 5 finds no band.
  const zone = { id: '', index: 0, color: '', nameKey: 'itemGeneric' as const }
  const zones = [
    { ...zone, top: 0, bottom: 2, categories: ['gear'] },
    { ...zone, top: 3, bottom: 4, categories: ['care'] },
  ]
  const board = { cols: 6, rows: 7, wallSet: new Set(['0:1']), zones }
  const item = { cells: TIDY_SHAPES[shapeId]!.cells, category: 'gear' }
  // The listed cells show where the test stopped: a cell outside is not listed, a wall or a taken
  // cell is the last one.
  expect(checkTidyPlacement(board, new Map([['0:2', 'x']]), item, r, c)).toMatchObject({ reason, cells })
})

it('pays more for each thing that fits at once, and takes points and the combo for one that does not', () => {
  const start = createTidyRound({ sceneId: 'luggage' })
  // The first thing of two cells brings 50, the second 50 + 8.
  expect(solve(start, 2)).toMatchObject({ score: 50 + 58, combo: 2 })
  // Seven things bring 350, and the combo adds 8 * 20 = 160, since its bonus stops growing at the
  // sixth.
  expect(solve(start)).toMatchObject({ score: 7 * 50 + 8 * (1 + 2 + 3 + 4 + 5 + 5), bestCombo: 7, stepsLeft: 4 })
  const poor = { ...start, score: 10 }
  expect(placeTidyItem(poor, start.tray[0]!, -1, 0).event).toMatchObject({ type: 'rejected', points: -10, reason: 'out_of_bounds' })
  // 108 falls to 93 by the miss, which also ends the combo, so the next thing brings a plain 50.
  expect(solve(miss(solve(start, 2)), 1)).toMatchObject({ score: 108 - 15 + 50, combo: 1, wrongCount: 1, attempts: 4 })
  expect(placeTidyItem(solve(start, 1), start.tray[0]!, 0, 0).event).toMatchObject({ type: 'ignored', reason: 'unknown_item' })
})

it('ends when the steps are used up, unless the last one empties the tray', () => {
  const start = createTidyRound({ sceneId: 'luggage' })
  // Four misses leave 7 of 11 steps, just enough for seven things.
  expect(solve(miss(start, 4))).toMatchObject({ cleared: true, stepsLeft: 0, failedReason: '' })
  // Five misses leave 6 steps: the sixth thing uses up the last one, and the seventh is ignored.
  const lost = solve(miss(start, 5))
  expect(lost).toMatchObject({ cleared: false, failedReason: 'step_limit' })
  expect(placeTidyItem(lost, lost.tray[0]!, 0, 0).event.type).toBe('ignored')
  expect(spendTidyStep({ ...start, stepsLeft: 1 })).toMatchObject({ stepsLeft: 0, failedReason: 'step_limit' })
  // `toBe` asks for the very same object, not an equal copy.
  expect(spendTidyStep(lost)).toBe(lost)
})

it.each([
  [0, 248, 3],
  [1, 168, 2],
  [2, 168, 2],
  [3, 168, 1],
])('sums up a cleared round with %i wrong attempts', (wrongCount, bonus, stars) => {
  // 3 * 50 seconds and 6 * 3 steps give 168; a round without a miss gets 80 more.
  const cleared = { ...createTidyRound({ sceneId: 'luggage' }), cleared: true, stepsLeft: 3, score: 400, wrongCount }
  expect(summarizeTidyRound(cleared, { remainingSeconds: 50.9 })).toMatchObject({
    bonus,
    stars,
    score: 400 + bonus,
    stepsUsed: 8,
    timeLeft: 50,
  })
  expect(summarizeTidyRound({ ...cleared, cleared: false }, { remainingSeconds: 50 })).toMatchObject({ bonus: 0, stars: 0, score: 400 })
})

it('keeps the held cell under the finger, and takes a finger that is one cell off', () => {
  // Cells of 40 px, so a finger may be up to 40 px outside: x = -25 still counts, as the limit is
  // -30, and x = -35 does not.
  const grid = { left: 10, top: 20, width: 240, height: 240, rows: 6, cols: 6 }
  expect(mapTouchToTidyCell({ grabbedR: 0, grabbedC: 1 }, 10 + 100, 20 + 60, grid)).toMatchObject({ anchorR: 1, anchorC: 1, inBoard: true })
  expect(mapTouchToTidyCell({ grabbedR: 0, grabbedC: 0 }, -25, 40, grid)).toMatchObject({ anchorC: -1, inBoard: true })
  expect(mapTouchToTidyCell({ grabbedR: 0, grabbedC: 0 }, -35, 40, grid)?.inBoard).toBe(false)
  expect(mapTouchToTidyCell({ grabbedR: 0, grabbedC: 0 }, 0, 0, { ...grid, width: 0 })).toBeUndefined()
})

it('measures shapes by what they span', () => {
  expect(tidyShapeBounds(TIDY_SHAPES.quad_s!)).toEqual({ height: 2, width: 3, minR: 0, minC: 0 })
  // Without its own case an empty shape would give infinite bounds, as `Math.min()` of nothing is
  // Infinity.
  expect(tidyShapeBounds({ cells: [] })).toEqual({ height: 0, width: 0, minR: 0, minC: 0 })
})
