/** What the app keeps on the device. A storage that is full or cannot be read stops nobody: these never throw. */

export function readStorageSafe<T>(key: string, fallback: T): T {
  try {
    const value: unknown = uni.getStorageSync(key)
    return value === '' || value === undefined || value === null ? fallback : (value as T)
  } catch {
    return fallback
  }
}

export function writeStorageSafe(key: string, value: unknown): void {
  try {
    uni.setStorageSync(key, value)
  } catch {
    /* it then holds until the app closes */
  }
}

export function removeStorageSafe(key: string): void {
  try {
    uni.removeStorageSync(key)
  } catch {
    /* as above */
  }
}
