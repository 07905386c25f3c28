/** What the app keeps on the device, and clearing what is not needed for the login. */
import { ref } from 'vue'
import { usePersonalizationStore } from '@/stores/user/personalization'
import { confirmDialog, showToast } from '@/utils/dialog'
import { t, textsOf, type TextKey } from '@/utils/i18n'
import { removeStorageSafe } from '@/utils/storage'
import { isUnsent } from '@/utils/unsent'

const say = textsOf('settings')

export const SETTINGS_CACHE_KEEP_KEYS = [
  'auth_token',
  'auth_refresh_token',
  'auth_token_expire',
  'auth_user_info',
  'auth_device_id',
  'authorize_status',
  'appLocale',
]
/** Without them the next start would not know the language that the member chose. */
const isLanguage = (key: string) => key === 'appLocaleUserSelected' || key.startsWith('i18nPack:')
const isCache = (key: string) => !SETTINGS_CACHE_KEEP_KEYS.includes(key) && !isLanguage(key) && !isUnsent(key)

export const formatStorageSize = (kb: number) => (kb >= 1024 ? `${(kb / 1024).toFixed(1)}MB` : `${Math.max(0, Math.round(kb))}KB`)

function readFigures(): { size: string; keys: string[] } {
  try {
    const { keys, currentSize } = uni.getStorageInfoSync()
    return { size: formatStorageSize(currentSize), keys: keys.filter(isCache) }
  } catch {
    return { size: '0KB', keys: [] }
  }
}

/** `content` is the key of the question's text; it may use {n} and {size}. */
export function useCacheClear(content: TextKey) {
  const size = ref('0KB')
  const look = usePersonalizationStore()

  function refresh(): string[] {
    const figures = readFigures()
    size.value = figures.size
    return figures.keys
  }

  async function clear() {
    const keys = refresh()
    if (!keys.length) return showToast(say('noCache'))
    const isSure = await confirmDialog({
      title: say('cacheClearTitle'),
      note: t(content, { n: keys.length, size: size.value }),
      yes: say('confirmClear'),
      no: t('common.cancel'),
    })
    if (!isSure) return
    // The look goes now, not with the next start.
    look.resetSettings()
    look.applyNavBar()
    refresh().forEach(removeStorageSafe)
    if (refresh().length) showToast(say('clearFailed'))
    else showToast(say('cacheCleared'), { done: true })
  }

  return { size, refresh, clear }
}
