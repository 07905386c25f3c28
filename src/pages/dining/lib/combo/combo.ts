/** What a set meal says about itself where its record does not. */
import type { BrandCombo } from '@/api/modules/brand-combo'
import { numberOf } from '@/utils/fields'
import { t } from '@/utils/i18n'

/** Shown in place of the cover. */
export function coverWord({ people_count, name = '' }: Partial<BrandCombo>): string {
  if (numberOf(people_count) > 0) return t('diningCombo.people', { n: people_count! })
  const [, number] = /(\d+|[一二三四五六七八九十两]+)\s*人/.exec(name) ?? []
  return number ? `${number}人餐` : [...name].slice(0, 4).join('') || t('diningCombo.title')
}

export const itemCount = ({ item_count, items }: Partial<BrandCombo>): number => numberOf(item_count) || (items?.length ?? 0)

/** What it costs less than its dishes one by one, reckoned in fen. */
export const savingOf = ({ original_price, combo_price }: Partial<BrandCombo>): number =>
  Math.max(0, Math.round((numberOf(original_price) - numberOf(combo_price)) * 100) / 100)

/** A number as phones can call it. */
export const dialled = (phone: unknown): string => String(phone ?? '').replace(/[^\d+()-]/g, '')
