/** A member's new picture on its way to the server. */
import { showToast } from '@/utils/dialog'
import { recordOf, textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { whileLoading } from '@/utils/request'
import { uploadManager } from '@/utils/upload'
import { sendForm } from '@/utils/upload/send'

const LONGEST_SIDE = 800
const UPLOAD_PATIENCE = 30_000

/** The address where the picture stands now. Nothing when it didn't arrive: the member has read why. */
export async function uploadAvatarPicture(path: string): Promise<string> {
  const answer = await whileLoading(t('common.uploading'), async () => {
    const smaller = await uploadManager.compressImage(path, { maxWidth: LONGEST_SIDE, maxHeight: LONGEST_SIDE })
    return sendForm(smaller, {}, { timeout: UPLOAD_PATIENCE }).catch(() => undefined)
  })
  if (!answer) {
    showToast(t('common.uploadFailedRetry'))
    return ''
  }
  const body = recordOf(answer.data)
  const { url, path: stored } = recordOf(body.data)
  const address = textOf(url, stored, body.url)
  if (!address) showToast(textOf(body.message) || t('common.uploadFailed'))
  return address
}
