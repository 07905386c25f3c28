/** The difficulties of the match-3 challenge. */
import type { TextKey } from '@/utils/i18n'
import type { MascotIcon } from '@/game-kit/icons'

/** The kinds of pieces, each with a colour and a shape of its own. A level uses the first ones. */
export const MATCH3_SYMBOLS: { id: MascotIcon }[] = [
  { id: 'strawberry' },
  { id: 'clover' },
  { id: 'grapes' },
  { id: 'star' },
  { id: 'droplet' },
  { id: 'orange' },
]

export interface Match3Preset {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: MascotIcon
  rows: number
  cols: number
  symbol_count: number
  move_limit: number
  hint_count: number
  shuffle_count: number
  targets: { symbol: string; count: number }[]
}

const collect = (count: number, kinds: number) => MATCH3_SYMBOLS.slice(0, kinds).map(({ id }) => ({ symbol: id, count }))

export const MATCH3_PRESETS: Match3Preset[] = [
  {
    id: 'easy',
    name: 'gameKit.easy',
    icon: 'smile',
    rows: 7,
    cols: 7,
    symbol_count: 5,
    move_limit: 20,
    hint_count: 5,
    shuffle_count: 3,
    targets: collect(18, 2),
  },
  {
    id: 'medium',
    name: 'gameKit.medium',
    icon: 'fire',
    rows: 8,
    cols: 8,
    symbol_count: 6,
    move_limit: 22,
    hint_count: 4,
    shuffle_count: 3,
    targets: collect(15, 2),
  },
  {
    id: 'hard',
    name: 'gameKit.hard',
    icon: 'crown',
    rows: 8,
    cols: 8,
    symbol_count: 6,
    move_limit: 25,
    hint_count: 3,
    shuffle_count: 2,
    targets: collect(18, 3),
  },
  {
    id: 'expert',
    name: 'gameKit.expert',
    icon: 'skull',
    rows: 8,
    cols: 8,
    symbol_count: 6,
    move_limit: 22,
    hint_count: 2,
    shuffle_count: 2,
    targets: collect(20, 3),
  },
]

export const presetOf = (id: unknown): Match3Preset => MATCH3_PRESETS.find((preset) => preset.id === id) ?? MATCH3_PRESETS[0]!
