import { refreshUnreadCounts } from '@/utils/badges'
import { readStorageSafe } from '@/utils/storage'
import { t } from '@/utils/i18n'
import { registerMiuiBadgeReceiver } from '@/utils/miui-badge'

const REWARD_DELAY = 1200
const SHOWN_REWARD_KEY = 'last_content_reward_log_id'

export interface PushMessage {
  title?: string
  params?: Record<string, unknown>
}

/** A tapped push message: the badges follow, and a reward is confirmed unless the content page has shown it already. */
export function handlePushClick({ title, params }: PushMessage): void {
  try {
    registerMiuiBadgeReceiver()
  } catch {
    /* launchers without badges */
  }
  refreshUnreadCounts({ force: true }).catch(() => {})

  const reward = Number(params?.reward_log_id)
  if (!(reward > 0)) return
  setTimeout(() => {
    if (Number(readStorageSafe<unknown>(SHOWN_REWARD_KEY, 0)) !== reward)
      uni.showToast({ title: title || t('pushMessage.reward'), icon: 'none', duration: 2500 })
  }, REWARD_DELAY)
}
