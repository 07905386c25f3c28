/** What members exchange most, of a day and of a week. */
import type { ListicleItem } from '@/api/modules/square'
import { countOf } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'

/**
 * The request and the text keys of one ranking, so that both periods can run through the same
 * code.
 */
interface Period {
  load: 'getDailyHot' | 'getWeeklyTop'
  title: TextKey
  line: TextKey
  description: TextKey
}
export const PERIODS: Record<'daily' | 'weekly', Period> = {
  daily: {
    load: 'getDailyHot',
    title: 'squareRankingsPage.dailyTitle',
    line: 'squareRankingsPage.dailyLine',
    description: 'squareRankingsPage.dailyDesc',
  },
  weekly: {
    load: 'getWeeklyTop',
    title: 'squareRankingsPage.weeklyTitle',
    line: 'squareRankingsPage.weeklyLine',
    description: 'squareRankingsPage.weeklyDesc',
  },
}

/**
 * A product_id of 0 gives way to id, so 0 and 7 yield 7; with neither the result is 0, and it is
 * never negative.
 */
export const productOf = ({ product_id, id }: ListicleItem) => Math.max(0, countOf(product_id, id))
export const rankOf = ({ rank }: ListicleItem) => rank || 1

const NAME_LETTERS = 14

/** The best one stands on the card; without its picture there is none to draw. */
export function rankingCard(title: string, items: ListicleItem[]): SharedCard {
  const [best] = items
  const image = resolveImageUrl(best?.image || best?.cover_image)
  // The empty title marks that there is no card, while shareTitle still carries the words for
  // sharing.
  if (!image) return { type: 'product', layout: '', title: '', shareTitle: title }
  // There can be no picture without a first entry, which is what allows the assertion here.
  const name = best!.name?.trim() ?? ''
  // The set keeps the order of the ranking, so the two brands on the card are those of the highest
  // entries.
  const brands = new Set(items.map(({ brand_name }) => brand_name?.trim() ?? '').filter(Boolean))
  return {
    type: 'product',
    layout: '',
    title,
    image,
    promo: t('squareRankingsPage.shareCardPromo', { n: items.length }),
    note: name && t('squareRankingsPage.shareCardNote', { name: name.length > NAME_LETTERS ? `${name.slice(0, NAME_LETTERS)}…` : name }),
    metas: [...brands].slice(0, 2),
  }
}
