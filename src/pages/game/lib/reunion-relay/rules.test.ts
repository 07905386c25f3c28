/*
 * Steps relays by hand with fixed or seeded chance, so that a run can be repeated exactly. Single
 * steps and boosts check the edges of the basket, the partners and the win; whole stages are then
 * played through to see that they leave time to spare.
 */
import { expect, it } from 'vitest'
import { seededRandom } from '@/game-kit/rules/random'
import { relayOwnTarget, relaySeconds, relayTarget } from '@/game-kit/rules/relay'
import { boostRelay, openRelay, spawnEvery, stepRelay, type Relay } from './rules'

/**
 * Just below `catchFrom` and without speed, so that x alone decides.
 */
const item = (x: number) => ({ id: 0, x, y: 401, speed: 0, caught: false })
const still = () => 0.5

it('asks more of each stage, and of the member what partners leave', () => {
  expect([1, 3, 10].map(relayTarget)).toEqual([500, 900, 2300])
  expect([1, 2, 3, 4, 10].map(relayOwnTarget)).toEqual([350, 500, 600, 750, 1550])
  expect([1, 17, 30].map(spawnEvery)).toEqual([1.15, 0.35, 0.35])
})

it('catches what lies between the edges of the basket, and nothing on them', () => {
  const relay: Relay = { ...openRelay(1), items: [item(280), item(281), item(380)] }
  expect(stepRelay(relay, 0.01, 0, still).caught.map(({ x }) => x)).toEqual([281])
  expect(relay).toMatchObject({ myScore: 10, teamScore: 10, catches: 1 })
})

it('lets a partner join after each hundred points, and three boosts at most', () => {
  const relay: Relay = { ...openRelay(1), myScore: 80, teamScore: 80 }
  // From 80 to 110 passes a hundred, 140 and 170 do not, and the fourth finds no boost left. The
  // team gets 80 + 90 + 50 for the partner, which is 220.
  expect([boostRelay(relay), boostRelay(relay), boostRelay(relay), boostRelay(relay)]).toEqual([1, 0, 0, undefined])
  expect(relay).toMatchObject({ myScore: 170, teamScore: 220, teamMembers: 9, catches: 9 })
  const last: Relay = { ...openRelay(1), myScore: 320, teamScore: 470 }
  boostRelay(last)
  expect(last).toMatchObject({ teamScore: 500, status: 'won' })
})

/** Follows the lowest one that it can reach, as somebody does who is neither quick nor slow. */
function play(stage: number, seed: number) {
  const [relay, random] = [openRelay(stage), seededRandom(seed, 1)]
  while (relay.status === 'playing') {
    const next = [...relay.items].sort((one, other) => other.y - one.y)[0]
    const off = next ? next.x - relay.basketX - 50 : 0
    // Rests within 20 of the basket's middle, and otherwise moves at 0.6 of the full speed.
    stepRelay(relay, 1 / 60, Math.abs(off) < 20 ? 0 : Math.sign(off) * 0.6, random)
  }
  return relay
}

it.each([1, 4, 10])('leaves a steady player time in stage %i', (stage) => {
  const { status, seconds } = play(stage, stage)
  expect(status).toBe('won')
  expect(seconds).toBeLessThan(relaySeconds(stage) * 0.75)
})
