/*
 * Feeds hand-made answers to readLadder, in the order levels, own level, dashboard, and checks the
 * ladder it builds. That ladder, or a level of it, then goes on to goalsOf, progressOf and
 * privilegesOf, so a change in how answers are read can show up in those cases too. Each case
 * makes its own data and none relies on another.
 */
import { expect, it } from 'vitest'
import { goalsOf, levelAt, plainCount, privilegesOf, progressOf, readLadder } from './ladder'

it('reads the level from its own answer first, then from the figures', () => {
  const figures = { basic_info: { daren_level: 5, is_daren: true } }
  expect(readLadder({}, { level: 3 }, figures)).toMatchObject({ level: 3, isCreator: true })
  // An own level of 0 settles nothing, so the dashboard's 5 counts, and its is_daren of 1 makes a
  // creator.
  expect(readLadder({}, { data: { level: 0, is_daren: 0 } }, { data: figures })).toMatchObject({ level: 5, isCreator: true })
  expect(readLadder(undefined, undefined, undefined)).toMatchObject({ level: 0, isCreator: false, levels: [] })
})

it('numbers levels by their place only where they have no number', () => {
  const levelsOf = (levels: object[]) => readLadder({ levels }, {}, {}).levels.map(({ level }) => level)
  // The first list lacks a level 1, but each entry has its number and keeps it; in the second, the
  // entry without one takes 1 from its place.
  expect([levelsOf([{ level: 2 }, { level: 3 }]), levelsOf([{}, { level: 4 }])]).toEqual([
    [2, 3],
    [1, 4],
  ])
})

it('lets the last answer that knows decide about withdrawals', () => {
  const open = (...answers: Parameters<typeof readLadder>) => readLadder(...answers).canWithdraw
  expect(open({ withdraw_enabled: true }, {}, {})).toBe(true)
  expect(open({ withdraw_enabled: true }, { withdraw_enabled: false }, {})).toBe(false)
  // Only a real `true` opens withdrawals, not 1. Below, a key that is present but undefined is a
  // no and overrules the earlier yes.
  expect(open({}, {}, { income: { withdraw_enabled: 1 } })).toBe(false)
  expect(open({ withdraw_enabled: true }, {}, { income: { withdraw_enabled: undefined } })).toBe(false)
})

it('counts what is missing to the next level, and knows the end of the ladder', () => {
  const levels = [{ level: 1 }, { level: 2, requirements: { min_fans: 1000, min_total_likes: 5000 } }, { level: 4, requirements: {} }]
  const ladder = readLadder({ levels }, { level: 1 }, { fans_count: 1200, content: { like_count: 3000 } })
  const goals = goalsOf(ladder)
  // Level 2 asks for 1000 fans and 5000 likes; 1200 and 3000 leave 0 and 2000 missing. Posts are
  // not asked for, so two of three goals are met.
  expect([goals.map(({ gap }) => gap), progressOf(goals), plainCount(goals[2]!.gap)]).toEqual([[0, 0, 2000], 67, '2k'])
  // There is no level 3 between 2 and 4, hence no goals.
  expect(goalsOf({ ...ladder, level: 2 })).toEqual([])
  const figures = { totalFans: 9000, fans_count: 300, content: { publishCount: 90, publish_count: 4 } }
  expect(readLadder({}, {}, figures)).toMatchObject({ fans: 300, contents: 4 })
})

it('hides what concerns withdrawals while they are closed', () => {
  const level = { benefits: { withdraw_limit: 200 }, daily_withdraw_limit: 500 }
  expect([privilegesOf(level, false), privilegesOf(level, true)].map(({ length }) => length)).toEqual([1, 3])
  expect(privilegesOf(level, false)[0]!.value).toBe('×1')
  expect(privilegesOf({ ...level, daily_withdraw_limit: 99.5 }, true).at(-1)!.value).toBe('¥99.50')
})

it('reads levels whose numbers are texts, and which bring nothing besides', () => {
  const levels = [
    { level: '1', benefits: null },
    { level: '2', brand_cooperation: '1', requirements: { min_fans: '1,000' } },
  ] as never[]
  const ladder = readLadder({ levels }, { level: 1 }, {})
  // The first level has its commission alone, the second cooperation as well, though its "1" came
  // as a text.
  expect([levelAt(ladder, 2)?.requirements?.min_fans, ...ladder.levels.map((level) => privilegesOf(level, true).length)]).toEqual([
    1000, 1, 2,
  ])
})
