/** Large numbers in few signs. */
import { numberOf } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { CHINESE, getLocale, t } from '@/utils/i18n'

/** 12,345 is 1.2万; English has no word for ten thousand. Nothing is said of 0. */
export function formatHallCount(value: unknown): string {
  const count = numberOf(value)
  if (count <= 0) return ''
  return count >= 10_000 && getLocale() === CHINESE
    ? `${(count / 10_000).toFixed(1)}${t('gameHallPage.tenThousandShort')}`
    : formatCount(count)
}

export const formatDetailCount = (value: unknown): string => formatHallCount(value) || '0'
