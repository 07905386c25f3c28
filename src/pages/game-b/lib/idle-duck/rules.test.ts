/*
 * Checks the idle duck's rules on plain saves. A case sets the fields it needs, runs acts that
 * change the save in place, and compares what they return with what they leave behind. Time is
 * handed in as a number, so no clock has to be faked.
 */
import { expect, it } from 'vitest'
import {
  buildIdleSummary,
  buyIdleAssistant,
  catchUpIdleTime,
  checkIdleAchievements,
  claimIdleEggs,
  claimIdleTask,
  idleAssistantCost,
  idleAssistantMultiplier,
  idleBaseRate,
  idleRoundScore,
  idleUpgradeCost,
  markIdleSettled,
  produceIdleEggs,
  resetIdleProgress,
  upgradeIdleDuck,
} from './rules'
import { beginIdleDay, cleanIdleSave, createIdleSave } from './save'
import { IDLE_ASSISTANTS } from './tables'

/**
 * Date.UTC counts months from 0, so 4 is May. In UTC this is the day after the day_key stored in
 * the last test.
 */
const NOW = Date.UTC(2026, 4, 20, 4)
const HOUR = 3600_000
/**
 * Makes a new save at each call. The fields in more replace whole top-level ones, so single counts
 * inside daily or session are set afterwards.
 */
const duck = (more = {}) => ({ ...createIdleSave(NOW), ...more })

it('lays faster and costs more with each level and assistant', () => {
  const levels = Array.from({ length: 10 }, (_, index) => index + 1)
  // Each level lays 1.25 times as fast, rounded to six decimals: level 4 gives 0.097656 for
  // 0.09765625.
  expect(levels.map(idleBaseRate)).toEqual([0.05, 0.0625, 0.078125, 0.097656, 0.12207, 0.152588, 0.190735, 0.238419, 0.298023, 0.372529])
  expect(levels.map(idleUpgradeCost)).toEqual([20, 40, 80, 160, 320, 640, 1280, 2560, 5120, undefined])
  const ids = IDLE_ASSISTANTS.map(({ id }) => id)
  expect([idleAssistantMultiplier(ids), ...ids.map(idleAssistantCost)]).toEqual([3.1395, 40, 80, 160, 320, 640])
})

// One claim takes at most 50 eggs and a day gives at most 400 points. With 70.6 eggs and 380
// points, 50 could be taken but 20 points are left, so 20 eggs go.
it.each([
  [70.6, 0, { eggs: 50, points: 50, capped: { single: true, daily: false } }],
  [70.6, 380, { eggs: 20, points: 20, capped: { single: true, daily: true } }],
  [12, 395, { eggs: 5, points: 5 }],
  [12, 400, { ok: false, reason: 'daily_cap' }],
  [0.999, 0, { ok: false, reason: 'empty' }],
])('with %d eggs in the nest and %d points of the day, a claim gives %o', (pending_eggs, points_earned, claim) => {
  const save = duck({ pending_eggs })
  save.daily.points_earned = points_earned
  expect(claimIdleEggs(save)).toMatchObject(claim)
})

// 90 seconds at 0.05 eggs a second give 4.5. Longer absences earn 2 an hour for at most 8 hours,
// so 30 hours give 16.
it.each([
  [90 / 3600, 'online', 4.5, false],
  [3, 'offline', 6, false],
  [30, 'offline', 16, true],
])('credits %d hours away', (hours, mode, credited_eggs, capped) => {
  const save = duck()
  expect(catchUpIdleTime(save, NOW + hours * HOUR)).toMatchObject({ mode, credited_eggs, capped })
  // The first call moved last_seen_ms to the same moment, so no time is left to credit.
  expect(catchUpIdleTime(save, NOW + hours * HOUR)).toMatchObject({ mode: 'none', credited_eggs: 0 })
  expect(save.pending_eggs).toBe(credited_eggs)
})

it('says what is missing, and sells each thing once', () => {
  // Level 9 costs 5120 eggs, 120 more than there are.
  expect(upgradeIdleDuck(duck({ level: 9, pending_eggs: 5000 }))).toMatchObject({ reason: 'not_enough', lack: 120 })
  expect(upgradeIdleDuck(duck({ level: 10, pending_eggs: 9999 }))).toMatchObject({ reason: 'max_level' })
  const save = duck({ pending_eggs: 200 })
  const bought = ['heat_lamp', 'feed_trough', 'heat_lamp', 'music_box', 'robot'].map((id) => buyIdleAssistant(save, id))
  expect(bought.map((deed) => deed.ok || deed.reason)).toEqual([true, true, 'owned', 'not_enough', 'unknown'])
  // 200 less 80 for the lamp and 40 for the trough leaves 80. The list follows the table, not the
  // order of buying.
  expect([save.assistants, save.pending_eggs, save.daily.unlocks]).toEqual([['feed_trough', 'heat_lamp'], 80, 2])
  expect([claimIdleTask(save, 'unlock_once').ok, claimIdleTask(save, 'unlock_once').ok, claimIdleTask(save, 'claim_once').ok]).toEqual([
    true,
    false,
    false,
  ])
})

it('rewards an achievement once', () => {
  const save = duck()
  // 2000 seconds at 0.05 make 100 eggs, just the goal; its reward adds 10.
  produceIdleEggs(save, 2000)
  expect(checkIdleAchievements(save).map(({ id }) => id)).toEqual(['produce_100'])
  expect([checkIdleAchievements(save), save.pending_eggs]).toEqual([[], 110])
})

it('tells the server only of what is new, until the duck begins anew', () => {
  const save = duck({ level: 3, assistants: ['feed_trough', 'heat_lamp'], pending_eggs: 50 })
  save.session.eggs_claimed = 37
  // 200 for two levels gained, 240 for two assistants and 37 eggs make 477.
  expect([idleRoundScore(save), buildIdleSummary(save, NOW).score]).toEqual([477, 477])
  markIdleSettled(save)
  expect(buildIdleSummary(save, NOW)).toMatchObject({ score: 0, result: 'lose', eggs_claimed: 0, event_count: 0 })
  claimIdleEggs(save)
  // Through JSON and back, as a stored save goes: what was settled must survive, or the 477 would
  // count again.
  const keptSave = cleanIdleSave(JSON.parse(JSON.stringify(save)), NOW)
  expect(buildIdleSummary(keptSave, NOW)).toMatchObject({ score: 50, result: 'win', eggs_claimed: 50, claims: 1 })
  resetIdleProgress(save, NOW)
  expect([idleRoundScore(save), buildIdleSummary(save, NOW).score, save.lifetime.best_score]).toEqual([0, 0, 477])
})

it('pays an old duck for new eggs too, and spreads what visits that were cut off left behind', () => {
  const save = duck({ level: 10 })
  const settle = () => {
    const { score } = buildIdleSummary(save, NOW)
    markIdleSettled(save)
    return score
  }
  save.session.eggs_claimed = 5000
  // Level 10 and 5000 eggs make 5900 points, told in parts of at most 1900: 900 for levels, 600
  // for assistants, 400 for a day.
  expect([settle(), settle(), settle(), settle(), settle()]).toEqual([1900, 1900, 1900, 200, 0])
  save.session.eggs_claimed += 50
  expect([idleRoundScore(save), settle()]).toEqual([5000, 50])
})

it('makes a sound save of whatever was stored, with new tasks on a new day', () => {
  const save = cleanIdleSave(
    {
      level: 14,
      assistants: ['heat_lamp', 'robot', 'feed_trough'],
      pending_eggs: -3,
      day_key: '2026-05-19',
      daily: { claims: 2, tasks_claimed: ['claim_once'] },
      lifetime: { eggs: 12.5, claims: 7.9 },
    },
    NOW,
  )
  // Cleaning mends values but leaves the old day's counts; beginIdleDay clears those.
  expect(save).toMatchObject({ level: 10, assistants: ['feed_trough', 'heat_lamp'], pending_eggs: 0, daily: { claims: 2 } })
  beginIdleDay(save, NOW)
  expect(save).toMatchObject({ daily: { claims: 0, tasks_claimed: [] }, lifetime: { eggs: 12.5, claims: 7 } })
  expect(cleanIdleSave({}, NOW)).toEqual(createIdleSave(NOW))
})
