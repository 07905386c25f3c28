/** Pictures of a text, sent as soon as they are chosen. What did not arrive is said until others are chosen. */
import { reactive, ref } from 'vue'
import { useAction } from '@/composables/useAction'
import { showToast } from '@/utils/dialog'
import '@/components/community/texts'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { uploadImageFile, type UploadOptions } from '@/utils/upload'
import { pickPictures } from '@/utils/upload/choose'

export const MOST_PICTURES = 9

/** `to` is what they are for. `words` says that they are on their way, that some did not arrive, and that the phone offers none. */
export function useSentPictures(
  to: string | (() => UploadOptions),
  words: { sending: () => string; failed: () => string; barred?: () => string },
) {
  const images = ref<string[]>([])
  const tip = ref('')

  const { busy: isSending, run: add } = useAction(async () => {
    const room = MOST_PICTURES - images.value.length
    if (room <= 0) return showToast(t('communityPage.picturesFull', { n: MOST_PICTURES }))
    const chosen = await pickPictures(room).catch(() => {
      tip.value = (words.barred ?? words.failed)()
      return []
    })
    if (!chosen.length) return
    tip.value = words.sending()
    let isComplete = true
    for (const file of chosen) {
      const { url, path, fullUrl } = await uploadImageFile(file, typeof to === 'string' ? { scene: to } : to()).catch((error) => {
        logger.warn('图片上传失败:', error)
        return { url: '', path: '', fullUrl: '' }
      })
      const address = url || path || fullUrl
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
  return reactive({ images, most: MOST_PICTURES, tip, isSending, add, remove, restart })
}
export type SentPictures = ReturnType<typeof useSentPictures>
