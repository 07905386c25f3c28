/** The code of a brand's customer service, through which one joins its group. It is asked for at each opening. */
import { computed, ref } from 'vue'
import { orRefused } from '@/api/helpers'
import { scanApi } from '@/api/modules/scan'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { textIn, rowsOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { takeFailure } from '@/utils/request'

export function useGroupCode(brandId: () => string | number) {
  const isShown = ref(false)
  const { record, state, open, reload } = useRecord(
    async (id: string | number) => {
      try {
        // Whatever the server refuses: there is no code, and the shop tells how one joins.
        const answer = await orRefused(scanApi.getGroupCodes(id))
        return { picture: textIn(rowsOf(answer?.data?.qrcodes)[0], 'qr_code_url') }
      } catch (error) {
        // The dialog says it.
        takeFailure()
        throw error
      }
    },
    { failure: '获取企微二维码失败:' },
  )

  function show(): void {
    if (!brandId()) return showToast(t('scanGroup.noBrand'))
    isShown.value = true
    record.value = undefined
    void open(brandId())
  }
  const close = () => {
    isShown.value = false
  }
  return { isShown, picture: computed(() => record.value?.picture ?? ''), state, show, close, reload }
}
