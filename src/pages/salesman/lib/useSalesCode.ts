/** A salesperson's code: the picture, the link behind it, and keeping the picture in the album. */
import { computed } from 'vue'
import { salespersonApi } from '@/api/modules/salesperson'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { t } from '@/utils/i18n'
import { resolveImageUrl } from '@/utils/server-address'
import { saveDownload } from '@/subjects/share'
import { ifSelling } from './selling'

export function useSalesCode() {
  const { record, state, open } = useRecord(() => ifSelling(salespersonApi.getQrCode()), { failure: '加载推广码失败:', keeps: true })
  const picture = computed(() => resolveImageUrl(record.value?.qr_image))

  const { busy, run: save } = useAction(() =>
    saveDownload(picture.value, {
      saved: t('salesmanQrcodePage.savedToAlbum'),
      downloaded: t('salesmanQrcodePage.downloaded'),
      failed: t('salesmanQrcodePage.downloadFailed'),
      refused: t('salesmanQrcodePage.saveFailedAuth'),
    }),
  )

  return { record, state, open, picture, busy, save }
}
