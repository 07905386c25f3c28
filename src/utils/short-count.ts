import { CHINESE, getLocale } from './i18n'

/** 999, 1.5k, and from ten thousand on 25.7w in Chinese and 257k elsewhere: as counts stand where little room is. */
export function shortCount(count = 0): string {
  if (!(count >= 1000)) return String(count || 0)
  if (count >= 10_000 && getLocale() === CHINESE) return `${(count / 10_000).toFixed(1)}w`
  if (count >= 1_000_000) return `${(count / 1_000_000).toFixed(1)}M`
  return `${(count / 1000).toFixed(count < 100_000 ? 1 : 0)}k`
}
