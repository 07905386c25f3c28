/** What the member wants to hear of. A switch shows its new place at once, and goes back when the server has not taken it. */
import { onShow } from '@dcloudio/uni-app'
import { reactive, ref } from 'vue'
import { extractList } from '@/api/helpers'
import {
  notificationSettingsApi as api,
  type NotificationSettingCategory,
  type NotificationSettingItem,
} from '@/api/modules/notification-settings'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { confirmDialog, showToast } from '@/utils/dialog'
import { rowsOf } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { reasonOr } from '@/utils/request'
import { within } from '@/utils/within'
import { NOTIFICATION_CHANNELS } from './choices'

const say = textsOf('notificationSettingsPage')
const FRESH_MS = 30_000
const WAIT_MS = 6000

/** A refusal has a reason; without an answer it was the connection. */
function reasonOf(error: unknown): string {
  const { bizCode } = (error ?? {}) as { bizCode?: unknown }
  return bizCode ? reasonOr(error, say('opFailed')) : say('networkError')
}

export function useNotificationSettings() {
  const categories = ref<NotificationSettingCategory[]>([])
  const loading = ref(true)
  const watchdog = useLoadTimeout({ timeout: WAIT_MS, onTimeout: () => (loading.value = false) })
  let loadedAt = 0

  /** Beside a change that went well it says nothing of its own. */
  async function load({ quiet = false } = {}): Promise<void> {
    loading.value = !categories.value.length
    watchdog.arm()
    try {
      const groups = extractList<NotificationSettingCategory>(await api.getNotificationSettings())
      if (groups.length) categories.value = groups.map((group) => ({ ...group, items: rowsOf(group.items) }))
    } catch (error) {
      logger.error('加载通知设置失败:', error)
      if (!quiet) showToast(reasonOf(error))
    } finally {
      loading.value = false
      loadedAt = Date.now()
      watchdog.clear()
    }
  }
  onShow(() => {
    if (Date.now() - loadedAt > FRESH_MS) void load()
  })

  /** Where a switch stands whose change is on its way, by type or category. */
  const moved = reactive<Record<string, boolean>>({})

  async function change(key: string, isOn: boolean, call: () => Promise<unknown>, failure: string, done: () => unknown): Promise<void> {
    if (key in moved) return
    moved[key] = isOn
    try {
      // An answer that says nothing is no yes: what the server holds is read anew.
      await ((await call()) ? done() : within(WAIT_MS, load()))
    } catch (error) {
      logger.error(failure, error)
      showToast(reasonOf(error))
    } finally {
      delete moved[key]
    }
  }

  const itemOf = (type: string) => categories.value.flatMap(({ items }) => items).find((item) => item.notification_type === type)

  const switchItem = ({ notification_type }: NotificationSettingItem, isOn: boolean) => {
    const enabled = isOn ? 1 : 0
    return change(
      notification_type,
      isOn,
      () => api.updateNotificationSettings({ notification_type, enabled }),
      '更新通知设置失败:',
      () => {
        const item = itemOf(notification_type)
        if (item) item.enabled = enabled
        showToast(say(isOn ? 'enabled' : 'disabled'), { done: true, duration: 1000 })
      },
    )
  }

  const chooseChannel = ({ notification_type }: NotificationSettingItem, position: number) => {
    const channel = NOTIFICATION_CHANNELS[position]!.value
    return change(
      `${notification_type}:channel`,
      true,
      () => api.updateNotificationSettings({ notification_type, channel }),
      '更改推送渠道失败:',
      () => {
        const item = itemOf(notification_type)
        if (item) item.channel = channel
        showToast(say('channelSet'), { done: true, duration: 1000 })
      },
    )
  }

  const switchCategory = ({ category, items }: NotificationSettingCategory, isOn: boolean) => {
    const enabled = isOn ? 1 : 0
    return change(
      `category:${category}`,
      isOn,
      () => api.toggleCategory({ category, enabled }),
      '切换分类失败:',
      () => {
        for (const item of items) item.enabled = enabled
        void load({ quiet: true })
        const words = isOn ? 'notificationSettingsPage.categoryEnabled' : 'notificationSettingsPage.categoryDisabled'
        showToast(t(words), { done: true, duration: 1500 })
      },
    )
  }

  async function reset(): Promise<void> {
    const isSure = await confirmDialog({
      title: say('resetConfirmTitle'),
      note: say('resetConfirmContent'),
      yes: say('resetYes'),
      no: t('common.cancel'),
    })
    if (!isSure) return
    await change('reset', true, api.resetNotificationSettings, '恢复默认设置失败:', async () => {
      await within(WAIT_MS, load())
      showToast(say('resetDone'), { done: true, duration: 1500 })
    })
  }

  return { categories, loading, moved, load, switchItem, chooseChannel, switchCategory, reset }
}
