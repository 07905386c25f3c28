/** What members say about their orders, and each review on a page of its own. */
import { REFUSED } from '@/api/codes'
import type { orderReviewApi } from '@/api/modules/order-review'
import { ORDER } from '@/api/codes/order'
import { orderRecord } from '../../orders/order-record'
import { ownOrder } from '../../orders/order'
import { reviewFields, reviewOrder, reviewRecord } from '../product-reviews'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, refuse, type Call } from '../../family'

const MOST_TAGS = 5
const LONGEST_TAG = 20
const tagOf = (tag: unknown) => (typeof tag === 'string' ? tag.slice(0, LONGEST_TAG) : refuse(REFUSED.badRequest, '参数不正确：tags'))

/** Whether an order waits for its review, and what stands in the way. */
function check({ db, memberId, input }: Call) {
  input.oneOf('target_type', ['order'])
  const order = ownOrder(db, input.id('target_id'), memberId)
  const { review_id, can_review } = reviewFields(db, order)
  const message = order.status < ORDER.completed ? '收到商品后就可以评价' : '这笔订单不用评价'
  return { eligible: Number(can_review), reviewed: Number(!!review_id), message: can_review || review_id ? '' : message }
}

export default defineFamily({
  spoken: { '/reviews': 'tags reward' },
  routes: {
    'POST /review/order': answers<typeof orderReviewApi.submitOrderReview>((call) => {
      const { db, memberId, input, now } = call
      const rating = input.integer('rating', undefined, 1, 5)
      const review = {
        quality: rating,
        service: rating,
        reputation: rating,
        overall: true,
        content: input.text('content', '', 1000).trim(),
        images: input.pictures('images', 9),
        tags: input.list('tags', [], MOST_TAGS).map(tagOf),
        anonymous: input.flag('anonymous'),
      }
      return answerOnce(call, () => ({ id: reviewOrder(db, ownOrder(db, input.id('order_id'), memberId), review, now) }))
    }),
    'GET /review/check': answers<typeof orderReviewApi.checkReview>(check),
    'GET /integral/orders/:id': answers<typeof orderReviewApi.getReviewedOrder>(({ db, memberId, input, now }) => ({
      order: orderRecord(db, ownOrder(db, input.id(), memberId), now),
    })),
    'GET /reviews/:id': answers<typeof orderReviewApi.getReviewDetail>(({ db, input, visitorId }) =>
      reviewRecord(db, input.id(), visitorId),
    ),
  },
})
