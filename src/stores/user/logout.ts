/** Ending a session by hand: ask, tell the server, forget the member on this device, show the login page. */
import { useUserStore } from '@/stores/user'
import { confirmDialog, showToast } from '@/utils/dialog'
import { requestClient } from '@/utils/request'
import { t, type TextKey } from '@/utils/i18n'
import { openPage } from '@/utils/navigation'
import { removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { getAccessToken } from '../../utils/auth/session'

/** Keys of earlier versions, which a member who updated may still have. */
const LEGACY_KEYS = ['token', 'userInfo']
const PENDING_KEY = 'logout_pending'

/** Ends the session on this device only; it never fails. */
export async function endLocalSession(): Promise<void> {
  await useUserStore()
    .logout()
    .catch(() => {})
  LEGACY_KEYS.forEach(removeStorageSafe)
  writeStorageSafe(PENDING_KEY, Date.now())
}

/** Nobody waits for it, so it must carry the token by itself: the session is gone before it is sent. */
export function tellServerOfLogout(): void {
  const token = getAccessToken()
  if (!token) return
  requestClient
    .request({
      url: '/auth/logout',
      method: 'POST',
      headers: { Authorization: `Bearer ${token}` },
      showLoading: false,
      silent401: true,
      silentFail: true,
    })
    .catch(() => {})
}

/** Keys of texts. */
export interface LogoutTexts {
  title: TextKey
  content: TextKey
  confirm?: TextKey
  danger?: boolean
  done?: TextKey
}

/** False when the member stays. */
export async function confirmLogout(
  { title, content, confirm = 'common.confirm', danger, done }: LogoutTexts,
  delay = 0,
): Promise<boolean> {
  if (!(await confirmDialog({ title: t(title), note: t(content), yes: t(confirm), no: t('common.cancel'), danger }))) return false
  tellServerOfLogout()
  await endLocalSession()
  if (done) showToast(t(done), { done: true })
  setTimeout(() => openPage('/pages/login/index?logout=1', { relaunch: true, missing: '' }), delay)
  return true
}
