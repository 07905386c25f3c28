/** What the member lets the app use, and the way to change it. */
import { androidActivity, type AndroidUse } from '@/utils/android'
import { keepRefusalOnAndroid, wasRefusedOnAndroid } from '@/utils/android-permissions'
// #ifndef H5
import { allowOnAndroid } from '@/utils/android-permissions'
// #endif
import { untilAppShow } from '@/utils/app-hooks'
import { logGuardEvent } from '@/utils/diagnostics/log'
import { confirmDialog } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { callPlatform, failureText } from '@/utils/platform'
import { within } from '@/utils/within'
// #ifdef MP
import { getClientPlatform } from '@/utils/build-env'
// #endif
import { readPlace, wasPlaceTold, type PlaceOptions } from './reading'

export type Permission = 'granted' | 'denied' | 'unknown'
export interface PermissionStatus {
  platform: 'app'
  location: Permission
  camera: Permission
  album: Permission
  notification: Permission
}

const ALBUM_PERMISSIONS = ['READ_MEDIA_IMAGES', 'READ_MEDIA_VIDEO', 'READ_MEDIA_VISUAL_USER_SELECTED', 'READ_EXTERNAL_STORAGE'].map(
  (name) => `android.permission.${name}`,
)

const permissionOf = (value: unknown): Permission =>
  value === 'authorized' || value === 'granted' ? 'granted' : value === 'denied' ? 'denied' : 'unknown'

/** Android says "denied" before anybody was asked, too. */
function phonePermission(use: AndroidUse, value: unknown): Permission {
  const permission = permissionOf(value)
  return permission === 'denied' && androidActivity() && !wasRefusedOnAndroid(use) ? 'unknown' : permission
}

/** Android lets a member open some pictures only, which is enough to choose one. */
function isAndroidAlbumOpen(): boolean {
  const activity = androidActivity()
  return (
    !!activity &&
    ALBUM_PERMISSIONS.some((name) => Number(plus.android.invoke(activity as never, 'checkSelfPermission', name as never)) === 0)
  )
}

/** A browser answers one question at a time, and does not know all of them. */
async function browserPermission(name: string): Promise<Permission> {
  try {
    return permissionOf((await navigator.permissions.query({ name: name as PermissionName })).state)
  } catch {
    return 'unknown'
  }
}

export async function getPermissionStatus(): Promise<PermissionStatus> {
  const status: PermissionStatus = { platform: 'app', location: 'unknown', camera: 'unknown', album: 'unknown', notification: 'unknown' }
  try {
    // #ifdef H5
    if (typeof uni.getAppAuthorizeSetting !== 'function') {
      const [location, camera, notification] = await Promise.all(['geolocation', 'camera', 'notifications'].map(browserPermission))
      const isTold = location === 'unknown' && wasPlaceTold()
      return { ...status, location: isTold ? 'granted' : location!, camera: camera!, notification: notification! }
    }
    // #endif
    const setting = uni.getAppAuthorizeSetting()
    return {
      ...status,
      location: phonePermission('location', setting.locationAuthorized),
      camera: phonePermission('camera', setting.cameraAuthorized),
      album: isAndroidAlbumOpen() ? 'granted' : phonePermission('album', setting.albumAuthorized),
      notification: phonePermission('notification', setting.notificationAuthorized),
    }
  } catch {
    return status
  }
}

// #ifdef MP
/** Who said no to the place when it was last asked for: the member to this program, or the phone to its host. */
let refusedTo: 'program' | 'host' | undefined
// #endif

/**
 * Whether it is no use to ask for the place. Android calls "denied" also what a mini program's host was never asked for: there only a
 * reading tells. Refused twice, Android never asks for the host again, so one refusal is enough until the member has been in the settings.
 */
export function isPlaceBarred({ location }: PermissionStatus): boolean {
  // #ifdef MP
  if (getClientPlatform() === 'android' && refusedTo !== 'host') return false
  // #endif
  return location === 'denied'
}

// #ifndef H5
const isToldRoughly = () => uni.getAppAuthorizeSetting?.().locationAccuracy === 'reduced'
/** Of whoever allows the place: Android asks for the rest of it, and an iPhone leaves that to its settings. */
export const isPlaceExact = async () => (await allowOnAndroid('exactPlace')) && !isToldRoughly()
// #endif

/** Keeps a refusal in the device's log, where support finds out why a feature stays silent. */
export const recordPermissionDenial = (kind: string) => logGuardEvent('permission-denied', kind)

export function openAppSettings(): boolean {
  try {
    const activity = androidActivity()
    if (!activity) return false
    const Intent = plus.android.importClass('android.content.Intent') as unknown as new (action: string) => {
      setData: (uri: unknown) => void
    }
    const Uri = plus.android.importClass('android.net.Uri') as unknown as {
      fromParts: (scheme: string, part: string, fragment: null) => unknown
    }
    const intent = new Intent('android.settings.APPLICATION_DETAILS_SETTINGS')
    intent.setData(Uri.fromParts('package', activity.getPackageName(), null))
    activity.startActivity(intent)
    return true
  } catch {
    return false
  }
}

/** In ms. On a divided screen the app stays in front all the time. */
const LONGEST_STAY = 60_000

/**
 * A mini program has settings of its own, an app those of the phone. Those help also where the phone bars the host from this `use`.
 * Answers when the member is back, of which the phone's settings don't tell.
 */
export async function openPermissionSettings(use?: Exclude<keyof PermissionStatus, 'platform'> | 'bluetooth'): Promise<{ ok: boolean }> {
  const back = untilAppShow()
  if (openAppSettings()) {
    await within(LONGEST_STAY, back)
    // There one may have the phone ask every time, though not about messages.
    if (use && use !== 'notification') keepRefusalOnAndroid(use, false)
    if (use === 'location') keepRefusalOnAndroid('exactPlace', false)
    return { ok: true }
  }
  let isHostRefused = !!use && permissionOf(uni.getAppAuthorizeSetting?.()[`${use}Authorized`]) === 'denied'
  // #ifdef MP
  // How exactly it is told, the phone's settings alone decide.
  if (use === 'location' && isToldRoughly()) isHostRefused = true
  // Then nobody has asked the phone yet, whatever Android says.
  if (use === 'location' && refusedTo === 'program') isHostRefused = false
  // #endif
  const ways = ['openSetting', 'openAppAuthorizeSetting']
  for (const name of isHostRefused ? ways.reverse() : ways) {
    try {
      await callPlatform(name)
      if (name === 'openAppAuthorizeSetting') await within(LONGEST_STAY, back)
      // #ifdef MP
      refusedTo = undefined
      // #endif
      return { ok: true }
    } catch {
      /* not offered here */
    }
  }
  return { ok: false }
}

/** Asks whoever has refused whether to change that. Nobody is sent there unasked. */
export async function offerSettings(use: 'camera' | 'album' | 'bluetooth'): Promise<void> {
  const words = { title: t(`permissions.${use}`), note: t(`permissions.${use}For`), yes: t('place.settings'), no: t('common.cancel') }
  if (await confirmDialog(words)) void openPermissionSettings(use)
}

/**
 * Hosts of mini programs keep a second permission for each program; elsewhere there is none to ask for. When its state
 * cannot be read, the reading itself will tell. Without `asks` only an answer that was given before counts.
 */
export async function allowLocationScope(asks = true): Promise<boolean> {
  if (typeof uni.getSetting !== 'function' || typeof uni.authorize !== 'function') return true
  const scope = 'scope.userLocation'
  const setting = await callPlatform('getSetting').catch(() => undefined)
  const state = (setting?.authSetting as Record<string, boolean> | undefined)?.[scope]
  if (!asks && setting?.authSetting && state === undefined) return false
  let failure = ''
  const isAllowed =
    !setting ||
    (await (state ??
      callPlatform('authorize', { scope }).then(
        () => true,
        (error: unknown) => {
          failure = failureText(error)
          return false
        },
      )))
  // #ifdef MP
  if (!isAllowed) refusedTo = /system/.test(failure) ? 'host' : 'program'
  // Its settings also open from the host's own menu.
  else if (refusedTo === 'program') refusedTo = undefined
  // #endif
  return isAllowed
}

/** Asks for the permission where it is still open. A place that cannot be read is no refusal. */
export async function requestLocationPermission(): Promise<boolean> {
  const status = await getPermissionStatus()
  if (isPlaceBarred(status) || !(await allowLocationScope())) return false
  if (status.location === 'granted') return true
  // #ifdef APP-PLUS
  if (androidActivity()) return allowOnAndroid('location')
  // #endif
  let wish: PlaceOptions = { type: 'wgs84' }
  // #ifdef MP
  // The page gets the same answer, and may need it exactly.
  wish = { type: 'gcj02', isHighAccuracy: true, highAccuracyExpireTime: 3000 }
  // #endif
  return readPlace(wish).then(
    () => true,
    async () => {
      const isAllowed = (await getPermissionStatus()).location === 'granted'
      // #ifdef MP
      if (!isAllowed) refusedTo = 'host'
      // #endif
      return isAllowed
    },
  )
}
