/*
 * Plays rounds straight through the rules, without a canvas or a clock. `chain` puts chosen
 * marbles into an easy round, `shootAt` sends one shot and steps until it has landed, and `play`
 * goes through a whole round by following the hints. The rules change the round in place, so each
 * test builds its own and reads the outcome from it. Seeds are fixed numbers.
 */
import { expect, it } from 'vitest'
import { LAUNCHER, pointAt, TRACK_LEVELS, trackOf, type MarbleColour } from './levels'
import { createTrackRound, findTrackHint, fireMarble, stepTrack, type TrackRound } from './rules'

it.each(TRACK_LEVELS.map(({ id }) => id))('has no stretch of the track "%s" behind another, seen from the launcher', (id) => {
  // Zero is straight up and angles grow clockwise, so an easy track goes from about -1.46 to 1.46.
  // A stretch that turned back would break the order.
  const angles = trackOf(id).map(({ x, y }) => Math.atan2(x - LAUNCHER.x, LAUNCHER.y - y))
  expect(angles).toEqual([...angles].sort((a, b) => a - b))
})

/** A chain of these colours, its front at so much of the way. */
function chain(colours: MarbleColour[], front = 0.5): TrackRound {
  const round = createTrackRound('easy', 1)
  // With the front at 0.5 the marbles lie at 0.5, 0.48, 0.46 and so on. Queue and loaded marble
  // stay as dealt.
  round.marbles = colours.map((colour, i) => ({ id: `${i}`, colour, progress: front - i * round.level.spacing }))
  return round
}
function shootAt(round: TrackRound, progress: number, colour: MarbleColour) {
  round.loaded = colour
  expect(fireMarble(round, pointAt(round.track, progress))).toBe(true)
  // The round must still be playing while the marble flies: after the end `stepTrack` moves
  // nothing, and `shot` would never be cleared.
  for (let event; round.shot;) if ((event = stepTrack(round))) return event
  return undefined
}

it('collects three of a colour, and what comes to lie side by side when they have gone', () => {
  const round = chain(['mint', 'blue', 'gold', 'gold', 'blue', 'blue', 'mint'])
  expect(shootAt(round, 0.45, 'gold')).toMatchObject({ type: 'catch', cleared: 6, chain: 2 })
  // Three gold go first at 18 each, then the three blue that meet at 27 each: 54 + 81 = 135. Combo
  // counts both steps, matches only the one shot.
  expect(round).toMatchObject({ collected: 6, combo: 2, matches: 1, score: 3 * 18 + 3 * 27 })
  expect(round.marbles.map(({ colour }) => colour)).toEqual(['mint', 'mint'])
  expect(round.marbles[0]!.progress - round.marbles[1]!.progress).toBeCloseTo(round.level.spacing)
  shootAt(round, 0.3, 'blue')
  expect([round.combo, round.maxCombo]).toEqual([0, 2])
})

it('is lost by a marble at the end of the track, before the time counts, and takes no shot then', () => {
  // One step of 0.05 brings the marble to 1.0003 and the time to 0, so both reasons hold at once.
  const round = chain(['mint'], 0.9999)
  round.timeLeft = 0.01
  stepTrack(round, 0.05)
  expect(round).toMatchObject({ status: 'lost', reason: 'escape' })
  expect([fireMarble(round, { x: 0.5, y: 0 }), findTrackHint(round)]).toEqual([false, undefined])
})

it('shoots upwards, wherever one aims', () => {
  const round = chain([])
  fireMarble(round, { x: 0.9, y: 1 })
  expect(round.shot!.vy).toBeLessThan(0)
})

it('always has another marble to shoot', () => {
  const round = chain([])
  // An easy bag holds three colours, so the first and the fourth shot each deal a new one.
  round.queue = []
  for (let shots = 0; shots < 5; shots++) {
    fireMarble(round, { x: 0, y: 1 })
    while (round.shot) stepTrack(round)
    expect(round.loaded).toBeDefined()
  }
})

it('points at the longest stretch of the loaded colour', () => {
  // Three gold are the longest stretch, but the loaded colour goes first; of its two stretches the
  // pair at index 6 beats the single one.
  const round = chain(['blue', 'blue', 'mint', 'gold', 'gold', 'gold', 'mint', 'mint'])
  round.loaded = 'mint'
  expect(findTrackHint(round)).toMatchObject({ progress: round.marbles[6]!.progress, completes: true })
})

/** Somebody who shoots every so many seconds at a place where the colour fits. */
function play(id: string, seed: number, every: number): TrackRound {
  const round = createTrackRound(id, seed)
  for (let waited = 0; round.status === 'playing'; waited += 1 / 60) {
    // While a marble still flies `fireMarble` answers false, `waited` is kept, and the next step
    // tries again.
    if (waited >= every && fireMarble(round, findTrackHint(round) ?? { x: 0.5, y: 0 })) waited = 0
    stepTrack(round)
  }
  return round
}
it('is won by whoever follows the hints, calmly on the first difficulty and quickly on the last', () => {
  const wins = (id: string, every: number) =>
    Array.from({ length: 8 }, (_, i) => play(id, 7919 * i + 3, every)).filter((round) => round.status === 'won')
  expect(wins('easy', 2).length).toBeGreaterThan(6)
  expect(wins('expert', 0.9).length).toBeGreaterThan(4)
  // A shot every 2 seconds makes about 90 in 180 seconds; with 36 marbles at the start that is
  // some 126 for a goal of 110.
  expect(wins('expert', 2).length).toBeLessThan(2)
})
