/*
 * Checks the tour's rules as pure functions: a state goes in, and a result with a new state comes
 * out. The move helper skips the die by building a state that is already rolled, so a test can
 * name the cell and the roll it needs. The last test plays whole rounds through item, roll and
 * landing, in that order.
 */
import { expect, it } from 'vitest'
import { readTourConfig, roundConfig } from './board'
import {
  applyTourItem,
  createTourState,
  isTourFinished,
  resolveTourLanding,
  rollTourDie,
  summarizeTourRound,
  type TourState,
} from './rules'

/** One move from a cell, with the roll that is wished for. */
const move = (from: number, roll: number, more: Partial<TourState> = {}) =>
  resolveTourLanding({
    ...createTourState(1),
    position: from,
    phase: 'rolled',
    status: 'rolled',
    current_roll: roll,
    current_steps: roll,
    ...more,
  })

it('reads figures under all their names, and lets no round bring more than its turns', () => {
  // The turns allow 200 + 8 * 100 * 2 = 1800, which is below the 5000 asked for.
  expect(roundConfig({ max_round_score: 5000 }).maxRoundScore).toBe(1800)
  // An unreadable figure is passed over for the next name, while a daily bonus of 0 stands.
  expect(readTourConfig({ base_progress: 'abc', rewardRule: { progress_per_tile: '150' }, daily_bonus: 0 })).toMatchObject({
    baseProgress: 150,
    dailyBonus: 0,
  })
  // A base progress of 0 falls back to 100, but an entry cost of 0 is kept.
  expect(readTourConfig({ base_progress: 0, entry_cost: 0, ratio: 0.5 })).toMatchObject({
    baseProgress: 100,
    entryCost: 0,
    rewardRatio: 0.5,
    dailyCap: undefined,
  })
  const config = readTourConfig({ config_json: '{"max_score":900}' })
  expect([config.maxRoundScore, readTourConfig(config)]).toEqual([900, config])
})

it('walks, flies on, and comes home', () => {
  // One step reaches the rocket on 23, which flies three cells to 2. Start is passed, not landed
  // on, so the lap counts and the round goes on.
  expect(move(22, 1)).toMatchObject({
    type: 'direct',
    landedType: 'normal',
    to: 2,
    path: [23, 0, 1, 2],
    visited: ['direct', 'normal'],
    delta: 100,
    lapCount: 1,
  })
  expect(move(18, 6)).toMatchObject({ to: 0, delta: 100, state: { finish_reason: 'lap', phase: 'finished' } })
  expect(move(0, 4)).toMatchObject({ type: 'double', delta: 200, state: { completed_turns: 1, event_count: 1 } })
  expect(move(0, 3, { completed_turns: 7 }).state.finish_reason).toBe('turns')
})

it('gives two more rolls in a turn, not a third', () => {
  expect(move(6, 2)).toMatchObject({ extraRoll: true, state: { completed_turns: 0, extra_rolls_this_turn: 1 } })
  // Both extra rolls are used up, so the lucky cell closes the turn and the count starts again.
  expect(move(6, 2, { extra_rolls_this_turn: 2 })).toMatchObject({
    extraRoll: false,
    state: { completed_turns: 1, extra_rolls_this_turn: 0 },
  })
})

it('spends one item on the next roll, and none while another waits', () => {
  const { state } = applyTourItem({ ...createTourState(9), items: 2 })
  expect(applyTourItem(state)).toMatchObject({ ok: false, reason: 'item-unavailable' })
  const rolled = rollTourDie(state)
  expect([rolled.steps - rolled.roll, rolled.state.boost_pending, rollTourDie(rolled.state).reason]).toEqual([2, 0, 'not-ready'])
})

it.each([
  [699, 'C', 'draw'],
  [700, 'B', 'win'],
  [1000, 'A', 'win'],
  [1200, 'S', 'win'],
  [9999, 'S', 'win'],
])('calls %i points %s, a %s', (progress, grade, result) => {
  expect(summarizeTourRound({ ...createTourState(1), progress })).toMatchObject({ score: Math.min(progress, 1800), grade, result })
})

it('plays the same way from the same seed, some 600 points on average, and never too many', () => {
  const play = (seed: number, dailyFirst: boolean) => {
    let state = createTourState(seed, { dailyFirst })
    // A refused item hands back the same state, so it can be tried before each roll.
    while (!isTourFinished(state)) state = resolveTourLanding(rollTourDie(applyTourItem(state).state).state).state
    return summarizeTourRound(state).score
  }
  expect(play(0, true)).toBe(play(1, true))
  const scores = Array.from({ length: 2000 }, (_, i) => play(i * 7919, false))
  const mean = scores.reduce((sum, score) => sum + score) / scores.length
  expect(mean).toBeGreaterThan(550)
  expect(mean).toBeLessThan(690)
  // Without the daily bonus, eight turns of 200 are the most.
  expect(Math.max(...scores)).toBeLessThanOrEqual(1600)
  expect(createTourState(5, { dailyFirst: true })).toMatchObject({
    progress: 200,
    event_count: 1,
    last_event: { type: 'daily', delta: 200 },
  })
})
