/** What members say of a place, and the one review that each of them may write and change. */
import { shallowRef } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { citywalkApi, type SpotReview, type SpotReviews } from '@/api/modules/citywalk'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { useLoginFirst } from './login-first'
import { reviewedIn, reviewsIn, sayOfSpot as say, SCORES, type Score } from './spot-facts'
import { useReviewForm } from './useReviewForm'
import { useSentPictures } from './useSentPictures'

const SHOWN = 10

/** `onReviewed` reads what the place's score has become. */
export function useSpotReview(spotId: () => number, kind: () => string, onReviewed?: () => unknown) {
  const reviews = shallowRef<SpotReview[]>([])
  const summary = shallowRef<SpotReviews['summary']>({})
  const ownReview = shallowRef<SpotReview | null>(null)
  const mayAct = useLoginFirst()
  const pictures = useSentPictures(() => ({ formData: { category: 'citywalk_spot_review' } }), {
    sending: () => say('sending'),
    failed: () => say('notSent'),
    barred: () => say('noPicker'),
    enough: () => say('enough'),
  })

  async function load(): Promise<void> {
    const found = bodyOf(
      await citywalkApi.getSpotReviews(spotId(), { page: 1, limit: SHOWN }).catch(() => undefined),
    ) as Partial<SpotReviews>
    reviews.value = reviewsIn<SpotReview>(extractList(found))
    summary.value = found.summary ?? {}
    ownReview.value = reviewsIn<SpotReview>([found.my_review])[0] ?? null
  }

  const editor = useReviewForm(
    () => `spot_${spotId()}`,
    pictures,
    async ({ scores, ...review }) => {
      const missing = reviewedIn(kind()).scores.find(({ id }) => !scores[id])
      if (missing) {
        showToast(say('missingScore', { name: missing.name }))
        return false
      }
      await citywalkApi.reviewSpot(spotId(), { ...review, ...(scores as Record<Score, number>) })
      showToast(say(ownReview.value ? 'reviewChanged' : 'reviewed'), { done: true })
      await Promise.all([load(), onReviewed?.()])
    },
  )

  function write(): void {
    if (!mayAct(say('needLogin'))) return
    const written = ownReview.value
    if (!written) return editor.open()
    const { rating, content = '', images = [] } = written
    editor.open({ rating, content, images, scores: Object.fromEntries(SCORES.map((score) => [score, numberOf(written[score])])) })
  }

  return { reviews, summary, ownReview, load, write, editor }
}
