/** The difficulties of the link game, and how many rows of one fit on a screen. */
import type { TextKey } from '@/utils/i18n'

export interface LinkLevel {
  id: string
  /** The key of its name. */
  name: TextKey
  icon: string
  /** Seconds. */
  time: number
  cols: number
  rows: number
  /** A small screen may take rows away, down to these. */
  fewestRows: number
  /** The eggs of a round are multiplied by it. */
  reward: number
  hints: number
  shuffles: number
}

export const LINK_LEVELS: LinkLevel[] = [
  {
    id: 'easy',
    name: 'linkGamePage.diffEasy',
    icon: 'smile',
    time: 180,
    cols: 6,
    rows: 4,
    fewestRows: 4,
    reward: 1,
    hints: 4,
    shuffles: 4,
  },
  {
    id: 'medium',
    name: 'linkGamePage.diffMedium',
    icon: 'fire',
    time: 150,
    cols: 6,
    rows: 6,
    fewestRows: 4,
    reward: 1.2,
    hints: 3,
    shuffles: 3,
  },
  {
    id: 'hard',
    name: 'linkGamePage.diffHard',
    icon: 'crown',
    time: 120,
    cols: 6,
    rows: 8,
    fewestRows: 6,
    reward: 1.5,
    hints: 2,
    shuffles: 2,
  },
  {
    id: 'expert',
    name: 'linkGamePage.diffExpert',
    icon: 'skull',
    time: 90,
    cols: 6,
    rows: 10,
    fewestRows: 6,
    reward: 2,
    hints: 1,
    shuffles: 1,
  },
]

export const linkLevelOf = (id: unknown): LinkLevel => LINK_LEVELS.find((level) => level.id === id) ?? LINK_LEVELS[1]!

/** Smaller than this a tile is hard to hit; larger it looks clumsy. In px. */
const [SMALLEST_CELL, LARGEST_CELL] = [40, 92]

/** The rows that fit between the bars of the page, and the side of a cell, for a space given in px. */
export function fitBoard({ cols, rows, fewestRows }: LinkLevel, width: number, height: number): { rows: number; cell: number } {
  const sideOf = (count: number) => Math.min(width / cols, Math.max(1, height) / count, LARGEST_CELL)
  let fitting = rows
  while (sideOf(fitting) < SMALLEST_CELL && fitting - 2 >= fewestRows) fitting -= 2
  return { rows: fitting, cell: sideOf(fitting) }
}
