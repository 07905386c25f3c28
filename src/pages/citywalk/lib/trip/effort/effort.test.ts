/*
 * Checks the effort, pace and time window of a trip with small plans made by hand. `legs` makes
 * stops on foot from bare distances, so each case shows only the numbers that matter.
 */
import { expect, it } from 'vitest'
import type { TripDay, TripItem, TripPlan } from '@/api/modules/trip'
import { effortOf, hardestOf, legsOf, paceText, speedOf, windowText } from './effort'

const legs = (...metres: number[]): Partial<TripItem>[] => metres.map((distance_m) => ({ distance_m, transit_mode: 'walk' }))

it.each([
  [[3049], 3, 0],
  [[3050], 3.1, 1],
  [[7000, 49], 7, 1],
  [[7050], 7.1, 2],
  [[], 0, 0],
])('ranks %o m as %d km, level %d', (metres, km, level) => expect(effortOf(legs(...metres))).toMatchObject({ km, level }))

it('goes by the hardest day', () => {
  const day = (...metres: number[]) => ({ items: legs(...metres) }) as TripDay
  // Three days of 2.5 km stay at level 0 though they add up to 7.5, and of equal days the first is
  // named.
  const found = [[day(2500), day(2500), day(2500)], [day(100), day(4000)], undefined].map(hardestOf)
  expect(found.map(({ level, number }) => [level, number])).toEqual([
    [0, 1],
    [1, 2],
    [0, 1],
  ])
})

it('counts rides as distance only', () => {
  const stops: Partial<TripItem>[] = [...legs(0, 4500), { distance_m: 9000, transit_mode: 'metro', kind: 'mall' }]
  // 4500 m at 75 m a minute make 60 minutes; the 9000 m by metro count only towards the 13.5 km.
  expect(effortOf(stops)).toEqual({ km: 13.5, minutes: 60, stops: 3, longest: 4500, indoor: 1, level: 1 })
  // A later day begins with the way from where the night was spent.
  expect([stops, legs(900, 50)].map((day) => legsOf(day as TripItem[])[0]?.metres)).toEqual([4500, 900])
})

it('trusts a measured pace only when enough was measured, and knows the month of the trip', () => {
  const pace_history = { insufficient: true, samples: 1, avg_kmh: 6, used_kmh: 5.7, note: '再走两段就知道你的配速' }
  const plan: Partial<TripPlan> = { pace: 'slow', pace_history, start_date: '2024-10-03' }
  expect([speedOf(plan), paceText(plan)]).toEqual([3, pace_history.note])
  expect(speedOf({ ...plan, pace_history: { ...pace_history, insufficient: false } })).toBe(5.7)
  // The end is the hour of the sunset less one, at half past: 18:30 gives 17:30, and 17:10 gives
  // 16:30.
  expect(windowText(plan)).toBe('建议 17:30 前结束户外段（10 月华南日落约 18:30）')
  expect(windowText({ ...plan, city: '上海' })).toBe('建议 16:30 前结束户外段（10 月华东日落约 17:10）')
  expect(windowText({ start_date: '2024-07-01', city: '广州' })).toBe('建议 18:30 前结束户外段（7 月华南日落约 19:10）')
})
