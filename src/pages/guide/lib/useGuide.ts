import { ref } from 'vue'
import { markGuideSeen } from '@/utils/first-run'
import { t } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'

const LAST_SLIDE = 2

export function useGuide() {
  const current = ref(0)

  const next = () => void (current.value = Math.min(LAST_SLIDE, current.value + 1))
  const follow = (event: unknown) => void (current.value = (event as { detail: { current: number } }).detail.current)

  /** Skipping counts as having seen it. */
  async function finish(): Promise<void> {
    markGuideSeen()
    await openPage('/pages/home/index', { missing: t('common.retryLater') })
  }

  const openRules = () => openPage(pageUrl('/pages/user/help', { section: 'promotion' }), { missing: t('guidePage.rulesOpenFail') })

  return { current, next, follow, finish, openRules }
}
