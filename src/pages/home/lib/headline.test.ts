import { beforeEach, expect, it, vi } from 'vitest'
import './texts'
import { greetingOf, headlineOf, UNKNOWN_STANDING, type Standing } from './headline'
import { useVisits } from './useVisits'

const MINUTE = 60_000
const NOW = Date.parse('2026-03-10T09:00:00+08:00')
beforeEach(() => void vi.useFakeTimers({ now: NOW }))

const calm: Standing = { ...UNKNOWN_STANDING, day: 5 }

it.each<[Partial<Standing>, string]>([
  [{ absence: { days: 1, gained: 60 }, signinEggs: 40, isBonusDay: true }, '又多了 60 枚金蛋'],
  [{ signinEggs: 40, isBonusDay: true, stepEggs: 80 }, '第 5 天，签到得 40 枚'],
  [{ signinEggs: 10, stepEggs: 80 }, '还有 80 枚新人金蛋'],
  [{ signinEggs: 10, tasks: 3 }, '今天是连续第 5 天'],
  [{ signinEggs: 10, day: 1 }, '签到，先拿 10 枚'],
  [{ earnedToday: 25, tasks: 3 }, '今天攒了 25 枚'],
  [{}, '今天也来攒金蛋'],
])('says of %o what matters most', (standing, line) => {
  expect(headlineOf({ ...calm, ...standing })).toBe(line)
})

it('knows what came while the member was away, and nothing of another one', () => {
  let member = '1'
  const { absence, noteVisit } = useVisits(() => member)
  noteVisit(100, NOW)
  noteVisit(130, NOW + 20 * MINUTE)
  expect(absence.value).toEqual({ days: 0, gained: 0 })
  noteVisit(190, NOW + 4 * 24 * 60 * MINUTE)
  expect(absence.value).toEqual({ days: 4, gained: 60 })
  expect(greetingOf({ name: '小满', hour: 9, absence: absence.value })).toBe('4 天没见，小满')
  member = '2'
  noteVisit(900, NOW + 9 * 24 * 60 * MINUTE)
  expect(absence.value).toEqual({ days: 0, gained: 0 })
})
