/** The prices on share cards and posters. */
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { shortAmount } from '@/utils/money'
import { siteRoot } from '@/utils/server-address'
import { drawText, drawWhole, loadPicture, measure, TEXT_FONT, type Context, type Picture } from './canvas'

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
  const eggs = numberOf(points)
  const cash = numberOf(cashPrice)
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

export const EGG = '🥚'

/** A price as it is drawn, with the picture of the egg that it begins with. */
export interface DrawnPrice {
  text: string
  egg?: Picture
}

/** As a character the egg is white on most phones, and an empty box where no font has it. So it is drawn, like all over the app. */
export async function preparePrice(text: string): Promise<DrawnPrice> {
  const egg = text.startsWith(EGG) ? await loadPicture(`${siteRoot}/static/images/pembrik/gold-egg.png`) : undefined
  return egg ? { text: text.slice(EGG.length), egg } : { text }
}

const priceFont = (size: number) => `bold ${size}px ${TEXT_FONT}`

export const measurePrice = (ctx: Context, { text, egg }: DrawnPrice, size: number) =>
  text ? (egg ? size + 4 : 0) + measure(ctx, text, priceFont(size)) : 0

export function drawPrice(ctx: Context, { text, egg }: DrawnPrice, x: number, baseline: number, size: number, colour: string): void {
  if (egg) drawWhole(ctx, egg, x, baseline - size * 0.87, size, size)
  drawText(ctx, text, egg ? x + size + 4 : x, baseline, { font: priceFont(size), colour })
}
