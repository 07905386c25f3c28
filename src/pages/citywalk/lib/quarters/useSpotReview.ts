/** What members say of a place, and the one review that each of them may write and change. */
import { reactive, ref, shallowRef } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { citywalkApi, type SpotReview, type SpotReviews } from '@/api/modules/citywalk'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import { EMOJI_TABLE } from '@/utils/emoji'
import { useLoginFirst } from './login-first'
import { reviewedIn, sayOfSpot as say, SCORES, type Score } from './spot-facts'
import { useSentPictures } from './useSentPictures'

const SHOWN = 10
const LEAST_LETTERS = 5
const LEAST_SCORE = 0.5

export function useSpotReview(spotId: () => number, kind: () => string) {
  const reviews = shallowRef<SpotReview[]>([])
  const summary = shallowRef<SpotReviews['summary']>({})
  const own = shallowRef<SpotReview | null>(null)
  const isOpen = ref(false)
  const mayAct = useLoginFirst()
  const form = reactive({ rating: 5, content: '', dim1_score: 0, dim2_score: 0, dim3_score: 0 })
  const pictures = useSentPictures('citywalk_spot_review', { sending: () => say('sending'), failed: () => say('notSent') })

  async function load(): Promise<void> {
    const found = bodyOf(
      await citywalkApi.getSpotReviews(spotId(), { page: 1, limit: SHOWN }).catch(() => undefined),
    ) as Partial<SpotReviews>
    reviews.value = extractList<SpotReview>(found)
    summary.value = found.summary ?? {}
    own.value = found.my_review ?? null
  }

  function write(): void {
    if (!mayAct(say('needLogin'))) return
    const { rating = 5, content = '', images = [] } = own.value ?? {}
    Object.assign(form, { rating, content }, Object.fromEntries(SCORES.map((score) => [score, own.value?.[score] ?? 0])))
    pictures.restart(images)
    isOpen.value = true
  }

  const setScore = (score: Score, value: number) => {
    form[score] = Math.min(5, Math.max(LEAST_SCORE, value || LEAST_SCORE))
  }
  const addEmoji = (emoji: string) => {
    form.content += `[:pembrik_${EMOJI_TABLE[emoji]!.idx}:]`
  }

  const { busy, run: send } = useAction(async () => {
    const content = form.content.trim()
    if ([...content].length < LEAST_LETTERS) return showToast(say('tooShort'))
    const missing = reviewedIn(kind()).scores.find(({ id }) => !form[id])
    if (missing) return showToast(say('missingScore', { name: missing.name }))
    await citywalkApi.reviewSpot(spotId(), { ...form, content, images: pictures.images })
    isOpen.value = false
    showToast(say(own.value ? 'reviewChanged' : 'reviewed'), { done: true })
    await load()
  })

  return { reviews, summary, own, load, write, editor: reactive({ isOpen, form, pictures, busy, setScore, addEmoji, send }) }
}
export type SpotReviewEditor = ReturnType<typeof useSpotReview>['editor']
