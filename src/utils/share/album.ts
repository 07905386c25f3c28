/** Saving a poster, and the way to the settings when the album is closed to the app. */
import { getClientPlatform } from '@/utils/build-env'
import { t } from '@/utils/i18n'
import { openAppSettings, openPermissionSettings } from '@/utils/location'
import { callPlatform } from '@/utils/platform'

export interface SaveResult {
  success: boolean
  reason?: string
}

interface SaveOptions {
  savedText?: string
  openSettings?: () => Promise<unknown>
}

export async function saveImageToAlbum(
  filePath: string,
  { savedText = t('share.posterSaved'), openSettings = openAlbumSettings }: SaveOptions = {},
): Promise<SaveResult> {
  if (!filePath) return { success: false, reason: 'no-file' }
  try {
    // #ifdef H5
    downloadPicture(filePath)
    savedText = t('share.posterDownloaded')
    // #endif
    // #ifndef H5
    await callPlatform('saveImageToPhotosAlbum', { filePath })
    // #endif
    uni.showToast({ title: savedText, icon: 'success' })
    return { success: true }
  } catch (error) {
    const reason = String((error as { errMsg?: string }).errMsg ?? (error as Error).message ?? '')
    if (/auth deny|authorize/.test(reason)) askForAlbum(openSettings)
    else if (!reason.includes('cancel')) uni.showToast({ title: t('share.saveFailed'), icon: 'none' })
    return { success: false, reason }
  }
}

/** Browsers have no album. */
function downloadPicture(address: string): void {
  const link = document.createElement('a')
  link.href = address
  link.download = `pembrik-${Date.now()}.jpg`
  link.click()
}

function askForAlbum(openSettings: () => Promise<unknown>): void {
  uni.showModal({
    title: t('share.albumTitle'),
    content: t('share.albumHint'),
    confirmText: t('share.openSettings'),
    success: ({ confirm }) => void (confirm && openSettings().catch(() => {})),
  })
}

async function openAlbumSettings(): Promise<void> {
  if (!(await openAppSettingsPage({ silent: true }))) await openPermissionSettings()
}

/** The system's settings page of this app; tells the member the way there when it cannot be opened. */
export async function openAppSettingsPage({ silent = false } = {}): Promise<boolean> {
  const tell = (key: string) => {
    if (!silent) uni.showToast({ title: t(key), icon: 'none' })
    return false
  }
  try {
    if (typeof plus === 'undefined') return tell('share.settingsInBrowser')
    if (getClientPlatform() === 'ios') return openAddress('app-settings:')
    return openAppSettings() || openAddress(`package:${plus.runtime.appid}`) || tell('share.settingsByHand')
  } catch {
    return false
  }
}

function openAddress(address: string): boolean {
  try {
    plus.runtime.openURL(address)
    return true
  } catch {
    return false
  }
}
