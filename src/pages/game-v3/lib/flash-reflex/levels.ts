/** How much time and how many mistakes a round of quick tasks allows, and what can be asked. */
export type TaskType = 'color' | 'direction' | 'tap'
/** They follow each other in this order. */
export const TASK_TYPES: readonly TaskType[] = ['color', 'direction', 'tap']

export interface FlashLevel {
  id: 'easy' | 'medium' | 'hard' | 'expert'
  icon: string
  /** Seconds. */
  duration: number
  /** So many mistakes end the round. */
  mistakes: number
  /** Milliseconds for a task. */
  time: Record<TaskType, number>
  taps: readonly [least: number, most: number]
  /** Points of an answer, before its speed and the combo raise them. */
  base: number
}
export const FLASH_LEVELS: FlashLevel[] = [
  { id: 'easy', icon: 'clover', duration: 45, mistakes: 6, time: { color: 2600, direction: 2400, tap: 2600 }, taps: [4, 5], base: 40 },
  { id: 'medium', icon: 'lightning', duration: 45, mistakes: 5, time: { color: 2200, direction: 2000, tap: 2400 }, taps: [5, 6], base: 50 },
  { id: 'hard', icon: 'fire', duration: 60, mistakes: 4, time: { color: 1800, direction: 1700, tap: 2300 }, taps: [5, 7], base: 60 },
  { id: 'expert', icon: 'rocket', duration: 60, mistakes: 3, time: { color: 1500, direction: 1400, tap: 2200 }, taps: [6, 9], base: 70 },
]
export const flashLevel = (id: string): FlashLevel => FLASH_LEVELS.find((level) => level.id === id) ?? FLASH_LEVELS[0]!

/** Each answer in a row raises the next one, up to twice its points. */
export const comboFactor = (combo: number): number => 1 + Math.min(10, Math.floor(combo / 3)) / 10

/** With the colour of the words on them: all can be told apart by those who see few colours, and each says its name. */
export const COLOURS = {
  red: { colour: '#D9363E', ink: '#FFFFFF' },
  yellow: { colour: '#FFCB3D', ink: '#171717' },
  green: { colour: '#1E8A57', ink: '#FFFFFF' },
  blue: { colour: '#2F74C9', ink: '#FFFFFF' },
  purple: { colour: '#7B4FB8', ink: '#FFFFFF' },
  white: { colour: '#FFFFFF', ink: '#171717' },
} as const
export type ColourId = keyof typeof COLOURS

/** By how many degrees an arrow that points to the right is turned. */
export const DIRECTIONS = { up: -90, down: 90, left: 180, right: 0 } as const
export type DirectionId = keyof typeof DIRECTIONS
