/** Large numbers in few signs. */
import { numberOf } from '@/utils/fields'
import { formatCount } from '@/utils/gold-eggs'
import { CHINESE, getLocale, t } from '@/utils/i18n'

const MANY = 10_000

/** 12,345 is 1.2万 in Chinese and 12.3K in English. Nothing is said of 0. */
export function formatHallCount(value: unknown): string {
  const count = numberOf(value)
  if (count <= 0) return ''
  if (count < MANY) return formatCount(count)
  return `${(count / (getLocale() === CHINESE ? MANY : 1000)).toFixed(1)}${t('gameHallPage.tenThousandShort')}`
}

export const formatDetailCount = (value: unknown): string => formatHallCount(value) || '0'
