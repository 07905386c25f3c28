/** How far something is, as people say it: 350 米, 1.2 公里, 1,054 公里. */
import { t } from '@/utils/i18n'

export function sayDistance(metres: number): string {
  if (Math.round(metres) < 1000) return t('place.metres', { n: Math.round(metres) })
  const far = metres / 1000
  return t('place.kilometres', { n: far < 100 ? far.toFixed(1) : Math.round(far) })
}
