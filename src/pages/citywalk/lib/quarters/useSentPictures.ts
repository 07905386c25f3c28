/** Pictures of a text, sent as soon as they are chosen. What did not arrive is said until others are chosen. */
import { reactive, ref } from 'vue'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import '@/components/community/texts'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { textOf } from '@/utils/fields'
import { uploadImageFile, type UploadOptions, type UploadResult } from '@/utils/upload'
import { pickPictures } from '@/utils/upload/choose'

export const MOST_PICTURES = 9

/**
 * `to` is what they are for. `words` says that they are on their way, that some did not arrive, that the phone offers none, and,
 * where a member may ask for more than there is room for, that these are enough.
 */
export function useSentPictures(
  to: string | (() => UploadOptions),
  words: { sending: () => string; failed: () => string; barred?: () => string; enough?: () => string },
) {
  const images = ref<string[]>([])
  const tip = ref('')

  const { busy: isSending, run: add } = useAction(async () => {
    const room = MOST_PICTURES - images.value.length
    if (room <= 0) return showToast(words.enough?.() ?? t('communityPage.picturesFull', { n: MOST_PICTURES }))
    const chosen = await pickPictures(room).catch(() => {
      tip.value = (words.barred ?? words.failed)()
      return []
    })
    if (!chosen.length) return
    tip.value = words.sending()
    let isComplete = true
    for (const file of chosen) {
      const sent = await uploadImageFile(file, typeof to === 'string' ? { scene: to } : to()).catch((error) => {
        logger.warn('图片上传失败:', error)
        return {} as Partial<UploadResult>
      })
      // The full address, where the server says it besides the short one.
      const address = textOf(sent.abs, sent.url, sent.path, sent.fullUrl)
      if (address && images.value.length < MOST_PICTURES) images.value = [...images.value, address]
      isComplete &&= !!address
    }
    tip.value = isComplete ? '' : words.failed()
  })

  const remove = (index: number) => {
    images.value = images.value.filter((_, at) => at !== index)
  }
  function restart(before: string[] = []) {
    images.value = before.filter(Boolean)
    tip.value = ''
  }
  return reactive({ images, most: MOST_PICTURES, asks: !!words.enough, tip, isSending, add, remove, restart })
}
export type SentPictures = ReturnType<typeof useSentPictures>
