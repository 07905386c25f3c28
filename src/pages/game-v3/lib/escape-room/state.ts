/** What a level of the escape room is made of: plain data, which comes back whole from its text. Words are keys of texts. */
import type { TextKey } from '@/utils/i18n'

/** A text that names things, each by the key of its name. */
export interface Words {
  key: TextKey
  values?: Record<string, TextKey>
}

export interface EscapeRoomItem {
  id: string
  label: TextKey
  icon: string
}

export interface EscapeRoomRecipe {
  id: string
  itemIds: readonly [string, string]
  resultItemId: string
  description: TextKey
}

export type TargetType = 'clue' | 'pickup' | 'mechanism' | 'door'

/** A thing in a room. Its box is counted in percent of the stage. */
export interface TemplateTarget {
  /** Unique within its room. */
  id: string
  label: TextKey
  type: TargetType
  icon: string
  x: number
  y: number
  width: number
  height: number
  /** What a pickup gives. */
  itemId?: string
  /** What must be used on it, and whether it is gone then. */
  requiredItemId?: string
  consumeRequiredItem?: boolean
  requiresStateIds?: readonly string[]
  /** Things of the same room that come first. */
  requiresTargetIds?: readonly string[]
  /** What it sets going. */
  stateId?: string
  /** What a clue says. */
  revealText?: TextKey
  successText?: TextKey
}

export type RoomTheme = 'teal' | 'amber' | 'violet' | 'blue'

interface RoomLook {
  name: TextKey
  subtitle: TextKey
  note: TextKey
  theme: RoomTheme
  icon: string
  recipeIds: readonly string[]
}
export interface EscapeRoomTemplate extends RoomLook {
  id: string
  targets: readonly TemplateTarget[]
}

export interface EscapeRoomTarget extends TemplateTarget {
  /** Its id in the template; `id` is unique in the level. */
  sourceId: string
  order: number
  resolved: boolean
  discovered: boolean
  requiresStateIds: readonly string[]
  requiresTargetIds: readonly string[]
}

export interface EscapeRoom extends RoomLook {
  id: string
  templateId: string
  targets: EscapeRoomTarget[]
  cleared: boolean
  targetCount: number
}

export interface EscapeRoomLevel {
  difficultyId: string
  seed: string
  levelIndex: number
  id: string
  levelKind: 'fixed' | 'generated'
  rooms: EscapeRoom[]
  recipes: EscapeRoomRecipe[]
  currentRoomIndex: number
  /** In the order in which they were found. What is held, and what was set going, goes along from room to room. */
  inventory: EscapeRoomItem[]
  activeStateIds: string[]
  actionCount: number
  combineCount: number
  roomsCleared: number
  phase: 'playing' | 'won'
  /** The level before each action, as text, the oldest first. */
  history: string[]
}

export const escapeRoomCurrentRoom = (level: EscapeRoomLevel): EscapeRoom | undefined => level.rooms[level.currentRoomIndex]
