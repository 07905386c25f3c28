/** Opens a page of the app, tab pages by their tab, and says so when it does not open. */
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'

export const openRoute = (url: string, failure = 'memberPage.navFail'): Promise<void> =>
  callPlatform(url.startsWith('/pages/tab-') ? 'switchTab' : 'navigateTo', { url }).then(() => {}, () => showToast(t(failure)))
