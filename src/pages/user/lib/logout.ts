/** Logging out from a page about the account: it asks first, and says when it is done. */
import { confirmLogout } from '@/stores/user/logout'

export const logOut = () =>
  confirmLogout(
    {
      title: 'settingsSystem.logoutTitle',
      content: 'settingsSystem.logoutConfirm',
      confirm: 'settingsSystem.logoutText',
      danger: true,
      done: 'settingsSystem.logoutSuccess',
    },
    1500,
  )
