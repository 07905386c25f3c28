/** What others say about a product, and saying something oneself. */
import { reactive, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { exchangeApi, type ProductReview, type ProductReviews } from '@/api/modules/exchange'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { tokenizeEmoji } from '@/utils/emoji'
import { numberOf, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { sayAgo } from '@/utils/say-time'

/**
 * These names are at once fields of a review, fields of the draft and fields that the kept form
 * stores, so a change here must fit all three.
 */
export const REVIEW_SCORES = ['quality', 'service', 'reputation'] as const

/**
 * Rating and scores fill in for each other: a missing score takes the rating, and a missing rating
 * becomes the mean of the scores. Scores of 5, 4 and 3 without a rating give 4; with no rating, a
 * missing score counts as 0 in that mean.
 */
function entryOf(review: Foreign<ProductReview>) {
  const content = String(review.content ?? '')
  const rating = Number(review.rating) || 0
  const scores = REVIEW_SCORES.map((name) => Number(review[name]) || rating)
  return {
    id: Number(review.id),
    user: String(textIn(review, 'user', 'username', 'nickname') || t('exchangeDetailPage.anonymous')),
    avatar: String(review.avatar ?? ''),
    images: Array.isArray(review.images) ? review.images.map(String) : [],
    rating: rating || scores.reduce((sum, score) => sum + score, 0) / scores.length,
    content,
    segs: tokenizeEmoji(content),
    reply: textIn(review, 'reply'),
    time: sayAgo(review.created_at),
  }
}
export type ReviewEntry = ReturnType<typeof entryOf>

/**
 * Rounded to one decimal: 13 / 3 = 4.33 becomes 43 after multiplying and rounding, then 4.3. An
 * empty list gives 0 instead of NaN.
 */
const mean = (values: number[]) =>
  values.length ? Math.round((values.reduce((sum, value) => sum + value, 0) / values.length) * 10) / 10 : 0

/** Known once it has been read: a product whose reviews did not come is not one without reviews. */
const none = {
  isKnown: false,
  list: [] as ReviewEntry[],
  total: 0,
  avgRating: 0,
  avgQuality: 0,
  avgService: 0,
  avgReputation: 0,
  canReview: false,
}

export function useReviews() {
  // Each use starts from the same none object, so the summary is replaced as a whole, not changed
  // in place; a shallowRef would not notice an inner change either.
  const summary = shallowRef(none)
  const draft = reactive({ isOpen: false, submitting: false, content: '', quality: 0, service: 0, reputation: 0 })
  const keptForm = useKeptForm()
  // The product shown last. Both ways of filling the summary set it, and submit sends to it, so
  // one of them has to run before a review is sent.
  let productId = ''

  async function loadReviews(id: string): Promise<void> {
    productId = id
    // Once published it is empty, and that is kept as well.
    keptForm.keep(`product_review_${id}`, draft, 'content', ...REVIEW_SCORES)
    const answer = await exchangeApi.getProductReviews(id, { page: 1, limit: 20 }, true).then(bodyOf, () => undefined)
    // The member may have gone on to another product during the wait; its summary must not be
    // overwritten by this late answer.
    if (id !== productId) return
    // What others say did not come: one's own word may be taken all the same.
    if (!answer) return void (summary.value = { ...summary.value, canReview: summary.value.canReview || !!getAccessToken() })
    const { list, total, avg_rating, avg_quality, avg_service, avg_reputation, can_review } = answer as Partial<ProductReviews>
    const entries = rowsOf(list).map(entryOf)
    // A zero or missing total falls back to the rows that came, at most the 20 asked for, and a
    // missing average to the mean of their ratings.
    summary.value = {
      isKnown: true,
      list: entries,
      total: Number(total) || entries.length,
      avgRating: Number(avg_rating) || mean(entries.map(({ rating }) => rating).filter(Boolean)),
      avgQuality: Number(avg_quality) || 0,
      avgService: Number(avg_service) || 0,
      avgReputation: Number(avg_reputation) || 0,
      // Where nobody says who may, the server decides when it is sent.
      canReview: (can_review ?? undefined) === undefined ? !!getAccessToken() : !!Number(can_review),
    }
  }

  /** A brand's shop sends its reviews with the product. */
  function takeReviews({
    id,
    reviews,
    review_total,
    can_review,
  }: {
    id?: unknown
    reviews?: unknown
    review_total?: unknown
    can_review?: unknown
  }): void {
    // Setting this also makes loadReviews drop an answer still on its way for another product.
    productId = String(id)
    const rows = Array.isArray(reviews) ? (reviews as Foreign<ProductReview>[]) : []
    const list = rows.map(entryOf)
    // Rows marked overall count in the average rating but not in the means of the three scores.
    const scored = rows.filter(({ overall }) => !overall)
    const meanOf = (name: (typeof REVIEW_SCORES)[number]) =>
      mean(scored.map((row) => Number(row[name]) || Number(row.rating)).filter(Boolean))
    // Here a missing can_review means no, whereas loadReviews then goes by whether there is a
    // session.
    summary.value = {
      isKnown: true,
      list,
      total: numberOf(review_total) || list.length,
      avgRating: mean(list.map(({ rating }) => rating)),
      avgQuality: meanOf('quality'),
      avgService: meanOf('service'),
      avgReputation: meanOf('reputation'),
      canReview: !!can_review,
    }
  }

  const { run: submit } = useAction(
    async () => {
      const { quality, service, reputation } = draft
      const content = draft.content.trim()
      // Both checks return before the submitting flag is set, so nothing has to be undone.
      if (!content) return showToast(t('exchangeDetailPage.reviewEmpty'))
      if (!quality || !service || !reputation) return showToast(t('exchangeDetailPage.reviewScores'))
      draft.submitting = true
      try {
        await exchangeApi.submitProductReview(productId, { content, quality, service, reputation })
        showToast(t('exchangeDetailPage.reviewDone'), { done: true })
        // Reached only when the request succeeded. An error skips it, which leaves the sheet open
        // with the text and scores for another try.
        Object.assign(draft, { isOpen: false, content: '', quality: 0, service: 0, reputation: 0 })
      } finally {
        draft.submitting = false
      }
    },
    { afterwards: () => loadReviews(productId), unsaid: 'exchangeDetailPage.reviewFailed' },
  )

  return { summary, draft, loadReviews, takeReviews, submit }
}
