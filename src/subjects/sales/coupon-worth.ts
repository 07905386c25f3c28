/** What a coupon is worth, as each language says it: Chinese names the tenths to pay, English what is saved. */
import { textOf } from '@/utils/fields'
import { CHINESE, getLocale, t } from '@/utils/i18n'
import { percentOffOf } from './percent-off'

/** For figures that come with a Chinese unit, 元 or 折. */
export function couponWorth(figure: { amount?: string | number; unit?: string }): { amount: string; unit: string } {
  const worth = { amount: textOf(figure.amount), unit: textOf(figure.unit) }
  if (!worth.unit || getLocale() === CHINESE) return worth
  return {
    amount:
      worth.unit === '折' ? t('couponCenterPage.percentAmount', { n: worth.amount, p: percentOffOf(worth.amount) }) : `¥${worth.amount}`,
    unit: '',
  }
}
