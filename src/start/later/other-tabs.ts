// #ifdef H5
import { useUserStore } from '@/stores/user'
import { onAppShow } from '@/utils/app-hooks'
import { getAccessToken, getStoredUserInfo, getTopRoute, normalizeRedirectTarget } from '@/utils/auth'
import { LOGIN_PAGE_PATH } from '@/utils/build-env'
import { pageQuery } from '@/utils/page-query'

/**
 * The tabs of a browser share the session. When another one has ended it or logged somebody in, this one begins anew: nothing of
 * the member who has left stays, and nothing that they began is done in the name of the next.
 */
function followMember(): void {
  const member = getAccessToken() ? getStoredUserInfo()?.id : undefined
  if (member === useUserStore().userInfo.id) return
  // Whoever is asked to log in has done so: the page that asked goes on.
  if (member && getTopRoute() === LOGIN_PAGE_PATH.slice(1))
    location.replace(location.origin + (normalizeRedirectTarget(pageQuery().redirect) || '/'))
  else location.reload()
}

window.addEventListener('storage', followMember)
// A tab that slept was told of nothing.
onAppShow(followMember)
// #endif
