/** A stage of the relay: what falls, what the basket catches, and who joins the team. */
import type { Random } from '@/game-kit/rules/random'
import { PARTNER, partnersFor, RELAY_TEAM, relaySeconds, relayTarget } from '@/game-kit/rules/relay'

/** In units of the field. What falls appears above it, is caught below `catchFrom`, and is gone at `bottom`. */
export const FIELD = { width: 680, top: -50, catchFrom: 400, bottom: 550 }
export const BASKET = { width: 100, from: 20, to: 580, speed: 600 }
const CATCH = 10
const BOOST = { points: 30, events: 3 }

interface Falling {
  id: number
  x: number
  y: number
  speed: number
  caught: boolean
}

export interface Relay {
  stage: number
  targetScore: number
  myScore: number
  teamScore: number
  catches: number
  teamMembers: number
  basketX: number
  boostsLeft: number
  items: Falling[]
  nextId: number
  /** Seconds since the last one appeared. */
  waited: number
  seconds: number
  status: 'playing' | 'won' | 'lost'
}

export const openRelay = (stage: number): Relay => ({
  stage,
  targetScore: relayTarget(stage),
  myScore: 0,
  teamScore: 0,
  catches: 0,
  teamMembers: RELAY_TEAM,
  basketX: 280,
  boostsLeft: 3,
  items: [],
  nextId: 0,
  waited: 0,
  seconds: 0,
  status: 'playing',
})

export const spawnEvery = (stage: number): number => Math.max(0.35, (1200 - 50 * stage) / 1000)

/** Answers how many joined by it. */
function earn(relay: Relay, points: number): number {
  const joined = partnersFor(relay.myScore + points) - partnersFor(relay.myScore)
  relay.myScore += points
  relay.teamScore += points + joined * PARTNER.points
  relay.teamMembers += joined
  if (relay.teamScore >= relay.targetScore) relay.status = 'won'
  return joined
}

function fall(relay: Relay, seconds: number, random: Random): void {
  const every = spawnEvery(relay.stage)
  for (relay.waited += seconds; relay.waited >= every; relay.waited -= every)
    relay.items.push({
      id: relay.nextId++,
      x: 50 + 580 * random(),
      y: FIELD.top,
      speed: 3 + 2 * random() + 0.3 * relay.stage,
      caught: false,
    })
  for (const item of relay.items) item.y += 60 * item.speed * seconds
}

const isInBasket = ({ basketX }: Relay, { x, y }: Falling) => y > FIELD.catchFrom && x > basketX && x < basketX + BASKET.width

/** `way` is -1 to the left, 1 to the right, 0 at rest. A missed one costs nothing. */
export function stepRelay(relay: Relay, seconds: number, way: number, random: Random): { caught: Falling[]; joined: number } {
  const caught: Falling[] = []
  let joined = 0
  relay.seconds += seconds
  relay.basketX = Math.min(BASKET.to, Math.max(BASKET.from, relay.basketX + BASKET.speed * way * seconds))
  fall(relay, seconds, random)
  for (const item of relay.items) {
    if (relay.status !== 'playing' || !isInBasket(relay, item)) continue
    item.caught = true
    relay.catches++
    caught.push(item)
    joined += earn(relay, CATCH)
  }
  relay.items = relay.items.filter(({ caught, y }) => !caught && y < FIELD.bottom)
  if (relay.status === 'playing' && relay.seconds >= relaySeconds(relay.stage)) relay.status = 'lost'
  return { caught, joined }
}

/** Answers how many joined by it, or nothing when none is left. */
export function boostRelay(relay: Relay): number | undefined {
  if (!relay.boostsLeft || relay.status !== 'playing') return undefined
  relay.boostsLeft--
  relay.catches += BOOST.events
  return earn(relay, BOOST.points)
}
