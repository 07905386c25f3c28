/** Visitors may look at the walks; whoever wants to take part logs in first and comes back to the page. */
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { openLogin } from '@/utils/navigation'

export function useLoginFirst() {
  const { later } = usePageTimers()
  return (words: string): boolean => {
    if (getAccessToken()) return true
    showToast(words)
    later(500, () => openLogin())
    return false
  }
}
