/** The prices on share cards and posters. */
import { t } from '@/utils/i18n'
import { shortAmount } from '@/utils/money'

export interface PriceFigures {
  points?: number | string
  cashPrice?: number | string
  originalPrice?: number | string
}

export interface PriceTexts {
  eggText: string
  cashText: string
  originalText: string
  discountText: string
  hasEgg: boolean
  hasCash: boolean
}

export function buildPriceTexts({ points, cashPrice, originalPrice }: PriceFigures): PriceTexts {
  const eggs = Number(points) || 0
  const cash = Number(cashPrice) || 0
  // The old price may come with its sign and separators.
  const before = Number(String(originalPrice ?? '').replace(/[^\d.]/g, '')) || 0
  const saved = cash > 0 && before > cash ? Math.round(100 * (1 - cash / before)) : 0
  return {
    eggText: eggs > 0 ? t('shareCard.eggs', { n: eggs }) : '',
    cashText: cash > 0 ? `¥${shortAmount(cash)}` : '',
    originalText: before > 0 ? `¥${shortAmount(before)}` : '',
    discountText: saved >= 50 ? t('shareCard.savesHalf') : saved >= 1 ? t('shareCard.saves', { n: saved }) : '',
    hasEgg: eggs > 0,
    hasCash: cash > 0,
  }
}
