/*
 * Drives the one-tap rules by hand, with time passing only through the steps or through `elapsed`
 * set directly. Single levels are tested for grading, misses and the basket, whole runs for
 * points, retries and the order of events. The numbers come from the table of levels, so a change
 * there has to be followed here.
 */
import { expect, it } from 'vitest'
import { ONE_TAP_LEVELS, ONE_TAP_MOST } from './levels'
import {
  createOneTapRun,
  gradeOneTap,
  newOneTapLevel,
  startOneTapLevel,
  stepOneTapLevel,
  stepOneTapRun,
  summarizeOneTap,
  tapOneTapLevel,
  type OneTapLevelState,
} from './rules'

const levelOf = (id: string) => newOneTapLevel(ONE_TAP_LEVELS.findIndex((row) => row.id === id))
const tapAt = (level: OneTapLevelState, time: number) => {
  level.elapsed = time
  return tapOneTapLevel(level)
}
const types = (events: { type: string }[]) => events.map(({ type }) => type)

it('wins all ten levels with a tap on each beat, for all the points there are', () => {
  const run = createOneTapRun(7)
  const seen: string[] = []
  while (run.status === 'running') {
    seen.push(...types(stepOneTapRun(run, 1 / 30)))
    // The tap comes after the step that reaches the beat, so it is at most about a thirtieth of a
    // second late.
    if (run.level.elapsed >= run.level.next_at) tapOneTapLevel(run.level)
  }
  // 129 is the sum of all targets, one hit for each.
  expect(summarizeOneTap(run)).toMatchObject({ score: ONE_TAP_MOST, cleared_levels: 10, attempts: 0, event_count: 129 })
  expect(ONE_TAP_MOST).toBe(1560)
  // The first level is begun with the run itself, so only nine starts are seen.
  expect(seen).toEqual([...Array(9).fill('level_started'), 'run_finished'])
})

// The window of this level is 0.27, and its edge still hits.
it.each([
  [0, 'perfect'],
  [-0.0918, 'perfect'],
  [0.2, 'good'],
  [0.27, 'good'],
  [-0.3, 'miss'],
])('calls a tap %f seconds beside the beat %s', (delta, grade) => {
  const level = levelOf('charge_jump')
  level.elapsed = level.next_at + delta
  expect(gradeOneTap(level)).toBe(grade)
  tapOneTapLevel(level)
  // Whatever it was, the beat is used up.
  expect([level.phase_index, level.next_at, level.miss_count]).toEqual([1, 2.7, grade === 'miss' ? 1 : 0])
})

it('loses a level with its last miss or its last second, and begins it again', () => {
  const tower = levelOf('stack_tower')
  // More than six seconds without a tap: the second missed beat loses the level, and the steps
  // after it add nothing.
  const events = Array.from({ length: 200 }, () => stepOneTapLevel(tower, 1 / 30)).flat()
  expect(types(events)).toEqual(['miss', 'miss', 'level_lost'])
  expect(tower.end_reason).toBe('too_many_misses')

  const run = createOneTapRun(1000)
  Object.assign(run, { level_index: 4, attempts: 1, score: 500 })
  run.level = startOneTapLevel(run)
  // The step ends at 24.49, past the 24 seconds but before the beat at 24.5, so time alone loses
  // the level.
  Object.assign(run.level, { elapsed: 23.99, next_at: 24.5 })
  expect(stepOneTapRun(run, 0.5)).toMatchObject([{ reason: 'timeout' }, { type: 'level_retry', attempt: 2 }])
  expect(run).toMatchObject({ score: 500, level: { seed: 1478, elapsed: 0, mode: 'stack_tower' } })
})

it('moves the basket on with each hit, and loses that level with the first miss', () => {
  const level = levelOf('catch_item')
  expect(types(tapAt(level, 1))).toEqual(['hit'])
  expect(types(tapAt(level, 2.78))).toEqual(['hit'])
  expect(level.basket_col).toBe(2)
  // The third beat comes at 4.56, so a tap at 3 is far too early.
  expect(types(tapAt(level, 3))).toEqual(['miss', 'level_lost'])
})
