import '../texts-lists'
import { expect, it } from 'vitest'
import { activityRow } from './activity-row'
import { brandProductCard, hasFullPages } from './brand-product'
import { emptyStats, reviewItem, withSummary } from './reviews'

it.each([
  [
    { points: 0, integral: 50, cash_price: 9.9 },
    { points: 0, cash: 9.9 },
  ],
  [
    { integral: 50, cash_price: 0, original_price: 12 },
    { points: 50, cash: 0 },
  ],
  [
    { is_new: 1, is_recommend: 1 },
    { badge: 'new', source: 'integral', soldCount: 0 },
  ],
])('reads a product %o: only what is missing falls through', (record, expected) => {
  expect(brandProductCard({ id: 1, ...record })).toMatchObject(expected)
})

it('has another page only after a full one that was not the last', () => {
  const answer = (count: number, last_page?: number) => ({ list: Array.from({ length: count }, () => ({})), pagination: { last_page } })
  expect([hasFullPages(answer(20, 3), 1), hasFullPages(answer(20), 1), hasFullPages(answer(19, 3), 1)]).toEqual([true, false, false])
})

it.each([
  [{ type: 'promotion', id: 0 }, '/pages/activity/promotion?brand_id=7'],
  [{ id: 4 }, '/pages/activity/detail?id=4'],
  [{ type: 'trial', id: 4 }, '/pages/trial/online/detail?id=4&source=brand'],
  [{ type: 'auction', id: 4 }, ''],
  [{ type: 'seckill', id: 0 }, ''],
])('leads from %o to its page', (record, page) => {
  expect(activityRow(record, 7).page).toBe(page)
})

it('keeps the plain words of a review beside its markup, and figures that an answer leaves out', () => {
  expect(reviewItem({ content: '<b>好</b>喝' })).toMatchObject({ is_html: true, content_text: '好喝', name: '用户' })
  const stats = emptyStats()
  stats.review.rated_count = 8
  expect(withSummary(stats, { summary: { total: 9, avg_rating: 4.5 } }, 3).review).toMatchObject({
    total: 9,
    rated_count: 8,
    avg_rating: 4.5,
  })
})
