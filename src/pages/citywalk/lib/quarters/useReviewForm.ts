/** What a member writes about a place: stars, scores in halves, words with emoji, and pictures. */
import { reactive, ref, toRef } from 'vue'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { showToast } from '@/utils/dialog'
import { withoutTokens, withTokens } from '@/utils/emoji'
import { sayOfSpot as say } from './spot-facts'
import type { SentPictures } from './useSentPictures'

const LEAST_LETTERS = 5
const LEAST_SCORE = 0.5

export interface Written {
  rating: number
  content: string
  images: string[]
  /** 0 for what was not rated. */
  scores: Record<string, number>
}

const NOTHING: Written = { rating: 5, content: '', images: [], scores: {} }

/** `place` is what it is about. `send` rejects or answers false where the form stays open. */
export function useReviewForm(place: () => string, pictures: SentPictures, send: (written: Written) => Promise<boolean | void>) {
  const isOpen = ref(false)
  const form = reactive({ rating: 5, content: '', scores: {} as Record<string, number>, images: toRef(pictures, 'images') })
  const keptForm = useKeptForm()

  /** Begins with the review that the member has written before, and with what they had begun to make of it. */
  function open(ownReview?: Written): void {
    const { rating, content, scores, images } = ownReview ?? NOTHING
    keptForm.begin(`${ownReview ? 'changed_' : ''}review_${place()}`, form, {
      rating: rating || 5,
      content: withoutTokens(content),
      scores: { ...scores },
      images: (images ?? []).filter(Boolean),
    })
    pictures.tip = ''
    isOpen.value = true
  }
  const setScore = (id: string, value: number) => {
    form.scores[id] = Math.min(5, Math.max(LEAST_SCORE, value || LEAST_SCORE))
  }
  const { busy, run: submit } = useAction(
    async () => {
      const content = form.content.trim()
      if ([...content].length < LEAST_LETTERS) return showToast(say('tooShort'))
      if ((await send({ ...form, content: withTokens(content) })) === false) return
      isOpen.value = false
      keptForm.forget()
    },
    { unsaid: 'citywalkSpotPage.reviewFailed' },
  )
  return reactive({ isOpen, form, pictures, busy, open, setScore, submit })
}
export type ReviewForm = ReturnType<typeof useReviewForm>
