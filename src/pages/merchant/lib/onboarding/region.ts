/** Where the shop will be: chosen first, and sent along with the forms that follow. Until then it waits on the device. */
import { getStoredUserInfo } from '@/utils/auth'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

export interface Region {
  province: string
  city: string
  district: string
}
const KEY = 'merchant_region_draft'

export const keepRegion = (region: Region): void => void writeStorageSafe(KEY, { member: getStoredUserInfo()?.id, region })
export const forgetRegion = (): void => void removeStorageSafe(KEY)

export function keptRegion(): Region | undefined {
  const { member, region } = readStorageSafe<{ member?: unknown; region?: Region }>(KEY, {})
  return member === getStoredUserInfo()?.id ? region : undefined
}
