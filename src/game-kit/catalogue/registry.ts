/** Every game of the app, as it names itself in its `lib/<game>/game.ts`. Plain data, which the server reads too. */
import { games } from '../../generated/games'
import type { MascotIcon } from '../icons/names'

export type GameCategory = 'luck' | 'skill' | 'strategy' | 'social' | 'fortune'

export interface KnownGame {
  /** By which the server knows it. */
  code: string
  name: [chinese: string, english: string]
  category: GameCategory
  /** The small picture that stands for it. */
  icon: MascotIcon
  page: `/pages/${string}`
  /** Codes by which old links and records name it. */
  oldCodes?: string[]
  /** Further pages that play under its code. */
  alsoAt?: `/pages/${string}`[]
}

export interface GameEntry {
  name: string
  english: string
  category: GameCategory
  /** Key of the icon's picture. */
  icon: MascotIcon
  /** Key of the cover pictures. */
  cover: string
}

export const GAME_REGISTRY: Record<string, GameEntry> = Object.fromEntries(
  games.map(({ code, name: [name, english], category, icon }) => [code, { name, english, category, icon, cover: code }]),
)
