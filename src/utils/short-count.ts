import { numberOf } from './fields'
import { formatCount } from './gold-eggs'
import { CHINESE, getLocale } from './i18n'

const short = (count: number) => (count < 100 ? Number(count.toFixed(1)) : Math.round(count))

/** 1,234, and from ten thousand on 1.3万 in Chinese and 12.8k elsewhere: as counts stand where little room is. */
export function shortCount(value?: unknown): string {
  const count = numberOf(value)
  if (count < 10_000) return formatCount(count)
  if (getLocale() === CHINESE) return `${short(count / 10_000)}万`
  return count < 1_000_000 ? `${short(count / 1000)}k` : `${short(count / 1_000_000)}M`
}
