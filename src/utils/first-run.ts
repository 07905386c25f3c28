/** What this device remembers of its first start, and whether the guide through the app is to be shown. */
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { writeStorageSafe } from './storage'

export const GUIDE_VERSION_KEY = 'guide_version'
/** A guide with news gets a new number, and is shown once more. */
export const CURRENT_GUIDE_VERSION = '1'

registerStorageKeys({ keep: [GUIDE_VERSION_KEY] })

/** Both throw when the storage cannot be read. */
export const hasLaunchedBefore = (): boolean => !!uni.getStorageSync('hasLaunched')
export const isFirstRunGuideDue = (): boolean => String(uni.getStorageSync(GUIDE_VERSION_KEY)) !== CURRENT_GUIDE_VERSION

export function markGuideSeen(): void {
  writeStorageSafe('hasLaunched', true)
  writeStorageSafe('has_guided', true)
  writeStorageSafe(GUIDE_VERSION_KEY, CURRENT_GUIDE_VERSION)
}
