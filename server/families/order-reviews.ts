/** What members say about their orders, and each review on a page of its own. */
import type { orderReviewApi } from '@/api/modules/order-review'
import { ownOrder } from '../domain/orders'
import { reviewOrder, reviewRecord } from '../domain/product-reviews'
import { answerOnce } from '../domain/requests'
import { answers, defineFamily, refuse } from '../family'

/**
 * Takes a member's review of one of their orders, and shows a single review by its id. The posted
 * fields are read and bounded before answerOnce gets its callback, so bad input is refused before
 * the order is looked up or anything is written.
 */
const MOST_TAGS = 5
const LONGEST_TAG = 20
/**
 * A long tag is cut to 20 characters, but one that isn't a string refuses the whole review.
 */
const tagOf = (tag: unknown) => (typeof tag === 'string' ? tag.slice(0, LONGEST_TAG) : refuse(400, '参数不正确：tags'))

export default defineFamily({
  spoken: { '/reviews': 'tags reward' },
  routes: {
    'POST /review/order': answers<typeof orderReviewApi.submitOrderReview>((call) => {
      const { db, memberId, input, now } = call
      const rating = input.integer('rating', undefined, 1, 5)
      // One rating fills all three scores: a 4 gives quality 4, service 4 and reputation 4.
      const review = {
        quality: rating,
        service: rating,
        reputation: rating,
        content: input.text('content', '', 1000).trim(),
        images: input.pictures('images', 9),
        tags: input.list('tags', [], MOST_TAGS).map(tagOf),
        anonymous: input.flag('anonymous'),
      }
      return answerOnce(call, () => ({ id: reviewOrder(db, ownOrder(db, input.id('order_id'), memberId), review, now) }))
    }),
    'GET /reviews/:id': answers<typeof orderReviewApi.getReviewDetail>(({ db, input, visitorId }) =>
      reviewRecord(db, input.id(), visitorId),
    ),
  },
})
