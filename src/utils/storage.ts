/** What the app keeps on the device. A storage that is full or cannot be read stops nobody: these never throw. */

export function readStorageSafe<T>(key: string, fallback: T): T {
  try {
    const value: unknown = uni.getStorageSync(key)
    return value === '' || value === undefined || value === null ? fallback : (value as T)
  } catch {
    return fallback
  }
}

/** False when the storage is full: then the value is lost with the page. */
export function writeStorageSafe(key: string, value: unknown): boolean {
  try {
    uni.setStorageSync(key, value)
    return true
  } catch {
    return false
  }
}

export function removeStorageSafe(key: string): void {
  try {
    uni.removeStorageSync(key)
  } catch {
    /* as above */
  }
}
