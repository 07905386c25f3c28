/** What a member has written: posts, and reviews of products with those still to be written. */
import type { userApi } from '@/api/modules/user'
import { markupOf } from '../post-record'
import { OWN_WORDS, type Post } from '../posts'
import { appendReview, deleteReview, reviewsBy } from '../../products/product-reviews'
import { answers, defineFamily } from '../../family'
import { timeText } from '../../time'

/**
 * Limits only how many posts are sent. The sums are taken over all of them: with 250 posts the
 * list holds 200 and publishCount says 250.
 */
const MOST = 200

/** Under which tabs a post stands: with pictures, from a place, about a product. */
const kindsOf = ({ images, location, related }: Post) =>
  [images !== '[]' && 'image', location && 'visit', related.includes('"product"') && 'review'].filter(
    (kind) => typeof kind === 'string' && kind,
  ) as string[]

/**
 * Each route works with the id of the member who is logged in and takes none from the input, so
 * nobody can ask for the words of another. The rules for reviews lie in the product functions
 * called here.
 */
export default defineFamily({
  routes: {
    'GET /user/content': answers<typeof userApi.getMyContent>(({ db, memberId }) => {
      // The member is both the author asked for and the reader. Rejected posts are among the rows,
      // and are marked as such below.
      const posts = db.all<Post>(OWN_WORDS, { memberId, me: memberId })
      return {
        list: posts.slice(0, MOST).map((post) => ({
          id: post.id,
          title: markupOf(post.title || post.content),
          images: JSON.parse(post.images) as string[],
          time: timeText(post.created_at),
          likes: post.likes,
          comments: post.comments,
          views: post.views,
          kinds: kindsOf(post),
          is_rejected: post.review === 'rejected',
        })),
        stats: {
          publishCount: posts.length,
          likeCount: posts.reduce((sum, { likes }) => sum + likes, 0),
          commentCount: posts.reduce((sum, { comments }) => sum + comments, 0),
        },
      }
    }),
    'GET /user/reviews': answers<typeof userApi.getMyReviews>(({ db, memberId }) => ({ list: reviewsBy(db, memberId) })),
    'DELETE /user/reviews/:id': answers<typeof userApi.deleteMyReview>(({ db, memberId, input, now }) => {
      // The member goes along with the review id, so that a review of somebody else is refused as
      // not there.
      deleteReview(db, memberId, input.id(), now)
      return { message: '已删除' }
    }),
    'POST /user/reviews/:id/append': answers<typeof userApi.appendMyReview>(({ db, memberId, input, now }) => {
      // At most 500 characters, and only one addition for each review.
      appendReview(db, memberId, input.id(), input.text('content', undefined, 500), now)
      return { message: '评价成功' }
    }),
  },
})
