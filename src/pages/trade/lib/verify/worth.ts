import { couponWorth } from '@/utils/coupon-worth'

/** "¥8", "8.5折", "免费" */
export function worthText({ value = '', unit = '' }: { value?: string | number; unit?: string }): string {
  if (unit === '元') return `¥${value}`
  const worth = couponWorth({ amount: String(value), unit })
  return worth.amount + worth.unit
}
