/** The difficulties of the mahjong pairs, and the pictures on its tiles. */
import { type TextKey, type TextKeys } from '@/utils/i18n'

export interface LinkPreset {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: string
  rows: number
  /** An even number: tiles are laid out in pairs within their row. */
  cols: number
  symbol_count: number
  /** Seconds. */
  time_limit: number
  /** Each try takes one, found or not. */
  move_limit: number
  match_score: number
  base_score: number
  /** Points for each second and each move that is left. */
  time_bonus: number
  move_bonus: number
  hint_penalty: number
  undo_penalty: number
  shuffle_penalty: number
  hints: number
  undos: number
  shuffles: number
}

function row(
  id: TextKeys['gameKit'],
  icon: string,
  [rows, cols, symbol_count]: [number, number, number],
  [time_limit, spareMoves, base_score]: [number, number, number],
  [hints, undos, shuffles]: [number, number, number],
): LinkPreset {
  const points = { match_score: 20, time_bonus: 2, move_bonus: 10, hint_penalty: 40, undo_penalty: 20, shuffle_penalty: 60 }
  const move_limit = (rows * cols) / 2 + spareMoves
  const name = `gameKit.${id}` as const
  return { id, name, icon, rows, cols, symbol_count, time_limit, move_limit, base_score, ...points, hints, undos, shuffles }
}

export const LINK_PRESETS: LinkPreset[] = [
  row('easy', 'smile', [4, 6, 8], [120, 8, 200], [5, 8, 3]),
  row('medium', 'fire', [6, 6, 12], [180, 7, 300], [4, 6, 2]),
  row('hard', 'crown', [6, 8, 16], [240, 6, 400], [3, 5, 2]),
  row('expert', 'skull', [8, 8, 20], [300, 5, 500], [2, 4, 1]),
]

export const linkPresetOf = (id: unknown): LinkPreset => LINK_PRESETS.find((preset) => preset.id === id) ?? LINK_PRESETS[0]!

/** Flowers, fruit and what else lies on a feast's table. No two look alike at a glance. */
export const LINK_SYMBOLS = [
  'blossom',
  'rose',
  'sunflower',
  'clover',
  'cactus',
  'mushroom',
  'peach',
  'orange',
  'grapes',
  'watermelon',
  'banana',
  'strawberry',
  'pineapple',
  'lantern',
  'mahjong',
  'dice',
  'moon_cake',
  'red_packet',
  'gold_egg',
  'drum',
  'butterfly',
  'tropical_fish',
  'panda',
  'gem',
]
