/**
 * Two ducks on one phone grab eggs and stars for a minute, and throw banana peels at each other: "p1" below, "p2" above. They meet
 * only in the middle band. Lengths are in px, times in ms.
 */
import { clamp } from '@/composables/useGameCanvas'
import { clockText } from '@/composables/useGameClock'
import { seededRandom } from '@/game-kit/rules/random'
import { DUCK_GRAB_MAPS } from './levels'

/**
 * The keys are the kinds of things there are. Each needs a count of the same name in a player's
 * `stats`, which `grab` adds to.
 */
export const DUCK_GRAB_POINTS = { egg: 10, star: 5, peel: 0 } as const
export const DUCK_RADIUS = 15
const REACH = 24
const MOST_PEELS = 2
/**
 * `speed` is in px a second, `hit` is measured between the centres of peel and duck, and `beyond`
 * is how far outside the arena a peel may be before it is dropped.
 */
const PEEL = { speed: 330, radius: 7, hit: 20, lifeMs: 2600, beyond: 24 }
const STUN_MS = 1400
/**
 * In 50 ms a peel flies 16.5 px, less than its `hit` of 20, so it does not leap over a duck
 * between two steps.
 */
const LONGEST_STEP_MS = 50
const AT_START = 3
const TRY_AGAIN_MS = 200
/** Half of a thing, and how far it stays from the arena's edge, from other things and from the ducks. */
const PROP = { radius: 11, edge: 17, apart: 30, fromDuck: 28 }

export type GrabPlayerId = 'p1' | 'p2'
export type GrabProp = keyof typeof DUCK_GRAB_POINTS
export type GrabWay = 'left' | 'right' | 'up' | 'down'
export const GRAB_PLAYERS = ['p1', 'p2'] as const
type Both<Value> = Record<GrabPlayerId, Value>
/**
 * Calls `of` once for each player, so the two do not share one object.
 */
const both = <Value,>(of: (id: GrabPlayerId) => Value): Both<Value> => ({ p1: of('p1'), p2: of('p2') })
const rivalOf = (id: GrabPlayerId): GrabPlayerId => (id === 'p1' ? 'p2' : 'p1')

interface Spot {
  x: number
  y: number
}
export interface Rectangle extends Spot {
  w: number
  h: number
}

/** A circle against rectangles. */
const hits = (rectangles: readonly Rectangle[], { x, y }: Spot, radius: number) =>
  rectangles.some(({ x: left, y: top, w, h }) => Math.hypot(x - clamp(x, left, left + w), y - clamp(y, top, top + h)) < radius)

/**
 * The place stays 0, 0 until `configureArena` sets it. As y grows downwards, the lower duck first
 * faces up with -1.
 */
export const duckGrabCreatePlayer = (id: GrabPlayerId) => ({
  id,
  x: 0,
  y: 0,
  vx: 0,
  vy: 0,
  facing: { x: 0, y: id === 'p1' ? -1 : 1 },
  input: { left: false, right: false, up: false, down: false },
  stunned: false,
  stunUntilMs: 0,
  stunCount: 0,
  score: 0,
  /** In hand. */
  peels: 0,
  stats: { grabbed: 0, egg: 0, star: 0, peel: 0, thrown: 0, hits: 0 },
})
export type GrabPlayer = ReturnType<typeof duckGrabCreatePlayer>

/**
 * An unknown `mapId` gives the first map, and no match is shorter than 5 s. The arena has no size
 * yet, so `configureArena` must come before `startMatch`.
 */
export function duckGrabCreateMatch({ mapId = 'flat', durationMs = 60_000, seed = 1 } = {}) {
  const map = DUCK_GRAB_MAPS.find(({ id }) => id === mapId) ?? DUCK_GRAB_MAPS[0]!
  const lasts = Math.max(5000, durationMs)
  return {
    map,
    seed,
    random: seededRandom(seed, 1),
    durationMs: lasts,
    elapsedMs: 0,
    timeLeftMs: lasts,
    phase: 'ready' as 'ready' | 'playing' | 'finished',
    arena: { left: 0, top: 0, right: 0, bottom: 0, width: 0, height: 0, midTop: 0, midBottom: 0 },
    obstacles: [] as Rectangle[],
    belts: [] as (Rectangle & { vx: number })[],
    /** Keys and figures lie there: nothing to grab may. */
    reserved: [] as readonly Rectangle[],
    players: both(duckGrabCreatePlayer),
    props: [] as (Spot & { id: number; type: GrabProp })[],
    projectiles: [] as (Spot & { id: number; ownerId: GrabPlayerId; vx: number; vy: number; ageMs: number })[],
    spawnCooldownMs: 0,
    nextId: 1,
    steps: 0,
  }
}
export type GrabMatch = ReturnType<typeof duckGrabCreateMatch>

interface Arena {
  left: number
  top: number
  width: number
  height: number
  reserved: readonly Rectangle[]
}

/** Takes the map into this place, before a match with both ducks at their starts; later all that lies there moves along. */
export function configureArena(match: GrabMatch, { left, top, width, height, reserved }: Arena): void {
  // With top 80 and height 690 the middle is 425 and `half` 89.7, so the band runs from 335.3 to
  // 514.7.
  const [right, bottom, middle, half] = [left + width, top + height, top + height / 2, Math.max(16, 0.13 * height)]
  // The old arena is needed further down, to work out where things lay in it.
  const before = match.arena
  match.arena = { left, top, right, bottom, width, height, midTop: middle - half, midBottom: middle + half }
  // Turns parts of the arena into px. `more` hands on the `vx` of a belt, which is not scaled.
  const place = <Box extends GrabMatch['map']['obstacles'][number]>({ u0, v0, u1, v1, ...more }: Box) => ({
    ...more,
    x: left + u0 * width,
    y: top + v0 * height,
    w: (u1 - u0) * width,
    h: (v1 - v0) * height,
  })
  match.obstacles = match.map.obstacles.map(place)
  match.belts = match.map.belts.map(place)
  match.reserved = reserved
  // Read only now, so that `obstacles` are the new ones.
  const { players, props, projectiles, obstacles } = match
  if (match.phase !== 'ready')
    for (const thing of [...Object.values(players), ...props, ...projectiles]) {
      // Keeps the share of the way across: 300 of 375 px becomes 600 of 750. A match that is still
      // ready skips this, as its old arena may have a width of 0 to divide by.
      thing.x = left + ((thing.x - before.left) / before.width) * width
      thing.y = top + ((thing.y - before.top) / before.height) * height
    }
  // Each start is halfway between the middle and the duck's own edge.
  const starts = { p1: (middle + bottom) / 2, p2: (top + middle) / 2 }
  for (const id of GRAB_PLAYERS)
    // A duck inside a wall could never leave it.
    if (match.phase === 'ready' || hits(obstacles, players[id], DUCK_RADIUS))
      Object.assign(players[id], { x: left + width / 2, y: starts[id] })
  // Whatever now lies under a wall or a key is dropped, not moved; later spawns fill the gap.
  match.props = props.filter((prop) => !hits([...obstacles, ...reserved], prop, PROP.radius))
}

export function startMatch(match: GrabMatch): void {
  match.phase = 'playing'
  match.spawnCooldownMs = match.map.firstSpawnMs
  // The first spawn that finds no place ends the loop, so a crowded arena starts with fewer things
  // instead of hanging.
  while (match.props.length < AT_START && duckGrabSpawnProp(match));
}

/** A free place for something to grab, or nothing after a few tries. */
export function duckGrabRandomSpot(match: GrabMatch, inMiddle: boolean): Spot | undefined {
  const { arena, random, obstacles, reserved, props, players } = match
  const [top, bottom] = inMiddle ? [arena.midTop, arena.midBottom] : [arena.top, arena.bottom]
  for (let tries = 0; tries < 24; tries++) {
    // `edge` is larger than the radius, so a thing lies wholly inside. The least range of 1 keeps
    // a tiny arena from giving a negative one. As y is drawn before x, swapping the two lines
    // would change what a seed yields.
    const y = top + PROP.edge + random() * Math.max(1, bottom - top - 2 * PROP.edge)
    const x = arena.left + PROP.edge + random() * Math.max(1, arena.width - 2 * PROP.edge)
    const isNear = (far: number) => (other: Spot) => Math.hypot(other.x - x, other.y - y) < far
    if (hits(obstacles, { x, y }, PROP.radius) || hits(reserved, { x, y }, PROP.radius)) continue
    if (!props.some(isNear(PROP.apart)) && !Object.values(players).some(isNear(PROP.fromDuck))) return { x, y }
  }
  return undefined
}

function duckGrabSpawnProp(match: GrabMatch): boolean {
  const drawn = match.random()
  // Makes 45 % eggs, 35 % stars and 20 % peels.
  const type = drawn < 0.45 ? 'egg' : drawn < 0.8 ? 'star' : 'peel'
  // Half of the draws go to the middle band, the others to the whole field, which includes the
  // band.
  const spot = duckGrabRandomSpot(match, match.random() < 0.5)
  if (spot) match.props.push({ id: match.nextId++, type, ...spot })
  return !!spot
}

function move(match: GrabMatch, player: GrabPlayer, seconds: number): void {
  const { arena, map, obstacles, belts } = match
  const { input } = player
  // Worked out anew from the clock in each step, so a stun ends by itself; until then the keys
  // count as not held.
  player.stunned = match.elapsedMs < player.stunUntilMs
  let [x, y] = player.stunned ? [0, 0] : [Number(input.right) - Number(input.left), Number(input.down) - Number(input.up)]
  // Without this a diagonal would be faster: 1, 1 becomes 0.71, 0.71. The 1 stands in when no way
  // is held, to avoid dividing by zero.
  const length = Math.hypot(x, y) || 1
  ;[x, y] = [x / length, y / length]
  // A duck that stands still keeps looking where it last went.
  if (x || y) player.facing = { x, y }

  // A belt carries a stunned duck, too.
  const belt = belts.find((place) => hits([place], player, 0.001))
  // The two ranges overlap in the middle band alone.
  const [top, bottom] = player.id === 'p1' ? [arena.midTop, arena.bottom] : [arena.top, arena.midBottom]
  const before = { x: player.x, y: player.y }
  const wished = {
    x: clamp(player.x + (x * map.speed + (belt?.vx ?? 0)) * seconds, arena.left + DUCK_RADIUS, arena.right - DUCK_RADIUS),
    y: clamp(player.y + y * map.speed * seconds, top + DUCK_RADIUS, bottom - DUCK_RADIUS),
  }
  // One way after the other, so that it slides along walls.
  if (!hits(obstacles, { x: wished.x, y: player.y }, DUCK_RADIUS)) player.x = wished.x
  // Tests against the x just settled, or the two moves together could end inside a corner.
  if (!hits(obstacles, { x: player.x, y: wished.y }, DUCK_RADIUS)) player.y = wished.y
  // The speed really made, with belts and walls counted in. `seconds` is not 0 here, as
  // `duckGrabStep` stops before that.
  player.vx = (player.x - before.x) / seconds
  player.vy = (player.y - before.y) / seconds
}

function grab(match: GrabMatch, player: GrabPlayer): void {
  match.props = match.props.filter(({ type, x, y }) => {
    if (Math.hypot(x - player.x, y - player.y) > REACH) return true
    player.score += DUCK_GRAB_POINTS[type]
    player.stats.grabbed++
    player.stats[type]++
    // With a full hand the peel is still taken off the field and counted, but adds nothing.
    if (type === 'peel') player.peels = Math.min(MOST_PEELS, player.peels + 1)
    return false
  })
}

/** Answers whether a peel flew: straight to where the other duck is now. */
export function duckGrabThrowPeel(match: GrabMatch, id: GrabPlayerId): boolean {
  const player = match.players[id]
  // Asks the clock, not `stunned`, which is refreshed only when the duck moves.
  if (match.phase !== 'playing' || !player.peels || match.elapsedMs < player.stunUntilMs) return false
  const target = match.players[rivalOf(id)]
  const [dx, dy] = [target.x - player.x, target.y - player.y]
  const length = Math.hypot(dx, dy) || 1
  player.peels--
  player.stats.thrown++
  const [vx, vy] = [(dx / length) * PEEL.speed, (dy / length) * PEEL.speed]
  match.projectiles.push({ id: match.nextId++, ownerId: id, x: player.x, y: player.y, vx, vy, ageMs: 0 })
  return true
}

function fly(match: GrabMatch, ms: number): void {
  const { arena, obstacles, players } = match
  // Moves each peel first, then answers whether it stays.
  match.projectiles = match.projectiles.filter((peel) => {
    peel.x += (peel.vx * ms) / 1000
    peel.y += (peel.vy * ms) / 1000
    peel.ageMs += ms
    const target = players[rivalOf(peel.ownerId)]
    // Comes before the test for walls, so a peel that reaches both duck and crate in one step
    // still hits.
    if (Math.hypot(target.x - peel.x, target.y - peel.y) <= PEEL.hit) {
      // A second hit starts the 1400 ms again from now; it does not add them to what is left.
      Object.assign(target, { stunned: true, stunUntilMs: match.elapsedMs + STUN_MS, stunCount: target.stunCount + 1 })
      players[peel.ownerId].stats.hits++
      return false
    }
    // The arena itself serves as the rectangle: true while the peel is less than 24 px away from
    // it.
    const isInside = hits([{ x: arena.left, y: arena.top, w: arena.width, h: arena.height }], peel, PEEL.beyond)
    return isInside && peel.ageMs <= PEEL.lifeMs && !hits(obstacles, peel, PEEL.radius)
  })
}

export function duckGrabStep(match: GrabMatch, time: number): void {
  const ms = clamp(time, 0, LONGEST_STEP_MS)
  if (match.phase !== 'playing' || !ms) return
  match.elapsedMs += ms
  match.timeLeftMs = Math.max(0, match.timeLeftMs - ms)
  // Who is first takes what both reach, so they take turns.
  const order = match.steps++ % 2 ? (['p2', 'p1'] as const) : GRAB_PLAYERS
  // The first duck moves and grabs before the second does either, so a thing within reach of both
  // is gone by then.
  for (const id of order) {
    move(match, match.players[id], ms / 1000)
    grab(match, match.players[id])
  }
  // After both moves, so that peels are measured against where the ducks now are.
  fly(match, ms)

  match.spawnCooldownMs -= ms
  if (match.spawnCooldownMs <= 0) {
    const isFull = match.props.length >= match.map.maxProps
    if (!isFull) duckGrabSpawnProp(match)
    // A full field looks again soon, so that a thing just taken is replaced quickly. A spawn that
    // found no place waits the whole interval.
    match.spawnCooldownMs = isFull ? TRY_AGAIN_MS : match.map.spawnIntervalMs
  }
  // Comes last, so grabs and hits of the final step still count.
  if (!match.timeLeftMs) match.phase = 'finished'
}

/**
 * Rounds up: 1 ms left still shows as one second, and zero appears only when time is over.
 */
export const duckGrabTimeText = (ms: number): string => clockText(Math.ceil(ms / 1000))

/** How the match stands for the lower player, whose round it is. */
export function duckGrabSummary({ map, players, elapsedMs }: GrabMatch) {
  const { p1, p2 } = players
  const sum = (count: keyof GrabPlayer['stats']) => p1.stats[count] + p2.stats[count]
  return {
    score: Math.max(p1.score, p2.score),
    scores: both((id) => players[id].score),
    result: p1.score > p2.score ? 'win' : p1.score < p2.score ? 'lose' : 'draw',
    duration_seconds: Math.max(1, Math.round(elapsedMs / 1000)),
    event_count: sum('grabbed') + sum('thrown') + sum('hits'),
    map_id: map.id,
    grabbed: sum('grabbed'),
    peels: both((id) => players[id].peels),
    hits: both((id) => players[id].stats.hits),
  }
}
