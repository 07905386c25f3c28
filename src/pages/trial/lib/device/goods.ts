/** What a machine hands out, whatever its records call it. */
import { bodyOf } from '@/api/helpers'
import type { DeviceTrialOrderRecord, VendingDeviceRecord } from '@/api/modules/device'
import type { DeviceProductRecord } from '@/api/modules/popup-store'
import { countIn, filledIn, isPlainObject, numberIn, presentIn, numberOf, recordOf, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { normalizeTrialImageUrl } from '@/subjects/trials/trials'

export interface DeviceSample {
  id: number
  name: string
  note: string
  /** Complete, or empty. */
  image: string
  brand: string
  stock: number
  claimed: number
  points: number
  cash: number
  worth: number
}

export function toSample(record: Foreign<DeviceProductRecord>): DeviceSample {
  const images = Array.isArray(record.images) ? record.images : []
  return {
    id: numberIn(record, 'id'),
    name: textIn(record, 'name', 'product_title', 'title'),
    note: textIn(record, 'product_desc', 'subtitle'),
    image: normalizeTrialImageUrl(images[0] ?? filledIn(record, 'product_image', 'image')),
    brand: textIn(record, 'brand'),
    stock: numberOf(presentIn(record, 'stock', 'current_stock')),
    claimed: numberIn(record, 'claimed_count'),
    points: numberOf(presentIn(record, 'price_points_payable'), countIn(record, 'integral', 'integral_amount', 'integral_price')),
    cash: numberOf(presentIn(record, 'price_cash_payable', 'money', 'cash_price', 'cash_amount', 'price')),
    worth: countIn(record, 'market_price', 'original_price'),
  }
}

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
    name: textIn(info, 'name') || textIn(body, 'device_name'),
    address: textIn(info, 'location') || textIn(body, 'device_addr'),
    isOnline: presentIn(info, 'is_online') !== 0,
    latitude: numberIn(info, 'latitude'),
    longitude: numberIn(info, 'longitude'),
  }
}

/** Ordinary goods lie in the same machine: they are bought in its shop. Nothing where the answer has no goods. */
export function samplesIn(answer: unknown): { samples: DeviceSample[]; place: DevicePlace } | undefined {
  const body = bodyOf(answer as { products?: unknown })
  if (!Array.isArray(body.products)) return undefined
  return {
    samples: rowsOf(body.products)
      .filter(({ is_sample }) => is_sample !== 0)
      .map(toSample),
    place: placeIn(body),
  }
}

export const deviceIn = (product: { device_info?: unknown }, answer: unknown): DevicePlace =>
  placeIn(isPlainObject(product.device_info) ? product : answer)
