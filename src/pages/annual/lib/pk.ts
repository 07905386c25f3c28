/** How the two figures of a match are shown side by side. */
import type { AnnualPk, PkResult } from '@/api/modules/footprint'
import { thisYear } from '@/composables/useAnnualReport'
import { numberOf } from '@/utils/fields'

/** Whatever is neither won nor lost is a draw. */
export const outcomeOf = ({ result }: { result: string }): PkResult => (result === 'win' || result === 'lose' ? result : 'tie')

/** The year isn't over: somebody is ahead, but nothing stands in the record. */
export const isOpen = (match: Pick<AnnualPk, 'result' | 'already'>, year: number): boolean =>
  year === thisYear() && !match.already && outcomeOf(match) !== 'tie'

/** Whole, or with one decimal. */
export const sayFigure = (value?: unknown): string => String(Math.round(numberOf(value) * 10) / 10)

/** In percent of the larger one. What isn't nothing can be seen. */
export function barWidth(value: unknown, mine: unknown, theirs: unknown): number {
  const most = Math.max(numberOf(mine), numberOf(theirs))
  return most > 0 ? Math.min(100, Math.max(3, Math.round((numberOf(value) / most) * 100))) : 0
}
