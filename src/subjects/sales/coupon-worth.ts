/** What a coupon is worth, as each language says it: Chinese names the tenths to pay, English what is saved. */
import { CHINESE, getLocale, t } from '@/utils/i18n'

/** 8.5 of ten is 15 per cent off; 0 where it makes no sense. */
export function percentOffOf(value: unknown): number {
  const tenths = Number(value)
  return tenths > 0 && tenths <= 10 ? Math.round(10 * (10 - tenths)) : 0
}

/** For figures that come with a Chinese unit, 元 or 折. */
export function couponWorth({ amount = '', unit = '' }: { amount?: string; unit?: string }): { amount: string; unit: string } {
  const worth = { amount: amount.trim(), unit: unit.trim() }
  if (!worth.unit || getLocale() === CHINESE) return worth
  return {
    amount:
      worth.unit === '折' ? t('couponCenterPage.percentAmount', { n: worth.amount, p: percentOffOf(worth.amount) }) : `¥${worth.amount}`,
    unit: '',
  }
}
