/** Checks a text, a picture or a video before it is published. What was found before stays until the next answer. */
import { computed, reactive, shallowRef } from 'vue'
import { aiApi } from '@/api/modules/ai'
import type { ContentVerdict } from '@/api/modules/ai-tools'
import { uploadApi } from '@/api/modules/upload'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { isBlank, textIn, withoutNulls, type PlainRecord } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'
import { rememberUploads } from '@/utils/upload/remembered'
import { showPart } from './show-part'

const say = textsOf('aiReviewPage')

export type ContentType = 'text' | 'image' | 'video'

/** What the server takes. */
const MOST_BYTES = 50 * 1024 * 1024

interface ChosenVideo {
  tempFilePath: string
  size: number
}
const pickVideo = (): Promise<ChosenVideo | undefined> => callPlatform('chooseVideo', { sourceType: ['album', 'camera'], compressed: true })
/** Mini programs no longer care for the other one. */
const pickMedia = async () =>
  (await callPlatform('chooseMedia', { count: 1, mediaType: ['video'] })).tempFiles[0] as ChosenVideo | undefined

/** Some servers say no more than a score and a few words. */
export function verdictOf(answer: Partial<ContentVerdict>): ContentVerdict {
  const knownVerdict = withoutNulls(answer)
  const { total_score = 100 } = knownVerdict
  const { risk = total_score < 60 ? 'high' : total_score < 80 ? 'medium' : 'low' } = knownVerdict
  return { evaluation: '', points: [], passed: risk !== 'high', ...knownVerdict, risk }
}

export function useContentReview() {
  const draft = reactive({ type: 'text' as ContentType, text: '', images: [] as string[], video: '' })
  const keptForm = useKeptForm('images')
  const keep = () => keptForm.keep('content_check', draft, 'type', 'text', 'images')
  keep()
  /** It says nothing of another kind that is chosen meanwhile. */
  const last = shallowRef<{ type: ContentType; verdict: ContentVerdict }>()
  const result = computed(() => (last.value?.type === draft.type ? last.value.verdict : undefined))
  const uploadImages = rememberUploads('ai_review')
  /** A second check of the same video does not send it again. */
  let sent = { file: '', address: '' }

  async function uploadVideo(file: string): Promise<string> {
    if (sent.file === file) return sent.address
    const answer = (await uploadApi.uploadImage(file, { scene: 'ai_review' })) as PlainRecord
    sent = { file, address: textIn(answer, 'path', 'url', 'full_url') }
    return sent.address
  }

  async function chooseVideo(): Promise<void> {
    let pick = pickVideo
    // #ifdef MP
    pick = pickMedia
    // #endif
    const choice = await pick().catch(() => undefined)
    if (!choice) return
    if (choice.size > MOST_BYTES) showToast(say('videoTooLarge'))
    else draft.video = choice.tempFilePath
  }

  const {
    busy: isReviewing,
    error,
    run: send,
  } = useAction(async () => {
    const { type, text, images, video } = draft
    const answer = await aiApi.reviewContent({
      type,
      content: text,
      images: type === 'image' ? await uploadImages(images) : [],
      video: type === 'video' ? await uploadVideo(video) : '',
    })
    if (!answer || isBlank(answer)) return
    keptForm.forget()
    // What is mended now waits for the next check.
    keep()
    last.value = { type, verdict: verdictOf(answer) }
    showPart('#result')
  })

  function review(): void {
    const { type, text, images, video } = draft
    if (type === 'text' && !text.trim()) showToast(say('needTextToast'))
    else if (type === 'image' && !images.length) showToast(say('needImageToast'))
    else if (type === 'video' && !video) showToast(say('needVideoToast'))
    // The login opens over this page, which keeps what was typed and chosen.
    else if (!getAccessToken()) void openLogin()
    else void send()
  }

  return {
    draft,
    result,
    isReviewing,
    problem: computed(() => (error.value ? say('reviewFailedToast') : '')),
    chooseVideo,
    review,
  }
}
