import { ref } from 'vue'
import { showToast } from '@/utils/dialog'
import { markGuideSeen } from '@/utils/first-run'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'

const LAST_SLIDE = 2
const HOME = { url: '/pages/home/index' }

export function useGuide() {
  const current = ref(0)

  const next = () => void (current.value = Math.min(LAST_SLIDE, current.value + 1))
  const follow = (event: unknown) => void (current.value = (event as { detail: { current: number } }).detail.current)

  /** Skipping counts as having seen it. */
  async function finish(): Promise<void> {
    markGuideSeen()
    await callPlatform('switchTab', HOME)
      .catch(() => callPlatform('reLaunch', HOME))
      .catch(() => showToast(t('common.retryLater')))
  }

  const openRules = () =>
    callPlatform('navigateTo', { url: '/pages/user/help?section=promotion' }).catch(() => showToast(t('guidePage.rulesOpenFail')))

  return { current, next, follow, finish, openRules }
}
