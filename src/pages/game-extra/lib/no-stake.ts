import type { GamePlaySession } from '@/api/modules/game'
import { numberIn } from '@/utils/fields'

/** Played alone, for nothing that anybody could lose. */
export const NO_STAKE = { mode: 'pve', wager: 0, player_settlement: false, cash_settlement: false }

/** What is sent of a round beside its score. */
export const secondsSince = (start: number) => Math.max(1, Math.floor((Date.now() - start) / 1000))

/** The price that the start of a round named goes back with its settlement, which has a key of its own. */
export function roundEntry(game: string) {
  let price = 0
  return {
    opened: (answer: Partial<GamePlaySession>) => void (price = numberIn(answer, 'entry_cost', 'entryCost')),
    figures: (...parts: number[]) => ({ entry_cost: price, idempotency_key: [game, ...parts, Date.now()].join(':') }),
  }
}
