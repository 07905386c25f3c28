/** Large figures of posts and topics in a few characters: 1234 → "1,234", 15000 → "1.5w", in English "15.0k". */
import { numberOf } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { t } from '@/utils/i18n'

export function compactCount(value: unknown): string {
  const count = numberOf(value)
  if (count < 10000) return formatCount(count)
  return (count / Number(t('communityPage.largeUnitSize'))).toFixed(1) + t('communityPage.largeUnit')
}
