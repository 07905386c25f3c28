/** The difficulties of the water sort, and its colours. */
import { type TextKey, type TextKeys } from '@/utils/i18n'

export interface WaterSortPreset {
  id: string
  /** The key of its name. */
  label: TextKey
  icon: string
  colorCount: number
  emptyTubes: number
  scrambleSteps: number
  minimumMixedTubes: number
  hintCount: number
  undoCount: number
  baseScore: number
  movePenalty: number
  hintPenalty: number
  undoPenalty: number
}

const row = (
  id: TextKeys['gameKit'],
  icon: string,
  [colorCount, scrambleSteps, minimumMixedTubes]: [number, number, number],
  [hintCount, undoCount]: [number, number],
  baseScore: number,
): WaterSortPreset => ({
  id,
  label: `gameKit.${id}`,
  icon,
  colorCount,
  emptyTubes: 2,
  scrambleSteps,
  minimumMixedTubes,
  hintCount,
  undoCount,
  baseScore,
  movePenalty: 12,
  hintPenalty: 40,
  undoPenalty: 10,
})

export const WATER_SORT_PRESETS: WaterSortPreset[] = [
  row('easy', 'smile', [5, 13, 5], [5, 8], 600),
  row('medium', 'fire', [6, 16, 5], [4, 6], 800),
  row('hard', 'crown', [8, 20, 6], [3, 5], 1000),
  row('expert', 'skull', [10, 25, 8], [2, 4], 1300),
]

export const waterSortPresetOf = (id: unknown): WaterSortPreset =>
  WATER_SORT_PRESETS.find((preset) => preset.id === id) ?? WATER_SORT_PRESETS[0]!

/** The first ones differ most: easy levels use only those. */
export const WATER_SORT_COLORS = [
  { id: 'blue', color: '#2f7de8', light: '#7db4ff', dark: '#1f5fbd' },
  { id: 'yellow', color: '#ffc91f', light: '#ffe783', dark: '#e0a400' },
  { id: 'red', color: '#e8453c', light: '#ff8d82', dark: '#bf2c24' },
  { id: 'green', color: '#3aa84e', light: '#84d98e', dark: '#27803a' },
  { id: 'pink', color: '#ff94c2', light: '#ffd0e4', dark: '#e070a2' },
  { id: 'brown', color: '#74482f', light: '#a87d66', dark: '#55321e' },
  { id: 'sky', color: '#7fdcf2', light: '#c9f5ff', dark: '#53b9d3' },
  { id: 'purple', color: '#8a4fd8', light: '#bb92f0', dark: '#6a35b0' },
  { id: 'orange', color: '#f98a1d', light: '#ffc07f', dark: '#d06a05' },
  { id: 'grey', color: '#8b939c', light: '#c3c9cf', dark: '#666e77' },
]
