/** The name by which the games' server knows this device. It stays until the storage is cleared. */

const KEY = 'velquor_device_id'

export function getGameDeviceId(): string {
  try {
    const stored: unknown = uni.getStorageSync(KEY)
    if (stored) return String(stored)
    const device = uni.getDeviceInfo() as { platform?: string; system?: string; deviceModel?: string; deviceBrand?: string }
    const platform = device.platform || (uni.getAppBaseInfo() as { uniPlatform?: string }).uniPlatform
    const text = [platform, device.system, device.deviceModel, device.deviceBrand].filter(Boolean).join('|') || 'unknown'
    let hash = 0
    for (let i = 0; i < text.length; i++) hash = (hash * 31 + text.charCodeAt(i)) | 0
    const id = `mp-${Math.abs(hash).toString(36)}`
    uni.setStorageSync(KEY, id)
    return id
  } catch {
    return 'mp-unknown'
  }
}
