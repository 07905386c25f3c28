/** A comment that is being written in the bar of a page: words, pictures, and whom it answers. */
import { computed, reactive, ref } from 'vue'
import type { NewComment } from '@/api/modules/community'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { getUgcSwitch, prepareImageForUpload } from '@/subjects/community/ugc'
import { whileLoading } from '@/utils/request'
import { uploadImageFile } from '@/utils/upload'
import { choosePictures } from '@/utils/upload/choose'
import type { ThreadComment } from './comment'
import { isLoggedIn } from './useThread'

export const MOST_PICTURES = 3
/** What the server takes at most. */
export const MOST_LETTERS = 500

export type Answered = Pick<ThreadComment, 'id' | 'name'>

export function useCommentDraft(say: (body: NewComment) => Promise<boolean | undefined>, mayWrite = isLoggedIn) {
  const draft = reactive({
    /** By the comment that they answer. */
    words: {} as Record<Answered['id'], string>,
    images: [] as string[],
    answered: undefined as Answered | undefined,
    get text(): string {
      return this.words[this.answered?.id ?? 0] ?? ''
    },
    set text(text) {
      this.words[this.answered?.id ?? 0] = text
    },
  })
  const isEmojiOpen = ref(false)
  const isFocused = ref(false)
  const publishSwitch = ref({ on: true, notice: '' })
  void getUgcSwitch('community').then((now) => (publishSwitch.value = now))
  const isEmpty = computed(() => !draft.text.trim() && !draft.images.length)

  function keep(postId: string | number): void {
    useKeptForm().keep(`comment_${postId}`, draft, 'words', 'images', 'answered')
    // An answer without a word was never begun: the next comment is for the post.
    if (isEmpty.value) draft.answered = undefined
  }

  function answer(comment: Answered | undefined): void {
    draft.answered = comment
    isFocused.value = !!comment
  }

  /** One after another: a failure ends the row, and what has arrived stays. */
  const { run: addPictures } = useAction(async () => {
    if (!mayWrite()) return
    const room = MOST_PICTURES - draft.images.length
    if (room <= 0) return showToast(t('communityDetailPage.maxImages3'))
    const paths = await choosePictures(room)
    if (!paths.length) return
    try {
      await whileLoading(t('common.uploading'), async () => {
        for (const path of paths) {
          const { url, fullUrl } = await uploadImageFile(await prepareImageForUpload(path, 'comment'), { scene: 'community' })
          if (!url && !fullUrl) throw new Error(t('common.uploadFailed'))
          draft.images.push(url || fullUrl)
        }
      })
    } catch (error) {
      logger.error('评论图片上传失败:', error)
      showToast(t('communityDetailPage.imageUploadFailed'))
    }
  })

  /** What is sent meanwhile waits in its field: it is another comment. */
  const { run: submit } = useAction(async () => {
    const { on, notice } = publishSwitch.value
    if (!on) return showToast(notice || t('communityDetailPage.commentFunctionDisabled'))
    if (isEmpty.value || !mayWrite()) return
    const { text, images, answered } = draft
    const body = { content: text.trim(), ...(images.length && { images: [...images] }), ...(answered && { parent_id: answered.id }) }
    if (!(await say(body))) return
    // What was added meanwhile is another comment.
    if (draft.words[answered?.id ?? 0] === text) delete draft.words[answered?.id ?? 0]
    draft.images = draft.images.filter((image) => !body.images?.includes(image))
    if (draft.answered === answered) draft.answered = undefined
    isEmojiOpen.value = false
  })

  return { draft, keep, isEmpty, isEmojiOpen, isFocused, answer, addPictures, submit }
}
