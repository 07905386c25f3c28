/** Ending a session by hand: ask, tell the server, forget the member on this device, show the login page. */
import { useUserStore } from '@/stores/user'
import { callPlatform } from '@/utils/platform'
import { requestClient } from '@/utils/request'
import { t } from '@/utils/i18n'
import { dropRunningTask } from '@/utils/running-task'
import { getAccessToken } from '../../utils/auth/session'

/** Keys of earlier versions, which a member who updated may still have. */
const LEGACY_KEYS = ['token', 'userInfo']
const PENDING_KEY = 'logout_pending'

function quietly(step: () => unknown): void {
  try {
    step()
  } catch {
    /* the next step still runs */
  }
}

/** Ends the session on this device only; it never fails. */
export async function endLocalSession(): Promise<void> {
  await useUserStore()
    .logout()
    .catch(() => {})
  for (const key of LEGACY_KEYS) quietly(() => uni.removeStorageSync(key))
  // The next member is on the way to no task.
  dropRunningTask()
  quietly(() => uni.setStorageSync(PENDING_KEY, Date.now()))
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
  title: string
  content: string
  confirm?: string
  danger?: boolean
  done?: string
}

/** False when the member stays. */
export async function confirmLogout({ title, content, confirm, danger, done }: LogoutTexts, delay = 0): Promise<boolean> {
  const answer = await callPlatform('showModal', {
    title: t(title),
    content: t(content),
    ...(confirm && { confirmText: t(confirm) }),
    ...(danger && { confirmColor: '#E8463A' }),
  }).catch(() => undefined)
  if (!answer?.confirm) return false
  tellServerOfLogout()
  await endLocalSession()
  if (done) uni.showToast({ title: t(done), icon: 'success', fail: () => {} })
  setTimeout(() => uni.reLaunch({ url: '/pages/login/index?logout=1', fail: () => {} }), delay)
  return true
}
