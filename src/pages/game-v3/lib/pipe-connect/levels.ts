/** The difficulties of the pipes. */
import { type TextKey, type TextKeys } from '@/utils/i18n'

export interface PipePreset {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: string
  /**
   * Tiles on each side: 4 makes a board of 16.
   */
  size: number
  /** Seconds. */
  time_limit: number
  hints: number
  undos: number
  base_score: number
}

/**
 * The id is typed as a key of `gameKit`, so the name built from it is checked as a `TextKey`.
 */
const row = (
  id: TextKeys['gameKit'],
  icon: string,
  size: number,
  time_limit: number,
  hints: number,
  undos: number,
  base_score: number,
) => ({
  id,
  name: `gameKit.${id}` as const,
  icon,
  size,
  time_limit,
  hints,
  undos,
  base_score,
})

export const PIPE_PRESETS: PipePreset[] = [
  row('easy', 'smile', 4, 90, 5, 8, 600),
  row('medium', 'fire', 5, 150, 4, 6, 800),
  row('hard', 'crown', 6, 240, 3, 5, 1000),
  row('expert', 'skull', 7, 360, 2, 4, 1300),
]

/**
 * An unknown id gives the first row, so the one to fall back on has to stay in front.
 */
export const pipePresetOf = (id: unknown): PipePreset => PIPE_PRESETS.find((preset) => preset.id === id) ?? PIPE_PRESETS[0]!
