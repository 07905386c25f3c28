/** A machine and its samples, as answers hold them. */
import { bodyOf } from '@/api/helpers'
import type { DeviceTrialOrderRecord, VendingDeviceRecord } from '@/api/modules/device'
import { isNo, isPlainObject, numberIn, recordOf, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { toDeviceGoods, type DeviceGoods } from '@/subjects/trials/device-goods'

export interface DevicePlace {
  name: string
  address: string
  isOnline: boolean
  latitude: number
  longitude: number
}

/** The machine as other answers name it. */
export function placeIn(answer: unknown): DevicePlace {
  const body: Foreign<DeviceTrialOrderRecord> = recordOf(answer)
  const info: Foreign<VendingDeviceRecord> = recordOf(body.device_info)
  return {
    name: textIn(info, 'name', 'device_name') || textIn(body, 'device_name'),
    address: textIn(info, 'location', 'device_addr', 'address') || textIn(body, 'device_addr'),
    isOnline: !isNo(info.is_online),
    latitude: numberIn(info, 'latitude'),
    longitude: numberIn(info, 'longitude'),
  }
}

/** Ordinary goods lie in the same machine: they are bought in its shop. Nothing where the answer has no goods. */
export function samplesIn(answer: unknown): { samples: DeviceGoods[]; place: DevicePlace } | undefined {
  const body = bodyOf(answer as { products?: unknown })
  if (!Array.isArray(body.products)) return undefined
  return {
    samples: rowsOf(body.products)
      .filter(({ is_sample }) => !isNo(is_sample))
      .map(toDeviceGoods),
    place: placeIn(body),
  }
}

export const deviceIn = (product: { device_info?: unknown }, answer: unknown): DevicePlace =>
  placeIn(isPlainObject(product.device_info) ? product : answer)
