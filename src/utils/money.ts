/** What money and eggs are worth, and how amounts are written: the same for the app and the server. */
import { numberOf } from './fields'

/** What one gold egg is worth. */
export const FEN_PER_EGG = 1
export const EGGS_PER_YUAN = 100 / FEN_PER_EGG
/** 250 → "2.50": what so many eggs are worth in yuan. */
export const worthOf = (eggs: number): string => (Math.max(0, eggs) / EGGS_PER_YUAN).toFixed(2)

/** How long something that was ordered waits for its money. */
export const PAY_WITHIN = 15 * 60_000

/** The server keeps money in whole fen, and hands it out in yuan. */
export const yuan = (fen: number): number => fen / 100
export const fen = (yuan: number): number => Math.round(yuan * 100)

/**
 * What a transfer or withdrawal of so many eggs costs, at a rate in percent; part of an egg counts as one. In whole
 * ten-thousandths of a percent: 1.1 % of 3,000 is 33, where fractions would make it 34.
 */
export const feeOf = (amount: number, percent: number): number => Math.ceil((amount * Math.round(percent * 10_000)) / 1_000_000) || 0

// All below is given yuan.

/** "39.90-59.90": what a price lies between stays as it came. */
export const isRange = (amount: unknown): boolean => /^\s*\d[\d.,]*\s*[-–~]\s*\d[\d.,]*\s*$/.test(String(amount))

/** 9.9 → "¥9.90" */
export const yuanText = (amount: unknown): string => `¥${isRange(amount) ? String(amount).trim() : numberOf(amount).toFixed(2)}`

/** 1234.5 → "1,234.50", where the text around it says that it is money. */
export function groupedAmount(amount: unknown): string {
  const [whole = '', cents] = numberOf(amount).toFixed(2).split('.')
  return `${whole.replace(/\B(?=(\d{3})+$)/g, ',')}.${cents}`
}

/** 1234.5 → "¥1,234.50", for sums that may be large; below 0 the minus comes first. */
export const groupedYuan = (amount: unknown): string => groupedAmount(amount).replace(/^-?/, '$&¥')

/** 10 → "10", 9.9 → "9.90": where whole amounts are usual. The sign stands in the text around it. */
export const shortAmount = (amount: unknown): string =>
  isRange(amount) ? String(amount).trim() : numberOf(amount).toFixed(2).replace(/\.00$/, '')

/** 12 → "12", 12.5 → "12.5", 12.05 → "12.05": dishes on a menu. The sign stands beside it. */
export const formatYuanShort = (amount: unknown): string =>
  numberOf(amount)
    .toFixed(2)
    .replace(/\.00$/, '')
    .replace(/(\.\d)0$/, '$1')
