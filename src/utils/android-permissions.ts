/**
 * Android asks the member without saying what for, and stores in China want to see the reason at that moment: so the app says it, and
 * then lets the phone ask. The phone calls "denied" also what nobody has been asked for: whether it was refused is remembered here.
 * An iPhone does all of this by itself.
 */
import { androidActivity, callAndroid } from './android'
import { noticeDialog } from './dialog'
import { t } from './i18n'
import { readStorageSafe, writeStorageSafe } from './storage'

const pictures = (version: number) => (version >= 33 ? ['READ_MEDIA_IMAGES', 'READ_MEDIA_VIDEO'] : ['READ_EXTERNAL_STORAGE'])
const place = ['ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION']

/** What each version asks for; the first of them decides. */
export const ANDROID_PERMISSIONS = {
  location: () => place,
  camera: () => ['CAMERA'],
  album: pictures,
  /** Else pictures come without the place where they were taken. */
  photoPlaces: (version: number) => (version >= 29 ? ['ACCESS_MEDIA_LOCATION', ...pictures(version)] : pictures(version)),
  bluetooth: (version: number) => (version >= 31 ? ['BLUETOOTH_SCAN', 'BLUETOOTH_CONNECT'] : place),
  notification: (version: number) => (version >= 33 ? ['POST_NOTIFICATIONS'] : []),
}
export type AndroidUse = keyof typeof ANDROID_PERMISSIONS

const REFUSED_KEY = 'android_permissions_refused'
const readRefused = () => readStorageSafe<AndroidUse[]>(REFUSED_KEY, [])
export const wasRefusedOnAndroid = (use: AndroidUse): boolean => readRefused().includes(use)

function isGranted(name: string): boolean {
  const activity = androidActivity()
  return !!activity && Number(callAndroid(activity, 'checkSelfPermission', name)) === 0
}

async function ask(use: AndroidUse, names: string[]): Promise<boolean> {
  if (!(await noticeDialog({ title: t(`permissions.${use}`), note: t(`permissions.${use}For`), ok: t('permissions.goOn') }))) return false
  await new Promise<unknown>((resolve) => plus.android.requestPermissions(names, resolve, resolve))
  const isAllowed = isGranted(names[0]!)
  writeStorageSafe(REFUSED_KEY, [...readRefused().filter((refused) => refused !== use), ...(isAllowed ? [] : [use])])
  return isAllowed
}

const asking = new Map<AndroidUse, Promise<boolean>>()

/** Whether Android lets the app do this, after asking where that is still open. Whoever has refused is not asked again: the phone's settings change it. */
export async function allowOnAndroid(use: AndroidUse): Promise<boolean> {
  if (!androidActivity()) return true
  const { SDK_INT } = plus.android.importClass('android.os.Build$VERSION' as never) as unknown as { SDK_INT: number }
  const names = ANDROID_PERMISSIONS[use](SDK_INT).map((name) => `android.permission.${name}`)
  if (!names[0] || isGranted(names[0])) return true
  if (wasRefusedOnAndroid(use)) return false
  const answer = asking.get(use) ?? ask(use, names).finally(() => asking.delete(use))
  asking.set(use, answer)
  return answer
}
