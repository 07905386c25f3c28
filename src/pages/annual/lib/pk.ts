/** How the two figures of a match are shown side by side. */

/** Whole, or with one decimal. */
export const sayFigure = (value = 0): string => (Number.isInteger(value) ? String(value) : String(Math.round(value * 10) / 10))

/** In percent of the larger one. What isn't nothing can be seen. */
export function barWidth(value = 0, mine = 0, theirs = 0): number {
  const most = Math.max(mine, theirs)
  return most > 0 ? Math.min(100, Math.max(3, Math.round((value / most) * 100))) : 0
}
