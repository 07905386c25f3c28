/** How large a piece of ground is, as it is written everywhere: 9999 m², 1.50 万 m² (in English 1.50 ha). */
import { numberOf } from './fields'
import { t } from './i18n'

const LARGE = 10_000

export function sayArea(squareMetres: unknown): string {
  const area = numberOf(squareMetres)
  return area >= LARGE ? t('place.largeArea', { n: (area / LARGE).toFixed(2) }) : `${area} m²`
}
