import { couponWorth } from '@/subjects/sales/coupon-worth'
import { numberOf } from '@/utils/fields'
import { shortAmount } from '@/utils/money'

/** "¥8", "8.5折", "免费" */
export function worthText({ value = '', unit = '' }: { value?: string | number; unit?: string }): string {
  // A figure alone is money.
  if (unit === '元' || (!unit && numberOf(value))) return `¥${shortAmount(numberOf(value))}`
  const worth = couponWorth({ amount: String(value), unit })
  return worth.amount + worth.unit
}
