/** What members say of a place, and the one review that each of them may write and change. */
import { computed } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { citywalkApi, type SpotReview, type SpotReviews } from '@/api/modules/citywalk'
import { beside } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { within } from '@/utils/within'
import { useLoginFirst } from './login-first'
import { reviewedIn, reviewsIn, sayOfSpot as say, SCORES, type Score } from './spot-facts'
import { useReviewForm } from './useReviewForm'
import { useSentPictures } from './useSentPictures'

const SHOWN = 10
const A_MOMENT_MS = 2000

/** `onReviewed` reads what the place's score has become. */
export function useSpotReview(spotId: () => number, kind: () => string, onReviewed?: () => unknown) {
  const mayAct = useLoginFirst()
  const pictures = useSentPictures(() => ({ formData: { category: 'citywalk_spot_review' } }), {
    sending: () => say('sending'),
    failed: () => say('notSent'),
    barred: () => say('noPicker'),
    enough: () => say('enough'),
  })

  const {
    record,
    state,
    open: load,
  } = useRecord(async () => {
    const found: Partial<SpotReviews> = bodyOf(await citywalkApi.getSpotReviews(spotId(), { page: 1, limit: SHOWN }))
    return {
      reviews: reviewsIn<SpotReview>(extractList(found)),
      summary: found.summary ?? {},
      ownReview: reviewsIn<SpotReview>([found.my_review])[0],
    }
  })
  const reviews = computed(() => record.value?.reviews ?? [])
  const summary = computed<SpotReviews['summary']>(() => record.value?.summary ?? {})
  const ownReview = computed(() => record.value?.ownReview)

  const editor = useReviewForm(
    () => `spot_${spotId()}`,
    pictures,
    async ({ scores, ...review }) => {
      const missing = reviewedIn(kind()).scores.find(({ id }) => !scores[id])
      if (missing) {
        showToast(say('missingScore', { name: missing.name }))
        return false
      }
      const written = { ...review, ...(scores as Record<Score, number>) }
      await citywalkApi.reviewSpot(spotId(), written)
      showToast(say(ownReview.value ? 'reviewChanged' : 'reviewed'), { done: true })
      if (record.value) {
        const newReview = { ...ownReview.value, ...written } as SpotReview
        record.value = {
          ...record.value,
          ownReview: newReview,
          reviews: reviews.value.map((one) => (one.id === newReview.id ? newReview : one)),
        }
      }
      beside(() => Promise.all([load(), onReviewed?.()]))
    },
  )

  async function write(): Promise<void> {
    if (!mayAct(say('needLogin'))) return
    // Whoever has written before begins with that, also where it did not load at first.
    if (!record.value) await within(A_MOMENT_MS, load())
    const written = ownReview.value
    if (!written) return editor.open()
    const { rating, content = '', images = [] } = written
    editor.open({ rating, content, images, scores: Object.fromEntries(SCORES.map((score) => [score, numberOf(written[score])])) })
  }

  return { state, reviews, summary, ownReview, load, write, editor }
}
