/** The member's portrait: read when the page opens, and made anew on request. */
import { aiApi } from '@/api/modules/ai'
import type { UserPortrait } from '@/api/modules/ai-insights'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { whileLoading } from '@/utils/request'
import { hushFailure } from '@/utils/request/failure-words'

export function usePortrait() {
  const { record, state, open } = useRecord(async () => (await aiApi.getUserPortrait()) ?? ({} as UserPortrait), {
    failure: '画像加载失败:',
    keeps: true,
  })

  const { busy: isRebuilding, run: rebuild } = useAction(async () => {
    try {
      const fresh = await whileLoading(t('aiProfilePage.refreshing'), () => aiApi.getUserPortrait({ refresh: true }))
      if (fresh) record.value = fresh
      showToast(t('aiProfilePage.profileUpdated'), { done: true })
    } catch {
      hushFailure()
      showToast(t('aiProfilePage.refreshFailed'))
    }
  })

  return { record, state, open, isRebuilding, rebuild }
}
