/** Saving a poster, and the way to the settings when the album is closed to the app. */
// #ifdef APP-PLUS
import { allowOnAndroid } from '@/utils/android-permissions'
// #endif
import { getClientPlatform } from '@/utils/build-env'
import { showToast } from '@/utils/dialog'
import { t, textsOf, type TextKey } from '@/utils/i18n'
import { getPermissionStatus, openAppSettings, openPermissionSettings } from '@/utils/location'
import { callPlatform } from '@/utils/platform'
import { whileLoading } from '@/utils/request'
import { resolveImageUrl } from '@/utils/server-address'

const say = textsOf('share')

export interface SaveResult {
  success: boolean
  reason?: string
}

interface SaveOptions {
  savedText?: string
  failedText?: string
  /** The same where it becomes a download. */
  downloadedText?: string
  /** What the album is needed for, when it is closed to the app. */
  closedText?: string
  isFilm?: boolean
}

export async function saveImageToAlbum(
  filePath: string,
  {
    savedText = say('posterSaved'),
    downloadedText = say('posterDownloaded'),
    failedText = say('saveFailed'),
    closedText = say('albumHint'),
    isFilm,
  }: SaveOptions = {},
): Promise<SaveResult> {
  if (!filePath) return { success: false, reason: 'no-file' }
  try {
    // #ifdef H5
    download(filePath, isFilm ? 'mp4' : 'jpg')
    savedText = downloadedText
    // #endif
    // #ifdef APP-PLUS
    // Saving would have the phone ask a second time at once, and after another no never more.
    if (!(await allowOnAndroid('saving'))) throw new Error('auth deny')
    // #endif
    // #ifndef H5
    await callPlatform(isFilm ? 'saveVideoToPhotosAlbum' : 'saveImageToPhotosAlbum', { filePath })
    // #endif
    showToast(savedText, { done: true })
    return { success: true }
  } catch (error) {
    const reason = String((error as { errMsg?: string }).errMsg ?? (error as Error).message ?? '')
    // An iPhone has no words for it.
    const isClosed = /auth|deny/.test(reason) || (getClientPlatform() === 'ios' && (await getPermissionStatus()).album === 'denied')
    if (isClosed) askForAlbum(closedText)
    else if (!reason.includes('cancel')) uni.showToast({ title: failedText, icon: 'none' })
    return { success: false, reason }
  }
}

/** Browsers have no album. */
function download(address: string, ending: string): void {
  const link = document.createElement('a')
  link.href = address
  link.download = `pembrik-${Date.now()}.${ending}`
  link.click()
}

interface DownloadWords {
  /** Stands there meanwhile. */
  saving?: string
  saved: string
  downloaded?: string
  failed: string
  /** The album did not take it. */
  refused?: string
  closed?: string
}

/** Saves what our server has. Without it an error page may come, which would land in the album as a picture. */
export async function saveDownload(
  address: string,
  { saving, saved, downloaded, failed, refused, closed }: DownloadWords,
  isFilm = false,
): Promise<void> {
  const load = () => callPlatform('downloadFile', { url: resolveImageUrl(address) }).catch(() => undefined)
  const file = await (saving ? whileLoading(saving, load) : load())
  if (file?.statusCode === 200)
    await saveImageToAlbum(file.tempFilePath, {
      savedText: saved,
      downloadedText: downloaded,
      failedText: refused,
      closedText: closed,
      isFilm,
    })
  else showToast(failed)
}

function askForAlbum(content: string): void {
  uni.showModal({
    title: say('albumTitle'),
    content,
    confirmText: say('openSettings'),
    success: ({ confirm }) => void (confirm && openAlbumSettings().catch(() => {})),
  })
}

async function openAlbumSettings(): Promise<void> {
  if (!(await openAppSettingsPage({ silent: true }))) await openPermissionSettings('album')
}

/** The system's settings page of this app; tells the member the way there when it cannot be opened. */
export async function openAppSettingsPage({ silent = false } = {}): Promise<boolean> {
  const tell = (key: TextKey) => {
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
