/** How a distributor's figures are written. */
import { numberOf } from '@/utils/fields'
import { groupedYuan } from '@/utils/money'

/** 1234.5 → "¥1,234.50"; what comes as text is shown as it came, and what nobody told is a dash. */
export const sumText = (amount: unknown): string =>
  amount === undefined ? '–' : typeof amount === 'string' && amount ? '¥' + amount : groupedYuan(amount)

/** 999 → "999", 1500 → "1.5k", 12000 → "1.2w" */
export function promoCount(value: unknown): string {
  if (value === undefined) return '–'
  const count = numberOf(value)
  if (count >= 10_000) return `${(count / 10_000).toFixed(1)}w`
  return count >= 1000 ? `${(count / 1000).toFixed(1)}k` : String(count)
}
