/** Opens a page of the app, tab pages by their tab, and says so when it does not open. */
import { TAB_PAGE_PATHS } from '@/utils/build-env'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'

export const openRoute = (url: string, failure = 'memberPage.navFail'): Promise<void> =>
  callPlatform(TAB_PAGE_PATHS.includes(url) ? 'switchTab' : 'navigateTo', { url }).then(
    () => {},
    () => showToast(t(failure)),
  )
