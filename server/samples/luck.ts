import type { OpeningBooking } from '../family'
import { DAY } from '../time'
import { GAME_REGISTRY } from '@/game-kit/catalogue/registry'
import { hasGamePage } from '../game-pages'

/** What the sample members tried and won in the games of luck. The prize came in eggs. */
export interface SampleTry {
  id: number
  member_id: number
  game: string
  cost: number
  /** Eggs; 0 for nothing. */
  prize: number
  days: number
}

const tried = (id: number, member_id: number, game: string, cost: number, prize: number, days: number): SampleTry => ({
  id,
  member_id,
  game,
  cost,
  prize,
  days,
})

/** Nobody can have won in a game that the app does not have yet. */
const isThere = ({ game }: SampleTry) => hasGamePage(game)

export const SAMPLE_TRIES = [
  tried(1, 1, 'blind_box', 100, 150, 3),
  tried(2, 1, 'guaguale', 0, 5, 5),
  tried(3, 1, 'guaguale', 0, 20, 5),
  tried(4, 1, 'slot_machine', 10, 0, 9),
  tried(5, 1, 'lucky_wheel', 100, 20, 12),
  tried(6, 2, 'blind_box', 100, 80, 2),
  tried(7, 4, 'lucky_wheel', 100, 188, 6),
].filter(isThere)
/** From here on a prize is a big one. */
export const BIG_PRIZE = 50

export const luckBookings = (now: number): OpeningBooking[] =>
  SAMPLE_TRIES.flatMap(({ id, member_id, game, cost, prize, days }) => {
    const title = GAME_REGISTRY[game]!.name
    const paid = { member_id, amount: -cost, kind: 'game', title, source: `draw:${id}:price`, created_at: now - days * DAY }
    return [...(cost ? [paid] : []), ...(prize ? [{ ...paid, amount: prize, source: `draw:${id}` }] : [])]
  })
