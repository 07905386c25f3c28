/** Joins the free membership of a brand, from whatever page offers what members eat there. */
import { brandApi } from '@/api/modules/brand'
import { useAction } from '@/composables/useAction'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'

export function useJoining(ids: () => { brand_id: number; homepage_id: number }, joined: () => unknown) {
  const { busy: isJoining, run: join } = useAction(async () => {
    if (!getAccessToken()) return void openLogin()
    try {
      await brandApi.joinBrandMember(ids())
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, t('dishDetailPage.joinFailed')))
      return
    }
    showToast(t('dishDetailPage.joined'), { done: true })
    await joined()
  })
  return { isJoining, join }
}
