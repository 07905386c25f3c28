/**
 * Android asks the member without saying what for, and stores in China want to see the reason at that moment: so the app says it, and
 * then lets the phone ask. The phone calls "denied" also what nobody has been asked for: whether it was refused is remembered here.
 * An iPhone does all of this by itself.
 */
import { ANDROID_PERMISSIONS, androidActivity, callAndroid, type AndroidUse } from './android'
import { noticeDialog } from './dialog'
import { t } from './i18n'
import { readStorageSafe, writeStorageSafe } from './storage'

const REFUSED_KEY = 'android_permissions_refused'
const readRefused = () => readStorageSafe<AndroidUse[]>(REFUSED_KEY, [])
export const wasRefusedOnAndroid = (use: AndroidUse): boolean => readRefused().includes(use)
export const keepRefusalOnAndroid = (use: AndroidUse, isRefused: boolean) =>
  void writeStorageSafe(REFUSED_KEY, [...readRefused().filter((refused) => refused !== use), ...(isRefused ? [use] : [])])

function isGranted(name: string): boolean {
  const activity = androidActivity()
  return !!activity && Number(callAndroid(activity, 'checkSelfPermission', name)) === 0
}

async function ask(use: AndroidUse, names: string[]): Promise<boolean> {
  // The phone's key may close it, too. The answer is given to the phone, or each try to read a place would begin anew.
  await noticeDialog({ title: t(`permissions.${use}`), note: t(`permissions.${use}For`), ok: t('permissions.goOn') })
  await new Promise<unknown>((resolve) => plus.android.requestPermissions(names, resolve, resolve))
  const isAllowed = isGranted(names[0]!)
  keepRefusalOnAndroid(use, !isAllowed)
  // That was asked for along with it, and would be again at once.
  if (use === 'photoPlaces') keepRefusalOnAndroid('album', !isGranted(names.at(-1)!))
  return isAllowed
}

const asking = new Map<AndroidUse, Promise<boolean>>()

/** Whether Android lets the app do this, after asking where that is still open. Whoever has refused is not asked again: the phone's settings change it. */
export async function allowOnAndroid(use: AndroidUse): Promise<boolean> {
  if (!androidActivity()) return true
  const { SDK_INT } = plus.android.importClass('android.os.Build$VERSION' as never) as unknown as { SDK_INT: number }
  const names = ANDROID_PERMISSIONS[use](SDK_INT).map((name) => `android.permission.${name}`)
  if (!names[0] || isGranted(names[0])) return true
  // Photos and their places are one question to the phone.
  const isRefused = use === 'photoPlaces' ? wasRefusedOnAndroid('album') && !isGranted(names.at(-1)!) : wasRefusedOnAndroid(use)
  if (isRefused) return false
  const answer = asking.get(use) ?? ask(use, names).finally(() => asking.delete(use))
  asking.set(use, answer)
  return answer
}
