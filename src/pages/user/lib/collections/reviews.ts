/** The member's reviews: where one is written, and what of them is shared. */
import type { MyReviewItem } from '@/api/modules/collections'
import { textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { canOpen, openPage, pageUrl } from '@/utils/navigation'
import { resolveImageUrl } from '@/utils/server-address'

/** On the page of the order, and without that page beside the product. */
export function writeReview({ order_id, product_id, source, product_name }: MyReviewItem): void {
  const ofOrder = pageUrl('/pages/trade/order/review', { id: order_id })
  const ofProduct = pageUrl('/pages/exchange/detail', { id: product_id, source: source === 'merchant' && source, open_review: 1 })
  void openPage(canOpen(ofOrder) ? ofOrder : ofProduct, { missing: t('myReviewsPage.goReviewToast', { name: product_name }) })
}

/** The first picture there is. */
export const coverOf = (reviews: MyReviewItem[]): string =>
  resolveImageUrl(reviews.map(({ product_image, images }) => textOf(product_image, images?.[0])).find(Boolean))

const MOST_NAMES = 2
/** The beginnings of product names, each once. */
export const namesOf = (reviews: MyReviewItem[]): string[] =>
  [...new Set(reviews.map(({ product_name }) => [...textOf(product_name)].slice(0, 6).join('')).filter(Boolean))].slice(0, MOST_NAMES)
