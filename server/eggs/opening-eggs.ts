/**
 * The past of the sample members. Tasks, sign-ins, orders and rounds of games each have their own rows; here the book of gold
 * eggs is written from the same events, which each family names with `openingEggs`, so that every balance can be explained.
 */
import { GAME_REGISTRY } from '@/game-kit/catalogue/registry'
import type { Values } from '../database'
import { allFamilies, type OpeningBooking } from '../family'
import { SAMPLE_MEMBERS } from '../samples/members'
import { agoToday, DAY, HOUR } from '../time'

/** Several tables ask for those of the same moment. */
let latestEvents: { at: number; events: OpeningBooking[] } | undefined
function namedEvents(at: number): OpeningBooking[] {
  if (latestEvents?.at !== at) latestEvents = { at, events: allFamilies().flatMap(({ openingEggs }) => openingEggs?.(at) ?? []) }
  return latestEvents.events
}

/** What moves by whole days keeps its time of day, and stands still for hours. */
export const wholeDaysAfter = (begun: number, now: number) => begun + Math.floor((now - begun) / DAY) * DAY

export interface SampleRound {
  id: number
  member_id: number
  game: string
  cost: number
  score: number
  reward: number
  created_at: number
}

/** What the sample members play, with the points that an egg takes there. */
const GAMES = [
  ['match3', 286],
  ['number_merge', 167],
  ['link_game', 50],
  ['mahjong_link', 167],
  ['link_game', 50],
] as const

/**
 * What a member has beyond all else was won in games: as much as the book says, which stands still once it has `begun`. Each week
 * other rounds are the latest, and others lead the week's boards. The table of rounds begins with the same ones.
 */
export function gameRounds(now: number, begun = now): SampleRound[] {
  const upTo = wholeDaysAfter(begun, now)
  const weeks = Math.max(0, Math.floor((now - begun) / (7 * DAY)))
  const events = namedEvents(begun)
  let id = 0
  return SAMPLE_MEMBERS.flatMap(({ id: member_id, days, eggs }) => {
    let eggsLeft = eggs - events.filter((event) => event.member_id === member_id).reduce((sum, { amount }) => sum + amount, 0)
    const count = Math.ceil(eggsLeft / 24)
    return Array.from({ length: Math.max(0, count) }, (_, i): SampleRound => {
      const reward = Math.min(24, eggsLeft)
      eggsLeft -= reward
      const [game, worth] = GAMES[(i + member_id) % GAMES.length]!
      // Early enough to pay for the orders, the last one just now.
      const place = (i + weeks) % count
      const ago = DAY + (days - 1) * DAY * (1 - Math.sqrt((place + 1) / (count + 1)))
      return {
        id: ++id,
        member_id,
        game,
        cost: 0,
        // Beyond 24 eggs a round brings no more; who is how good differs.
        score: Math.round(worth * (reward + ((i * 0.74) % (reward < 24 ? 1 : 2 + ((member_id * 3.46) % 18))))),
        reward,
        created_at:
          place === count - 1 ? agoToday(now, HOUR + member_id * 420_000) : Math.round(upTo - Math.min(ago, (days - 1) * DAY - HOUR)),
      }
    })
  })
}

/**
 * The book of gold eggs up to now. Its numbers end below 1: what members do comes after it, also when a later version knows
 * more of the past.
 */
export function openingRows(now: number): Values[] {
  const events = [
    ...namedEvents(now),
    ...gameRounds(now)
      .filter(({ reward }) => reward)
      .map(({ id, member_id, game, reward, created_at }) => ({
        member_id,
        amount: reward,
        kind: 'game',
        title: GAME_REGISTRY[game]!.name,
        source: `game:${id}`,
        created_at,
      })),
  ].sort((a, b) => a.created_at - b.created_at)
  const balances = new Map<number, number>()
  return events.map((event, at) => {
    const balance = (balances.get(event.member_id) ?? 0) + event.amount
    balances.set(event.member_id, balance)
    return { id: at - events.length, ...event, account: 'eggs', balance }
  })
}
