/** The difficulties of the colour sort, and its colours. */
import type { TextKey } from '@/utils/i18n'

export interface ColorSortDifficulty {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: string
  /** As many bottles are full at first. */
  color_count: number
  empty_bottles: number
  hint_count: number
}

/** With a single spare bottle many deals could not be sorted. */
export const COLOR_SORT_DIFFICULTIES: ColorSortDifficulty[] = [
  { id: 'easy', name: 'gameKit.easy', icon: 'smile', color_count: 3, empty_bottles: 2, hint_count: 5 },
  { id: 'medium', name: 'gameKit.medium', icon: 'fire', color_count: 5, empty_bottles: 2, hint_count: 4 },
  { id: 'hard', name: 'gameKit.hard', icon: 'crown', color_count: 7, empty_bottles: 2, hint_count: 3 },
  { id: 'expert', name: 'gameKit.expert', icon: 'skull', color_count: 9, empty_bottles: 2, hint_count: 2 },
]

export const getColorSortDifficulty = (id: unknown): ColorSortDifficulty =>
  COLOR_SORT_DIFFICULTIES.find((difficulty) => difficulty.id === id) ?? COLOR_SORT_DIFFICULTIES[0]!

/** A ball's light side, its colour and its shadow. The first ones differ most: easy puzzles use only those. */
export const COLOR_SORT_PALETTE = [
  { id: 'red', light: '#ff9c8f', color: '#e8453c', dark: '#b3261e' },
  { id: 'yellow', light: '#fff0a8', color: '#ffc91f', dark: '#d99a00' },
  { id: 'blue', light: '#92bcff', color: '#2f6fe4', dark: '#1c4aa8' },
  { id: 'green', light: '#a5e8a0', color: '#3aa84e', dark: '#237535' },
  { id: 'pink', light: '#ffdcec', color: '#ff94c2', dark: '#d9659a' },
  { id: 'brown', light: '#b98d75', color: '#74482f', dark: '#4a2a18' },
  { id: 'sky', light: '#d8f8ff', color: '#6fd3ee', dark: '#3aa4c4' },
  { id: 'purple', light: '#cfa9ff', color: '#8a4fd8', dark: '#5f2fa3' },
  { id: 'orange', light: '#ffcf99', color: '#f98a1d', dark: '#c26100' },
]
