/*
 * Plays matches through the rules alone, without canvas or keys, and checks the match object
 * afterwards. Each match comes from a fixed seed and gets its arena before it starts, the order
 * the rules need. Time passes only in steps of 30 ms, so positions can be worked out by hand. Most
 * tests begin with an empty field, so that a duck grabs only what the test puts down.
 */
import { expect, it } from 'vitest'
import {
  configureArena,
  DUCK_RADIUS,
  duckGrabCreateMatch,
  duckGrabStep,
  duckGrabSummary,
  duckGrabThrowPeel,
  startMatch,
  type GrabMatch,
  type GrabProp,
} from './rules'

const ARENA = { left: 0, top: 80, width: 375, height: 690, reserved: [{ x: 0, y: 600, w: 130, h: 170 }] }

/** A match in which nothing lies about. */
function open(mapId = 'flat'): GrabMatch {
  const match = duckGrabCreateMatch({ mapId, seed: 5 })
  configureArena(match, ARENA)
  startMatch(match)
  // Starting the match strews things, so they can go only now; the long wait below keeps new ones
  // from coming.
  match.props = []
  match.spawnCooldownMs = 1e6
  return match
}
const play = (match: GrabMatch, ms: number) => {
  for (let played = 0; played < ms; played += 30) duckGrabStep(match, 30)
}
const put = (match: GrabMatch, type: GrabProp) => match.props.push({ id: 99, type, x: match.players.p1.x, y: match.players.p1.y })

it('keeps each duck on its side of the middle band, and off the crates', () => {
  const match = open('crates')
  const { p1, p2 } = match.players
  p1.input.up = p2.input.down = true
  play(match, 4000)
  expect([p1.y, p2.y]).toEqual([match.arena.midTop + DUCK_RADIUS, match.arena.midBottom - DUCK_RADIUS])
  // Along the crate it slides on.
  const crate = match.obstacles[2]!
  // Up and right together make 106 px a second each way: in 240 ms x goes from 85 to about 110,
  // while y stops at the crate.
  Object.assign(p1, { x: crate.x + 10, y: crate.y + crate.h + 40 })
  p1.input.right = true
  play(match, 240)
  expect(p1.y).toBeGreaterThanOrEqual(crate.y + crate.h + DUCK_RADIUS)
  expect(p1.x).toBeGreaterThan(crate.x + 30)
})

it('takes all along when the field changes its size', () => {
  const match = open('crates')
  const { p1, p2 } = match.players
  const crate = match.obstacles[2]!
  Object.assign(p1, { x: 300, y: 80 + 0.9 * 690 })
  // At half the height only 8 of these 16 px are left, less than the radius of 15, so the duck
  // goes back to its start.
  Object.assign(p2, { x: crate.x + 10, y: crate.y - DUCK_RADIUS - 1 })
  put(match, 'egg')
  configureArena(match, { left: 0, top: 40, width: 750, height: 345, reserved: [] })
  expect([p1, match.props[0]]).toMatchObject([{ x: 600 }, { x: 600 }])
  expect(p1.y).toBeCloseTo(40 + 0.9 * 345)
  // Whoever stood close to a crate is not caught in it.
  p2.input.left = true
  const { x } = p2
  play(match, 60)
  expect(p2.x).toBeLessThan(x)
})

it('gives points for eggs and stars, and holds two peels at most', () => {
  const match = open()
  // The third peel still counts in `stats`, but finds no room in hand.
  for (const type of ['egg', 'star', 'peel', 'peel', 'peel'] as const) {
    put(match, type)
    play(match, 30)
  }
  expect(match.players.p1).toMatchObject({ score: 15, peels: 2, stats: { grabbed: 5, peel: 3 } })
  expect(duckGrabSummary(match)).toMatchObject({ result: 'win', score: 15, event_count: 5 })
})

it('stuns whoever stays where a peel was thrown, and a belt carries them on', () => {
  const match = open('belts')
  const { p1, p2 } = match.players
  p1.peels = 2
  expect(duckGrabThrowPeel(match, 'p1')).toBe(true)
  // The ducks stand 345 px apart; at 330 px a second the peel comes within 20 px after 990 ms.
  play(match, 1020)
  expect([p2.stunCount, p1.stats.hits]).toEqual([1, 1])
  p2.y = match.belts[0]!.y + 10
  p2.peels = 1
  p2.input.left = true
  const { x } = p2
  expect(duckGrabThrowPeel(match, 'p2')).toBe(false)
  play(match, 300)
  expect(p2.x).toBeGreaterThan(x)

  // Out of the way in time.
  duckGrabThrowPeel(match, 'p1')
  // The peel keeps the course it was thrown on, so a duck that has moved since is missed.
  Object.assign(p2, { x: 40, y: 120 })
  play(match, 2700)
  expect([p2.stunCount, match.projectiles.length]).toEqual([1, 0])
})

it.each(['flat', 'crates', 'belts'])('strews things over "%s" for a minute, but none below a thumb', (mapId) => {
  const match = duckGrabCreateMatch({ mapId, seed: 3 })
  configureArena(match, ARENA)
  startMatch(match)
  expect(match.props).toHaveLength(3)
  play(match, 20_000)
  // The ducks stand still and things appear at least 28 px from them, beyond their reach of 24, so
  // nothing is taken.
  expect(match.props).toHaveLength(match.map.maxProps)
  for (const { x, y } of match.props) expect(x < 130 && y > 600).toBe(false)
  play(match, 40_000)
  expect([match.phase, duckGrabSummary(match)]).toMatchObject(['finished', { result: 'draw', duration_seconds: 60 }])
})
