/*
 * Checks the garden's rules with a fixed time and a given chance, so each result can be worked out
 * by hand. Most tests make a new garden, act on it with the rules and compare both the answer and
 * what the garden holds afterwards. Reading a damaged garden is tried as well. The last test plays
 * for up to a year to see how fast the levels go by.
 */
import { describe, expect, it } from 'vitest'
import { createGardenState, normalizeGardenState } from './garden'
import {
  accrueOffline,
  claimDailyTask,
  claimOfflineReward,
  convertRoundEggs,
  correctMoments,
  getPlotStatus,
  harvestPlot,
  plantCrop,
  tendPlot,
  upgradeGarden,
} from './rules'
import { CROPS, MAX_LEVEL, openPlots } from './tables'

/**
 * Months count from 0 in `Date.UTC`, so 4 is May. A fixed moment keeps days and ripening apart
 * from the clock of the machine.
 */
const NOW = Date.UTC(2026, 4, 20, 4)
const HOUR = 3600_000
/**
 * These stand in for chance: 0 falls below the pest chance and brings a pest, 0.9 does not.
 */
const pest = () => 0
const clean = () => 0.9

describe('what grows', () => {
  // A sprout takes 60 seconds. Water and fertiliser together save 30, a pest adds 30, and both at
  // once give 60 + 30 - 30 = 60.
  it.each([
    ['by itself', clean, [], 60],
    ['watered and fertilised', clean, ['WATER', 'FERTILIZE'], 30],
    ['with a pest', pest, [], 90],
    ['with a pest, tended as well', pest, ['WATER', 'FERTILIZE'], 60],
  ] as const)('%s', (_, random, tending, seconds) => {
    const garden = createGardenState(NOW)
    plantCrop(garden, 0, 'sprout', NOW, random)
    for (const action of tending) expect(tendPlot(garden, 0, action, NOW).ok).toBe(true)
    expect(getPlotStatus(garden.plots[0]!, NOW)).toMatchObject({ state: 'GROWING', remaining: seconds })
    // One millisecond early still counts as a whole second left, since what remains is rounded up.
    expect(harvestPlot(garden, 0, NOW + seconds * 1000 - 1)).toMatchObject({ reason: 'NOT_RIPE', remaining: 1 })
    // Here the same reason means too late: a ripe crop can no longer be watered.
    expect(tendPlot(garden, 0, 'WATER', NOW + seconds * 1000)).toMatchObject({ reason: 'NOT_RIPE' })
    expect(harvestPlot(garden, 0, NOW + seconds * 1000)).toMatchObject({ ok: true, eggs: 1 })
    expect([garden.eggs, garden.album.sprout, getPlotStatus(garden.plots[0]!, NOW).state]).toEqual([11, 1, 'EMPTY'])
  })

  it('is ripe at once when its pest goes late, and is watered once', () => {
    const garden = createGardenState(NOW)
    plantCrop(garden, 0, 'sprout', NOW, pest)
    // With its pest the sprout needs 90 seconds and has 20 to go. Without it 60 are enough, and 70
    // have passed.
    expect(tendPlot(garden, 0, 'PEST', NOW + 70_000)).toMatchObject({ ok: true, eggs: 1 })
    expect(getPlotStatus(garden.plots[0]!, NOW + 70_000).state).toBe('RIPE')
    expect(tendPlot(garden, 0, 'PEST', NOW)).toMatchObject({ reason: 'NO_PEST', eggs: 0 })
    // Asked about the moment of planting, the plot is growing again, as its state follows from the
    // time that is passed in.
    tendPlot(garden, 0, 'WATER', NOW)
    expect(tendPlot(garden, 0, 'WATER', NOW).reason).toBe('ALREADY_DONE')
  })

  it('only where there is room for it', () => {
    const garden = createGardenState(NOW)
    plantCrop(garden, 0, 'sprout', NOW)
    // Of 12 plots the first 4 are open at level 1, so index 12 does not exist and index 4 is
    // locked. Sunorange waits for level 2, and weed is no crop.
    const refusals = [
      [12, 'sprout'],
      [4, 'sprout'],
      [0, 'sprout'],
      [1, 'sunorange'],
      [1, 'weed'],
    ] as const
    expect(refusals.map(([index, crop]) => plantCrop(garden, index, crop, NOW).reason)).toEqual([
      'INVALID_PLOT',
      'PLOT_LOCKED',
      'PLOT_OCCUPIED',
      'CROP_LOCKED',
      'CROP_LOCKED',
    ])
  })

  it('neither at once nor never after a clock that was wrong', () => {
    const DAY = 24 * HOUR
    const garden = createGardenState(NOW)
    plantCrop(garden, 0, 'sprout', NOW + DAY - 10_000)
    plantCrop(garden, 1, 'sprout', NOW - DAY + 50_000)
    // Both were planted after `since` and move by a day less a minute. The first would land in the
    // future and is held at now, leaving 60 seconds; the second lands 10 seconds ago, leaving 50.
    correctMoments(garden, { now: NOW, since: NOW - DAY + 40_000, by: DAY - 60_000 })
    expect(garden.plots.slice(0, 2).map((plot) => getPlotStatus(plot, NOW).remaining)).toEqual([60, 50])
  })
})

// Just under an hour brings nothing, just under two count as one at 2 eggs, and 30 hours are cut
// to 8, which makes 16.
it.each([
  [59 / 60, 0, 0],
  [1 + 59 / 60, 1, 2],
  [30, 8, 16],
])('credits %d hours away', (away, hours, eggs) => {
  const garden = createGardenState(NOW)
  expect(accrueOffline(garden, NOW + away * HOUR)).toMatchObject({ reward: { hours, eggs }, pending: { hours, eggs } })
  expect(garden.lastSeenAt).toBe(NOW + away * HOUR)
  expect(claimOfflineReward(garden, NOW).ok).toBe(eggs > 0)
  expect(garden.eggs).toBe(10 + eggs)
})

it('keeps no more of many absences than one claim may bring', () => {
  const garden = createGardenState(NOW)
  // Four absences of 8 hours are worth 4 × 16 = 64 eggs, of which 50 are kept.
  for (let times = 1; times <= 4; times++) accrueOffline(garden, NOW + times * 8 * HOUR)
  expect(garden.pendingOffline).toEqual({ hours: 8, eggs: 50 })
})

// The first row is held back by the 50 points of a round, the second by the 30 left of the day,
// and the third by a day that is used up.
it.each([
  [400, 120, 50, false],
  [30, 120, 30, false],
  [0, 120, 0, true],
])('with %d points left of the day, turns %d eggs of a round into %d', (pointsLeft, produced, points, noQuotaToday) => {
  const garden = createGardenState(NOW)
  garden.eggs = produced
  garden.day.pointsAwarded = 400 - pointsLeft
  expect(convertRoundEggs(garden, NOW, produced)).toMatchObject({ points, score: points * 20, noQuotaToday })
  expect([garden.eggs, garden.day.pointsAwarded]).toEqual([produced - points, 400 - pointsLeft + points])
  // The next day begins anew.
  expect(convertRoundEggs(garden, NOW + 24 * HOUR, 0).dailyRemaining).toBe(400)
})

it('converts no eggs that an upgrade has cost', () => {
  const garden = createGardenState(NOW)
  garden.eggs = 35
  expect(upgradeGarden(garden)).toMatchObject({ ok: true, cost: 30, level: 2, unlockedPlots: 5, unlockedCrops: ['sprout', 'sunorange'] })
  // The round produced 35 eggs but the upgrade took 30, so only the 5 still there can become
  // points.
  expect(convertRoundEggs(garden, NOW, 35).points).toBe(5)
  expect(upgradeGarden(garden)).toMatchObject({ reason: 'INSUFFICIENT_EGGS', cost: 100 })
})

it('pays each task of a day once', () => {
  const garden = createGardenState(NOW)
  expect(claimDailyTask(garden, 'harvest').reason).toBe('TASK_NOT_DONE')
  for (let times = 0; times < 3; times++) {
    plantCrop(garden, 0, 'sprout', NOW)
    harvestPlot(garden, 0, NOW + 60_000)
  }
  // The list is worked out from left to right, so the second claim meets the first. The eggs are
  // 10 to begin with, 3 harvested and 6 for the task.
  expect([claimDailyTask(garden, 'harvest').ok, claimDailyTask(garden, 'harvest').reason, garden.eggs]).toEqual([true, 'TASK_CLAIMED', 19])
  // Planting is what turns the day over here, as `claimDailyTask` is not given the time.
  plantCrop(garden, 0, 'sprout', NOW + 24 * HOUR)
  expect(claimDailyTask(garden, 'harvest').reason).toBe('TASK_NOT_DONE')
})

it('makes a sound garden of whatever was stored', () => {
  expect(normalizeGardenState('{', NOW)).toEqual(createGardenState(NOW))
  const growing = { cropId: 'sprout', plantedAt: NOW + HOUR, watered: true }
  // The unreadable level becomes 1 and opens four plots, so the growing crop in the fifth place is
  // lost.
  const garden = normalizeGardenState(
    {
      level: 'x',
      eggs: 7.9,
      plots: [growing, { cropId: 'weed' }, null, growing, growing],
      album: { sprout: -2 },
      day: { key: '2026-05-19', pointsAwarded: 300 },
      lastSeenAt: NOW + HOUR,
      pendingOffline: { hours: 20, eggs: 80 },
    },
    NOW,
  )
  expect(garden).toMatchObject({ level: 1, eggs: 7, lastSeenAt: NOW, pendingOffline: { hours: 8, eggs: 50 }, album: { sprout: 0 } })
  expect(garden.plots.map(({ cropId }) => cropId).join()).toBe('sprout,,,sprout,,,,,,,,')
  expect([garden.plots[0]!.plantedAt, garden.plots[0]!.watered, garden.day.pointsAwarded]).toEqual([NOW, 1, 0])
  expect(normalizeGardenState({ level: 99 }, NOW).level).toBe(MAX_LEVEL)
  // Reading a sound garden once more must change nothing.
  expect(normalizeGardenState(garden, NOW)).toEqual(garden)
})

it('takes some two weeks to the top with three visits a day, and some six with one', () => {
  /** Each visit lasts three minutes and ends with long crops in the ground. */
  function daysToTop(visits: number): number {
    const garden = createGardenState(NOW)
    for (let visit = 0; visit < 365 * visits; visit++) {
      // Visits are spread evenly over the day: with three of them, one every 8 hours.
      const start = NOW + (visit * 24 * HOUR) / visits
      accrueOffline(garden, start)
      let produced = claimOfflineReward(garden, start).eggs
      for (let minute = 0; minute <= 3; minute++) {
        const now = start + minute * 60_000
        for (let plot = 0; plot < openPlots(garden.level); plot++) {
          const harvest = harvestPlot(garden, plot, now)
          if (harvest.ok) produced += harvest.eggs
          const best = CROPS.filter(({ unlockLevel }) => unlockLevel <= garden.level).at(-1)!
          // Sprouts planted in minutes 0, 1 and 2 are ripe a minute later; the last minute plants
          // the newest crop for the time away. No chance is passed, so no pests come. Refusals for
          // occupied plots are ignored.
          plantCrop(garden, plot, minute < 3 ? 'sprout' : best.id, now)
          tendPlot(garden, plot, 'WATER', now)
        }
      }
      for (const id of ['harvest', 'water', 'offline']) claimDailyTask(garden, id)
      // Upgrades come before the conversion, which would otherwise take eggs that the next level
      // needs.
      while (upgradeGarden(garden).ok);
      if (garden.level === MAX_LEVEL) return Math.ceil(visit / visits)
      convertRoundEggs(garden, start + 180_000, produced)
    }
    return Infinity
  }
  // The bounds are wider than the aim: under three weeks and under seven.
  expect(daysToTop(3)).toBeLessThan(3 * 7)
  expect(daysToTop(1)).toBeLessThan(7 * 7)
})
