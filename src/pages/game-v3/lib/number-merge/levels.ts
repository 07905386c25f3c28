/** The difficulties of the number merge. */
import { type TextKey, type TextKeys } from '@/utils/i18n'

export interface NumberMergePreset {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: string
  size: number
  /** The number that wins. */
  target: number
  /** Seconds. */
  timeLimit: number
  hints: number
  undos: number
  /** How often a new tile is a 4 and no 2. */
  spawnFourChance: number
}

const row = (id: TextKeys['gameKit'], icon: string, target: number, timeLimit: number, hints: number, undos: number) => ({
  id,
  name: `gameKit.${id}` as const,
  icon,
  size: 4,
  target,
  timeLimit,
  hints,
  undos,
  spawnFourChance: 0.1,
})

export const NUMBER_MERGE_PRESETS: NumberMergePreset[] = [
  row('easy', 'smile', 128, 120, 5, 8),
  row('medium', 'fire', 256, 180, 4, 6),
  row('hard', 'crown', 512, 300, 3, 5),
  row('expert', 'skull', 1024, 600, 2, 4),
]

export const mergePresetOf = (id: unknown): NumberMergePreset =>
  NUMBER_MERGE_PRESETS.find((preset) => preset.id === id) ?? NUMBER_MERGE_PRESETS[0]!
