/** The difficulties of the timed number slide. */
import { type TextKey, type TextKeys } from '@/utils/i18n'

export interface SlidePuzzlePreset {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: string
  size: number
  /** Seconds. */
  timeLimit: number
  hints: number
  undos: number
  shuffleMoves: number
}

const row = (
  id: TextKeys['gameKit'],
  icon: string,
  size: number,
  timeLimit: number,
  shuffleMoves: number,
  hints: number,
  undos: number,
) => ({
  id,
  name: `gameKit.${id}` as const,
  icon,
  size,
  timeLimit,
  shuffleMoves,
  hints,
  undos,
})

export const SLIDE_PUZZLE_PRESETS: SlidePuzzlePreset[] = [
  row('easy', 'smile', 3, 180, 20, 5, 8),
  row('medium', 'fire', 4, 300, 40, 4, 6),
  row('hard', 'crown', 4, 300, 70, 3, 5),
  row('expert', 'skull', 5, 480, 110, 2, 4),
]

export const slidePresetOf = (id: unknown): SlidePuzzlePreset =>
  SLIDE_PUZZLE_PRESETS.find((preset) => preset.id === id) ?? SLIDE_PUZZLE_PRESETS[0]!
