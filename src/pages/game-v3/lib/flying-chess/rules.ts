/**
 * The dice race: whoever reaches the end of the track first has won. Some cells help, some hinder. States are never changed,
 * only replaced.
 */
import { clamp } from '@/utils/clamp'
import type { TextKey, TextKeys } from '@/utils/i18n'
import type { Random } from '@/game-kit/rules/random'
import { FLYING_CHESS_SEATS, FLYING_CHESS_TRACK_LENGTH, flyingChessEventAt, flyingChessLevelOf, type FlyingChessEvent } from './track'

export interface FlyingChessPlayer {
  id: string
  seat: number
  /** The key of the name. */
  name: TextKey
  color: string
  accent: string
  icon: string
  isHuman: boolean
  position: number
  score: number
  /** 0 until the race is decided. */
  rank: number
  rollCount: number
  eventCount: number
  skipTurns: number
  shield: number
  finished: boolean
}

/** What an event did: a key, and what its words name. */
export interface EventDetail {
  key: TextKeys['flyingChessPage']
  n?: number
  /** The key of a player's name. */
  name?: TextKey
}

export interface FlyingChessMove {
  type: 'move'
  playerId: string
  playerName: TextKey
  from: number
  roll: number
  /** Where the roll led, and where the event there did. */
  landing: number
  to: number
  effect?: FlyingChessEvent
  effectPosition?: number
  eventDetail?: EventDetail
  /** A shield kept it off. */
  blocked: boolean
  scoreGain: number
  finishBonus: number
  finished: boolean
}
export interface FlyingChessPause {
  type: 'skip' | 'timeout'
  playerId: string
  playerName: string
}

export interface FlyingChessState {
  gameType: 'flying_chess'
  difficulty: string
  playerCount: number
  status: 'playing' | 'finished'
  winnerId: string
  currentPlayerIndex: number
  turnNumber: number
  lastRoll: number
  lastMove?: FlyingChessMove | FlyingChessPause
  players: FlyingChessPlayer[]
  /** Ids, the first one first. */
  rankings: string[]
  log: (FlyingChessMove | FlyingChessPause)[]
}

const SWAP_GAIN = 42
const NOBODY_AHEAD_GAIN = 18
const SHIELD_GAIN = 24
/** So far a hint looks. */
const HINT_STEPS = 6

export function flyingChessCreate({ playerCount = 4, difficulty = 'normal' } = {}): FlyingChessState {
  const count = clamp(Math.floor(playerCount) || 4, 2, 4)
  return {
    gameType: 'flying_chess',
    difficulty: flyingChessLevelOf(difficulty).id,
    playerCount: count,
    status: 'playing',
    winnerId: '',
    currentPlayerIndex: 0,
    turnNumber: 1,
    lastRoll: 0,
    players: FLYING_CHESS_SEATS.slice(0, count).map((seat, i) => ({
      ...seat,
      id: `player_${i + 1}`,
      seat: i,
      isHuman: i === 0,
      position: 0,
      score: 0,
      rank: 0,
      rollCount: 0,
      eventCount: 0,
      skipTurns: 0,
      shield: 0,
      finished: false,
    })),
    rankings: [],
    log: [],
  }
}

/** A throw beyond the finish arrives. */
export const flyingChessAdvance = (position: number, steps: number): number => clamp(position + steps, 0, FLYING_CHESS_TRACK_LENGTH)

export const flyingChessRollDie = (random: Random = Math.random): number => Math.floor(random() * 6) + 1

export function flyingChessComputerRoll({ isHuman }: { isHuman: boolean }, difficulty: string, random: Random = Math.random): number {
  const dice = isHuman ? 1 : Math.max(1, flyingChessLevelOf(difficulty).diceRolls)
  return Math.max(...Array.from({ length: dice }, () => flyingChessRollDie(random)))
}

/** Players whose turn is skipped are passed over, and pay for it. */
export function flyingChessNextTurn(state: FlyingChessState): FlyingChessState {
  if (state.status !== 'playing') return state
  const players = [...state.players]
  const log = [...state.log]
  let index = state.currentPlayerIndex
  for (let tries = 4 * players.length; tries > 0; tries--) {
    index = (index + 1) % players.length
    const player = players[index]!
    if (player.finished) continue
    if (!player.skipTurns) return { ...state, players, log, currentPlayerIndex: index, turnNumber: state.turnNumber + 1 }
    players[index] = { ...player, skipTurns: player.skipTurns - 1 }
    log.push({ type: 'skip', playerId: player.id, playerName: player.name })
  }
  return { ...state, players, log }
}

interface Outcome {
  gain: number
  detail: EventDetail
  blocked?: boolean
}

/** What an event does to whoever landed on it; the players are copies of their own. */
function meet({ type, amount }: FlyingChessEvent, player: FlyingChessPlayer, players: FlyingChessPlayer[]): Outcome {
  const landing = player.position
  switch (type) {
    case 'boost':
      player.position = flyingChessAdvance(landing, amount)
      return { gain: 4 * (player.position - landing), detail: { key: 'boosted', n: amount } }
    case 'setback':
      if (player.shield) {
        player.shield--
        return { gain: 0, detail: { key: 'shielded' }, blocked: true }
      }
      player.position = Math.max(0, landing - amount)
      return { gain: 0, detail: { key: 'blownBack', n: landing - player.position } }
    case 'supply':
      return { gain: amount, detail: { key: 'supplied', n: amount } }
    case 'shield':
      player.shield += amount
      return { gain: SHIELD_GAIN, detail: { key: 'gotShield', n: amount } }
    case 'skip':
      player.skipTurns += amount
      return { gain: 0, detail: { key: 'mustWait' } }
    case 'swap': {
      const [next] = players.filter((one) => !one.finished && one.position > landing).sort((a, b) => a.position - b.position)
      if (!next) return { gain: NOBODY_AHEAD_GAIN, detail: { key: 'nobodyAhead', n: NOBODY_AHEAD_GAIN } }
      player.position = next.position
      next.position = landing
      return { gain: SWAP_GAIN, detail: { key: 'swapped', name: next.name } }
    }
  }
}

export function flyingChessApplyRoll(
  state: FlyingChessState,
  value: number,
): { state: FlyingChessState; roll: number; move?: FlyingChessMove } {
  const roll = clamp(Math.floor(value) || 1, 1, 6)
  if (state.status !== 'playing') return { state, roll }
  const players = state.players.map((player) => ({ ...player }))
  const player = players[state.currentPlayerIndex]!
  const from = player.position
  const landing = flyingChessAdvance(from, roll)
  player.position = landing
  player.rollCount++

  const effect = flyingChessEventAt(landing)
  const event = effect && meet(effect, player, players)
  if (event) player.eventCount++

  player.finished = player.position >= FLYING_CHESS_TRACK_LENGTH
  if (player.finished) player.rank = players.filter(({ finished }) => finished).length
  const finishBonus = player.finished ? Math.max(80, 320 - 70 * (player.rank - 1)) : 0
  const scoreGain = 8 * roll + 3 * (landing - from) + (event?.gain ?? 0) + finishBonus
  player.score += scoreGain

  const move: FlyingChessMove = {
    type: 'move',
    playerId: player.id,
    playerName: player.name,
    from,
    roll,
    landing,
    to: player.position,
    effect,
    effectPosition: effect && landing,
    eventDetail: event?.detail,
    blocked: !!event?.blocked,
    scoreGain,
    finishBonus,
    finished: player.finished,
  }
  const next: FlyingChessState = { ...state, players, lastRoll: roll, lastMove: move, log: [...state.log, move] }
  if (!player.finished) return { state: flyingChessNextTurn(next), roll, move }
  return { state: { ...next, status: 'finished', winnerId: player.id, rankings: [...state.rankings, player.id] }, roll, move }
}

/** The next event ahead of whoever is to throw. */
export function flyingChessFindHint({ players, currentPlayerIndex }: FlyingChessState, steps = HINT_STEPS) {
  const { position: from } = players[currentPlayerIndex]!
  for (let distance = 1; distance <= steps; distance++) {
    const position = flyingChessAdvance(from, distance)
    const effect = flyingChessEventAt(position)
    if (effect) return { distance, position, effect }
  }
  return undefined
}

/** Who is farthest has won; of two on the same cell the one with more points. */
export function flyingChessTimeUp(state: FlyingChessState): FlyingChessState {
  if (state.status !== 'playing') return state
  const order = [...state.players].sort((one, other) => other.position - one.position || other.score - one.score).map(({ id }) => id)
  const last: FlyingChessPause = { type: 'timeout', playerId: '', playerName: '' }
  return {
    ...state,
    status: 'finished',
    winnerId: order[0]!,
    rankings: order,
    players: state.players.map((player) => ({ ...player, rank: order.indexOf(player.id) + 1 })),
    lastMove: last,
    log: [...state.log, last],
  }
}
