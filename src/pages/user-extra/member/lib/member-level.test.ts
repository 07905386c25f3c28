/*
 * Checks how the server's answers about a member become one summary, and what loading does when a
 * request fails. The first cases hand answers straight to the pure functions, with a ladder whose
 * rows are out of order. The last one goes through `useMemberLevel` with stubbed routes and loads
 * twice on the same instance, so its second half relies on the summary that the first load left
 * behind.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import { buildMemberLevelSummary, countPrivileges, levelDisplayTarget } from './member-level'
import { useMemberLevel } from './useMemberLevel'

/**
 * Privileges are counted by their keys, whatever their values: level 3 has three although one is
 * 0, and the array of level 2 counts as one.
 */
const LADDER = [
  { level: 3, min_points: 5000, privileges: { sign_bonus: 1, service_level: 0, free_shipping: 1 } },
  { level: 1, min_points: 0, max_points: 1000 },
  { level: 2, min_points: 1000, max_points: 5000, privileges: ['x'] as object },
]

// Growth of 2000 between 1000 and 5000 is a quarter of the way, with 3000 to go. The 5000 comes
// from the ladder, as the next level only gives its number.
it('works out progress and what is missing when the server does not say', () => {
  const summary = buildMemberLevelSummary(
    { data: { current_level: { level: 2, growth_min: 1000 }, next_level: { value: 3 }, current_growth: '2000' } },
    { data: { levels: LADDER } },
  )
  expect(summary).toMatchObject({
    levelValue: 2,
    levelName: 'V2',
    nextMin: 5000,
    nextLevelName: 'V3',
    progress: 25,
    remaining: 3000,
    isMax: false,
    currentMax: 5000,
  })
  expect(summary.levels.map(({ value, status }) => [value, status])).toEqual([
    [1, 'completed'],
    [2, 'current'],
    [3, 'locked'],
  ])
  expect(countPrivileges(summary.levels)).toEqual({ unlocked: 1, total: 3 })
  expect(levelDisplayTarget(summary)).toBe(5000)
})

const next = { growth_min: 3000 }
// A next level that starts no higher than the own one means the top, whatever progress the server
// sends. Null progress is worked out (1500 of 3000 is 50), while "abc" reads as 0. Growth of 200
// below a start of 1000 would be -40 percent and is held at 0.
it.each([
  [{}, { levelName: 'V1', progress: 100, remaining: 0, isMax: true, currentMax: null }],
  [
    { current_level: { growth_min: 1000 }, next_level: { growth_min: 1000 }, current_growth: 1200, upgrade_progress: 5 },
    { progress: 100, isMax: true },
  ],
  [
    { next_level: next, upgrade_progress: 150 },
    { progress: 100, isMax: false },
  ],
  [{ next_level: next, upgrade_progress: 'abc' }, { progress: 0 }],
  [{ next_level: next, upgrade_progress: null, current_growth: 1500 }, { progress: 50 }],
  [
    { current_level: { growth_min: 1000, growth_max: 0 }, next_level: next, current_growth: 200 },
    { progress: 0, remaining: 2800, currentMax: 0 },
  ],
])('reads %j', (answer, expected) => {
  expect(buildMemberLevelSummary(answer)).toMatchObject(expected)
})

// The null row keeps its place, so it becomes the third level.
it('numbers nameless levels in their order', () => {
  expect(buildMemberLevelSummary({}, [{}, { name: '银' }, null]).levels.map(({ value, name, status }) => [value, name, status])).toEqual([
    [1, 'V1', 'locked'],
    [2, '银', 'locked'],
    [3, 'V3', 'locked'],
  ])
})

it('loads although the server cannot work the level out anew, and keeps what it has when a load fails', async () => {
  // `load` asks for the refresh only when there is a token.
  saveSession('token', {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  platform.api({
    'POST /user/level/refresh': fail(500, 'busy'),
    'GET /user/level': { current_level: { value: 2 } },
    'GET /user/levels': { list: LADDER },
  })
  const { load, summary, isLoaded, error, loading } = useMemberLevel()
  await load()
  expect([summary.value.levelValue, isLoaded.value]).toEqual([2, true])

  // One failed answer rejects the whole load before the summary is replaced.
  platform.api({ 'GET /user/levels': fail(30001, '歇一会儿') })
  await expect(load()).rejects.toMatchObject({ message: '歇一会儿' })
  await flushPromises()
  expect([summary.value.levelValue, error.value, loading.value]).toEqual([2, '歇一会儿', false])
})
