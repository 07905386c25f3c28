import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { fail, platform } from '@tests/platform'
import { REFUSED } from '@/api/codes'
import type { ReviewDetailRecord } from '@/api/modules/order-review'
import { toReviewDetail } from './review-detail'
import { useOrderReview } from './useOrderReview'

const ORDER = {
  id: 8,
  status: 3,
  can_review: true,
  items: [
    { id: 4, name: '茶壶' },
    { id: 5, name: '杯子' },
  ],
}
const MISSING = fail(REFUSED.orderMissing, '订单不存在')
const sent = () => platform.requests.filter(({ path }) => path === '/review/order').map(({ data }) => data as object)

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

it('takes five words for the stars that were given, and sends the review once with them', async () => {
  platform.api({ 'GET /orders/8': ORDER, 'POST /review/order': fail(500, '出错了') })
  const { entry, step, open, rate, tick, submit, submitting } = useOrderReview()
  await open('8')
  expect([step.value, entry.value]).toMatchObject(['form', { id: 4, title: '茶壶', rating: 5 }])
  ;[...'123456'].forEach(tick)
  tick('2')
  expect(entry.value!.selectedTags).toEqual(['1', '3', '4', '5'])
  rate(3)
  tick('价格合适')
  Object.assign(entry.value!, { content: ' 好 ', anonymous: true })
  await submit()
  expect([submitting.value, entry.value!.content]).toEqual([false, ' 好 '])

  platform.api({ 'GET /orders/8': ORDER, 'POST /review/order': { id: 1 } })
  await Promise.race([Promise.all([submit(), submit()]), flushPromises()])
  const wish = { order_id: '8', rating: 3, content: '好', images: [], tags: ['价格合适'], anonymous: true }
  expect(sent().at(-1)).toMatchObject(wish)
  expect(new Set(sent().map((body) => JSON.stringify(body))).size).toBe(1)
  expect(submitting.value).toBe(true)
})

it('offers another order only where the server does not know the given one', async () => {
  const others = {
    list: [
      { id: 7, can_review: false },
      { id: 8, can_review: true },
    ],
  }
  platform.api({ 'GET /orders/9': MISSING, 'GET /orders': others, 'GET /orders/8': ORDER })
  const review = useOrderReview()
  await review.open('9')
  expect(review.order.value?.id).toBe(8)

  platform.api({ 'GET /orders/9': fail(500, '', 500), 'GET /orders': others, 'GET /orders/8': ORDER })
  const failed = useOrderReview()
  await failed.open('9')
  expect([failed.state.value, failed.entry.value]).toEqual(['error', undefined])

  platform.api({ 'GET /orders/9': MISSING, 'GET /orders': { list: [] } })
  const none = useOrderReview()
  await none.open('9')
  expect(none.state.value).toBe('missing')
})

it.each([
  [{ status: 3, can_review: false, review_id: 5 }, 'reviewed'],
  [{ status: 3, can_review: false, review_id: 0 }, 'closed'],
  [{ status: 2, can_review: false, review_id: 0 }, 'early'],
  [{ status: 6, can_review: false, review_id: 0 }, 'off'],
])('shows no form for an order with %o', async (fields, step) => {
  platform.api({ 'GET /orders/8': { ...ORDER, ...fields } })
  const review = useOrderReview()
  await review.open('8')
  expect(review.step.value).toBe(step)
})

it('dates an answer of the shop by the review where it has no date of its own', () => {
  const answer = { id: 1, rating: '4', created_at: '2026-12-20', merchantReply: '谢谢' } as unknown as ReviewDetailRecord
  expect(toReviewDetail(answer)).toMatchObject({ userName: '', rating: 4, merchantReply: '谢谢', replyDate: '2026-12-20', images: [] })
})
