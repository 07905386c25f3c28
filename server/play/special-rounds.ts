/**
 * Rounds that are more than a score: a game whose start or settlement does something else besides registers it here.
 *
 *   defineRound('duck_farm', {
 *     settled: ({ db, memberId, input, now }) => ({ eggs: collect(db, memberId, input.ids('slot_indexes'), now) }),
 *   })
 */
import type { GamePlaySession, GameSettlement } from '@/api/modules/game'
import type { Database, Input } from '../family'
import type { Round } from './round'

export interface RoundCall {
  db: Database
  memberId: number
  round: Round
  input: Input
  now: number
}

export interface SpecialRound {
  /** Its price, where that goes by the difficulty. */
  price?: (difficulty: string) => number
  /** What it brings may buy things, but goes to nobody else. */
  isBound?: boolean
  /** This and `settled` are part of the round's own transaction, happen once however often they are asked for, and may refuse. What they return joins the answer. */
  started?: (call: RoundCall) => Partial<GamePlaySession> | void
  /** `eggs` come in place of those by score, within the same limits; boards and records tell of `points`, where the score only says what it pays. It hears of all rounds; `round.mark` tells of those that don't count. */
  settled?: (call: RoundCall & { seconds: number }) => ({ eggs?: number; points?: number } & Partial<GameSettlement>) | void
}

const rounds = new Map<string, SpecialRound>()
export const defineRound = (game: string, round: SpecialRound) => void rounds.set(game, round)
export const specialRound = (game: string): SpecialRound => rounds.get(game) ?? {}
