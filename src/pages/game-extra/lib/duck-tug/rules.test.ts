/*
 * Checks the tug rules by playing them in simulated time, with no canvas or clock. `play` taps and
 * steps the state, `match` strings whole rounds together from it, and the cases read the state or
 * its summary afterwards. A round has to be begun first, since taps and steps do nothing outside
 * the playing phase.
 */
import { expect, it } from 'vitest'
import {
  beginTugRound,
  createTugState,
  pickTugItem,
  registerTugTap,
  stepTug,
  summarizeTugMatch,
  type TugPlayerId,
  type TugState,
} from './rules'

/** Plays steps of a thirtieth of a second, in which these players tap. */
function play(state: TugState, seconds: number, ...tapping: TugPlayerId[]) {
  // The loop also stops once the round is over, so asking for more seconds than it lasts does no
  // harm.
  for (let steps = Math.round(seconds * 30); steps > 0 && state.phase === 'playing'; steps--) {
    tapping.forEach((id) => registerTugTap(state, id))
    stepTug(state, 1 / 30)
  }
}

/** A match in which these players alone tap, a round each; nobody is a draw. */
function match(...winners: (TugPlayerId | '')[]) {
  const state = createTugState(7)
  for (const winner of winners) {
    beginTugRound(state)
    // 21 seconds outlast the 20 of a round, so the round is surely over before the next one
    // begins.
    play(state, 21, ...(winner ? [winner] : []))
  }
  return state
}

it('lets taps pull only as fast as a hand can tap', () => {
  const state = createTugState()
  beginTugRound(state)
  expect(registerTugTap(state, 'p1')).toBe(false)
  stepTug(state, 0.1)
  expect([1, 2, 3].map(() => registerTugTap(state, 'p1'))).toEqual([true, true, false])
  play(state, 1, 'p1', 'p1', 'p1')
  // Taps are 4 + 30 × 3 = 94. The last of the 30 tap rounds comes after 29 refills of 0.8 tokens,
  // 23.2 in all, hence 23 more that pull.
  expect(state.players.p1).toMatchObject({ taps: 94, effectiveTaps: 2 + 23 })
})

it('keeps the knot inside the line for 15 seconds, and ends the round as soon as it is crossed then', () => {
  const state = createTugState()
  beginTugRound(state)
  play(state, 14.9, 'p2')
  // 0.815 is the line at 0.82 less the margin of 0.005.
  expect([state.phase, state.ropePosition]).toEqual(['playing', 0.815])
  play(state, 1, 'p2')
  expect(state.roundResults).toMatchObject([{ number: 1, winner: 'p2', reason: 'crossed_line' }])
  expect(state.elapsedMs).toBeLessThan(15_200)
})

it.each([
  // Rounds, then how the match ends for the lower player and what it scores.
  [['p1', 'p1'], { result: 'win', rounds_played: 2, score: 2 * (120 + 180 + 120) + 300 }],
  [['p2', 'p2'], { result: 'lose', rounds_played: 2, score: 2 * 120 + 300 }],
  [['p2', 'p1', ''], { result: 'draw', rounds_played: 3, score: 3 * 120 + 300 + 300 }],
  [['', '', ''], { result: 'draw', rounds_played: 3, score: 3 * 120 + 300 }],
] as const)('%j', (winners, summary) => {
  const state = match(...winners)
  expect(state.phase).toBe('match_over')
  expect(summarizeTugMatch(state)).toMatchObject(summary)
  beginTugRound(state)
  expect(state.phase).toBe('match_over')
})

it('places an item for a while; it strengthens whoever taps first, or weakens the rival', () => {
  const state = createTugState()
  beginTugRound(state)
  play(state, 20)
  // An item takes at most 4.6 seconds to come and 2.6 to go, so two expire within 14.4 seconds and
  // a little.
  expect(state.stats.itemsExpired).toBeGreaterThan(1)

  const places = (type: string) => (seed: number) => {
    const fresh = createTugState(seed)
    beginTugRound(fresh)
    while (!fresh.item) play(fresh, 0.1)
    return fresh.item.type === type && fresh
  }
  for (const type of ['boost', 'interference'] as const) {
    // Each seed gives its own first item; the first seed with the wanted type is used.
    const fresh = [1, 2, 3, 4, 5, 6, 7, 8].map(places(type)).find(Boolean) as TugState
    expect(pickTugItem(fresh, 'p2')).toBe(type)
    expect(pickTugItem(fresh, 'p1')).toBeUndefined()
    play(fresh, 1, 'p1', 'p2')
    // Up is where the second player pulls.
    expect(fresh.ropePosition).toBeGreaterThan(0.05)
    expect(summarizeTugMatch(fresh).score).toBe(0)
  }
})
