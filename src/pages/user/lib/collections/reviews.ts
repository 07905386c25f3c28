/** The member's reviews: where one is written, and what of them is shared. */
import type { MyReviewItem } from '@/api/modules/collections'
import { showToast } from '@/utils/dialog'
import { textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { resolveImageUrl } from '@/utils/server-address'

/** Not every server names its order. */
export function writeReview({ order_id, product_name }: MyReviewItem): void {
  const missing = t('myReviewsPage.goReviewToast', { name: product_name })
  if (order_id) void openPage(pageUrl('/pages/trade/order/review', { id: order_id }), { missing })
  else showToast(missing)
}

/** Its own page, with the shop's answer and what it has brought. */
export function openReview(review: MyReviewItem): void {
  if (review.review_id) void openPage(pageUrl('/pages/trade/order/review-detail', { id: review.review_id }))
  else if (review.status === 'pending') writeReview(review)
}

/** The first picture there is. */
export const coverOf = (reviews: MyReviewItem[]): string =>
  resolveImageUrl(reviews.map(({ product_image, images }) => textOf(product_image, images?.[0])).find(Boolean))

const MOST_NAMES = 2
/** The beginnings of product names, each once. */
export const namesOf = (reviews: MyReviewItem[]): string[] =>
  [...new Set(reviews.map(({ product_name }) => [...textOf(product_name)].slice(0, 6).join('')).filter(Boolean))].slice(0, MOST_NAMES)
