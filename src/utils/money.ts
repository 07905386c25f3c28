/** How amounts of money are written. All amounts are in yuan. */
import { numberOf } from './fields'

/** 9.9 → "¥9.90" */
export const yuanText = (amount: unknown): string => `¥${numberOf(amount).toFixed(2)}`

/** 1234.5 → "¥1,234.50", for sums that may be large; below 0 the sign comes first. */
export function groupedYuan(amount: unknown): string {
  const [whole = '', cents] = Math.abs(numberOf(amount)).toFixed(2).split('.')
  return `${numberOf(amount) < 0 ? '-' : ''}¥${whole.replace(/\B(?=(\d{3})+$)/g, ',')}.${cents}`
}

/** 10 → "10", 9.9 → "9.90": where whole amounts are usual. The sign stands in the text around it. */
export const shortAmount = (amount: number): string => (Number.isInteger(amount) ? String(amount) : amount.toFixed(2))

/** 12 → "12", 12.5 → "12.5", 12.05 → "12.05": dishes on a menu. The sign stands beside it. */
export const formatYuanShort = (amount: unknown): string =>
  numberOf(amount)
    .toFixed(2)
    .replace(/\.00$/, '')
    .replace(/(\.\d)0$/, '$1')
