/** Why announcements did not load, for what stands in their place. */
import { ref } from 'vue'
import { t } from '@/utils/i18n'
import { reasonOr, type ApiRequestError } from '@/utils/request'
import './texts'

export function lostReason(error: unknown): string {
  const { statusCode, isTimeout, isOffline, isUnanswered } = (error ?? {}) as Partial<ApiRequestError>
  const status = Number(statusCode)
  if (status >= 500 && status <= 599) return t('announcementPart.serverError')
  return isTimeout || isOffline || isUnanswered ? t('announcementPart.networkError') : reasonOr(error, t('announcementPart.networkError'))
}

export function useLostReason() {
  const reason = ref('')
  /** Hands on what a call brings, and remembers why it failed: not why an earlier one did, should this one never answer. */
  function keep<T>(call: Promise<T>): Promise<T> {
    reason.value = ''
    return call.catch((error: unknown) => {
      reason.value = lostReason(error)
      throw error
    })
  }
  return { reason, keep }
}
