/** The number on the app's icon. */
import { androidActivity } from '@/utils/android'
import { sendMiuiBadgeUpdate, setLauncherCount } from '@/utils/miui-badge'

const MOST = 99

export function badgeNumberOf(count: unknown): number {
  const number = Math.trunc(Number(count))
  return number > 0 ? Math.min(number, MOST) : 0
}

/** False where the phone has no such number. */
export function setSystemBadge(number: number): boolean {
  if (typeof plus === 'undefined' || typeof plus.runtime?.setBadgeNumber !== 'function') return false
  try {
    plus.runtime.setBadgeNumber(number)
    return true
  } catch {
    return false
  }
}

export function setAppIconBadge(count: unknown): boolean {
  const number = badgeNumberOf(count)
  setLauncherCount(number)
  try {
    const activity = androidActivity()
    if (activity) sendMiuiBadgeUpdate(activity)
  } catch {
    /* a launcher without counts */
  }
  return setSystemBadge(number)
}
