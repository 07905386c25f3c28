/** What may be pushed to the phone, by kind. */
import { ref } from 'vue'
import { notificationSettingsApi as api, type SubscriptionStatus } from '@/api/modules/notification-settings'
import { showToast } from '@/utils/dialog'
import { isYes } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { reasonOr, whileLoading } from '@/utils/request'

export function usePushPreferences() {
  /** Absent until it has loaded: there is no section before. */
  const status = ref<SubscriptionStatus>()
  const changing = ref('')

  async function loadStatus(): Promise<void> {
    try {
      status.value = (await api.getSubscriptionStatus()) || undefined
    } catch (error) {
      logger.error('加载订阅状态失败:', error)
    }
  }

  async function togglePush(type: string): Promise<void> {
    if (changing.value || !status.value) return
    const isOn = isYes(status.value[type])
    changing.value = type
    let words: [text: string, isDone: boolean] | undefined
    try {
      const answer = await whileLoading(
        t(isOn ? 'notificationSettingsPage.unsubscribing' : 'notificationSettingsPage.resubscribing'),
        () => (isOn ? api.unsubscribe({ notification_type: type, reason: '用户主动取消' }) : api.resubscribe({ notification_type: type })),
      )
      if (answer) {
        status.value = { ...status.value, [type]: isOn ? 0 : 1 }
        words = [t(isOn ? 'notificationSettingsPage.unsubscribed' : 'notificationSettingsPage.resubscribed'), true]
      } else await loadStatus()
    } catch (error) {
      logger.error('切换订阅状态失败:', error)
      words = [reasonOr(error, t('notificationSettingsPage.opFailed')), false]
    }
    changing.value = ''
    if (words) showToast(words[0], { done: words[1], duration: words[1] ? 1000 : 2000 })
  }

  return { status, changing, loadStatus, togglePush }
}
