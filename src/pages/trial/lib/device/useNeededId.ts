/** A page that shows one thing goes back when nobody says which. */
import { usePageTimers } from '@/composables/usePageTimers'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { goBack } from '@/utils/navigation'

export function useNeededId() {
  const { later } = usePageTimers()
  return (...ids: (string | undefined)[]): string => {
    const id = ids.find(Boolean) ?? ''
    if (!id) {
      showToast(t('common.openFromList'))
      later(800, goBack)
    }
    return id
  }
}
