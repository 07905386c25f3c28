/** How the two figures of a match are shown side by side. */
import type { PkResult } from '@/api/modules/footprint'

/** Whatever is neither won nor lost is a draw. */
export const outcomeOf = ({ result }: { result: string }): PkResult => (result === 'win' || result === 'lose' ? result : 'tie')

/** Whole, or with one decimal. */
export const sayFigure = (value = 0): string => (Number.isInteger(value) ? String(value) : String(Math.round(value * 10) / 10))

/** In percent of the larger one. What isn't nothing can be seen. */
export function barWidth(value = 0, mine = 0, theirs = 0): number {
  const most = Math.max(mine, theirs)
  return most > 0 ? Math.min(100, Math.max(3, Math.round((value / most) * 100))) : 0
}
