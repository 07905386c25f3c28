/** The city walks live in an edition of their own, which is another mini program. */
import { isSorvaneEdition, SORVANE_MINIPROGRAM_APPID, SORVANE_ROUTES } from '@/utils/build-env'
import { noticeDialog } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { getHomePath } from '@/utils/launch/global-errors'
import { openPage } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'

export async function openSorvaneEdition(): Promise<void> {
  if (isSorvaneEdition()) return void openPage(getHomePath())
  const canLeave = typeof uni.navigateToMiniProgram === 'function'
  const way = { appId: SORVANE_MINIPROGRAM_APPID, path: SORVANE_ROUTES.home.slice(1), extraData: { from: 'pembrik', scene: 'user_home' } }
  await callPlatform('navigateToMiniProgram', way).catch(() =>
    noticeDialog({ title: t('userHome.goSorvane'), note: t(canLeave ? 'userHome.sorvaneFailed' : 'userHome.sorvaneUnsupported') }),
  )
}
