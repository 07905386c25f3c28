/*
 * Checks the pure functions behind the audience figures: merging an answer into samples, growth,
 * the main age band and regional shares. Expected numbers rest partly on the sample data, so
 * changing the samples can break these tests.
 */
import { expect, it } from 'vitest'
import { growthRate, mainAge, mergeAudience, regionShares, sampleAudience, sampleStatistics, sumOf } from './audience'

it('puts what the server knows in the place of samples, and nothing else', () => {
  const samples = sampleAudience()
  const { audience, real } = mergeAudience(samples, {
    profile: { totalFans: '7' },
    gender: { female: 70 },
    age: 'none',
    monthTrend: [{ label: '第1周', value: '12' }],
    region: [],
    weekTrend: null,
  })
  // An empty region list still counts as told, whereas 'none' and null are no arrays and leave the
  // samples. The order is figures, gender, then lists.
  expect(real).toEqual(['totalFans', 'gender', 'region', 'monthTrend'])
  expect(audience.profile).toEqual({ ...samples.profile, totalFans: 7 })
  expect(audience.gender).toEqual({ female: 70, male: 30 })
  expect(audience.monthTrend).toEqual([{ label: '第1周', value: 12 }])
  expect([audience.age, audience.region, audience.weekTrend]).toEqual([samples.age, [], samples.weekTrend])
})

it('says how the audience grows and how old most are', () => {
  const { monthTrend, weekTrend, profile, age } = sampleAudience()
  // The months add up to 700 and the week to 455; of 12568 fans that is 5.57 and 3.62 per cent
  // before rounding.
  expect([monthTrend, weekTrend].map((points) => growthRate(sumOf(points), profile.totalFans))).toEqual(['5.6', '3.6'])
  expect(growthRate(0, 0)).toBe('')
  const band = (label: string, value: number) => ({ label, value })
  expect([mainAge(age), mainAge([band('a', 2), band('b', 9), band('c', 9)]), mainAge([])]).toEqual(['26-35 岁', 'b', ''])
})

it('says what share of all lives in a region, whatever the weights add up to', () => {
  const shares = (values: number[]) => regionShares(values.map((value) => ({ name: '', value }))).map(({ value }) => value)
  // The weights add up to 920, so 580 gives 63.04 and rounds to 63. A sum of 0 is replaced by 1,
  // which avoids dividing by zero.
  expect([shares([580, 220, 120]), shares([0])]).toEqual([[63, 24, 13], [0]])
  expect(regionShares(sampleStatistics().region)[0]).toEqual({ name: '广东', value: 25 })
})
