/** A minute of tapping: coin and star bring points, eggs sent home and puddles are only counted. */
import type { TextKeys } from '@/utils/i18n'
import type { GameEntry } from '@/api/modules/game'
import type { Foreign } from '@/utils/fields'
import type { MascotIcon } from '@/game-kit/icons'

export const ROUND_SECONDS = 60

export type Key = 'up' | 'coin' | 'left' | 'right' | 'down'
/** What one taps, and the text that says what it brings. */
export const KEYS: { key: Key; icon: MascotIcon; brings: TextKeys['gamePlayPage'] }[] = [
  { key: 'up', icon: 'star', brings: 'upBrings' },
  { key: 'left', icon: 'nest', brings: 'sideBrings' },
  { key: 'coin', icon: 'coin', brings: 'coinBrings' },
  { key: 'right', icon: 'nest', brings: 'sideBrings' },
  { key: 'down', icon: 'droplet', brings: 'downBrings' },
]

export interface Counts {
  score: number
  delivered: number
  collisions: number
}

const WORTH: Record<Key, Partial<Counts>> = {
  up: { score: 1 },
  coin: { score: 5 },
  left: { delivered: 1 },
  right: { delivered: 1 },
  down: { collisions: 1 },
}

export const newCounts = (): Counts => ({ score: 0, delivered: 0, collisions: 0 })

export function press({ score, delivered, collisions }: Counts, key: Key): Counts {
  const more = WORTH[key]
  return {
    score: score + (more.score ?? 0),
    delivered: delivered + (more.delivered ?? 0),
    collisions: collisions + (more.collisions ?? 0),
  }
}

export interface RoundSetup {
  /** A game's code or number, or "pk". */
  gameRef: string
  pk: boolean
  roomCode: string
  taskId: number
  brandId: number
}

const countIn = (text?: string) => Math.max(0, Math.trunc(Number(text)) || 0)

/** Nothing for an address that names no game. */
export function readSetup(query: Record<string, string | undefined>): RoundSetup | undefined {
  const { game_id, mode = '', room_code = '' } = query
  const gameRef = game_id || mode
  if (!gameRef) return undefined
  return {
    gameRef,
    pk: gameRef === 'pk' || mode === 'pk',
    roomCode: room_code,
    taskId: countIn(query.task_id),
    brandId: countIn(query.brand_id || query.brandId),
  }
}

/** The code of the game that a number stands for. */
export function gameTypeIn(games: Foreign<GameEntry>[], ref: string): string {
  const game = games.find(({ id, game_id, game_type }) => [id, game_id, game_type].some((value) => String(value) === ref))
  return String(game?.game_type || ref)
}
