/** The table of duck werewolf: who sits there, what was said, and who voted for whom. Plain data, which the rules change. */
import type { TextKey } from '@/utils/i18n'
import { drawRandom } from '@/game-kit/rules/random'
import type { WEREWOLF_OPTION_KEYS } from './levels'

/** Also names the side that has won. */
export type WerewolfRole = 'good' | 'impostor'
export type WerewolfClaim = 'suspect' | 'trust'

export const PLAYER = 'player'

export interface WerewolfActor {
  id: string
  index: number
  name_key: TextKey
  color: string
  is_player: boolean
  alive: boolean
  role: WerewolfRole
  personality: string
  /** 0 while it is at the table. */
  eliminated_round: number
}

export type WerewolfStatement = Readonly<{
  round: number
  speaker_id: string
  target_id: string
  claim: WerewolfClaim
  /** What stands behind it: the impostor's own secret, a clue, or only the mood at the table. */
  knowledge: 'private_role' | 'observed_clue' | 'social_read'
  /** It is about the impostor, and the speaker knows. */
  accurate: boolean
  credibility: number
  template_key: TextKey
}>

export interface WerewolfOption {
  id: keyof typeof WEREWOLF_OPTION_KEYS
  intent: WerewolfClaim | 'probe' | 'claim'
  target_id: string
  credibility: number
  template_key: TextKey
}

export interface WerewolfVote {
  voter_id: string
  target_id: string
  correct: boolean
  reason: 'player_choice' | 'credibility' | 'deception'
}

export type WerewolfVoteRecord = Readonly<{
  round: number
  votes: WerewolfVote[]
  counts: Record<string, number>
  /** All who had the most votes. */
  tied_ids: string[]
  eliminated_id: string
}>

export type WerewolfScoreEvent = Readonly<{ type: string; points: number } & Record<string, unknown>>

export interface WerewolfGameState {
  game_type: 'duck_werewolf'
  seed: number
  /** Where the chance of this game stands. */
  rng_seed: number
  difficulty: string
  round: number
  /** After a vote it is "speech" until the next round begins. */
  phase: 'speech' | 'player_speech' | 'vote' | 'over'
  actors: WerewolfActor[]
  impostor_id: string
  alive_ids: string[]
  eliminated_ids: string[]
  suspicion: Record<string, number>
  statement_log: WerewolfStatement[]
  round_statements: WerewolfStatement[]
  round_votes: WerewolfVote[]
  vote_log: WerewolfVoteRecord[]
  player_statement: WerewolfStatement | null
  player_options: WerewolfOption[]
  player_survival_rounds: number
  player_correct_reads: number
  score: number
  event_count: number
  max_score_per_event: number
  score_events: WerewolfScoreEvent[]
  last_score_event: WerewolfScoreEvent | null
  winner: WerewolfRole | ''
  end_reason: 'impostor_eliminated' | 'numbers_advantage' | ''
  over: boolean
  stats: { ai_vote_total: number; ai_vote_correct: number; player_vote_total: number; player_vote_correct: number }
}

/** The next fraction of this game's own chance. */
export function werewolfRandom(game: WerewolfGameState): number {
  const from = { state: game.rng_seed }
  const drawn = drawRandom(from)
  game.rng_seed = from.state
  return drawn
}

/** The lower bound wins where the two cross. */
export const clamp = (value: number, low: number, high: number) => Math.max(low, Math.min(high, value))
export const thousandths = (value: number) => Math.round(value * 1000) / 1000

export const actorOf = (game: WerewolfGameState, id: string) => game.actors.find((actor) => actor.id === id)
export const othersAlive = (game: WerewolfGameState, id: string) => game.actors.filter((actor) => actor.alive && actor.id !== id)
export const livingImpostor = (game: WerewolfGameState) => game.actors.find(({ alive, role }) => alive && role === 'impostor')

/** The vote that has just been counted, until the next round begins. */
export const countedVote = (game: WerewolfGameState) => (game.phase === 'speech' || game.over ? game.vote_log.at(-1) : undefined)
/** How the member voted in it. */
export const ownVote = (game: WerewolfGameState) => countedVote(game)?.votes.find(({ voter_id }) => voter_id === PLAYER)

/** The highest score first, equal ones by name. Scores are worked out in the order of the list, as they may draw. */
export const rank = (ids: string[], scoreOf: (id: string) => number): string[] =>
  ids
    .map((id) => ({ id, score: scoreOf(id) }))
    .sort((one, other) => other.score - one.score || (one.id < other.id ? -1 : 1))
    .map(({ id }) => id)
