/** Machines with something to try, around the member. */
import type { VendingDeviceRecord } from '@/api/modules/device'
import { presentIn, textIn, type Foreign } from '@/utils/fields'
import { getPlaceWithin } from '@/utils/location'

/** Searched around while nobody knows where the member is. */
const START = { lat: 22.5, lng: 113.9, isKnown: false }
const PATIENCE = 5000

export async function placeForDevices(): Promise<typeof START> {
  const place = await getPlaceWithin(PATIENCE)
  return place ? { lat: place.latitude, lng: place.longitude, isKnown: true } : START
}

/** A machine under one name for each fact. A distance that is a mere figure is one in kilometres. */
export function toDevice(record: Foreign<VendingDeviceRecord>): VendingDeviceRecord {
  const distance = textIn(record, 'distance')
  return {
    ...(record as VendingDeviceRecord),
    name: textIn(record, 'name', 'device_name', 'store_name'),
    address: textIn(record, 'address', 'device_addr', 'location'),
    distance_formatted:
      textIn(record, 'distance_formatted') || (distance && Number.isFinite(Number(distance)) ? `${distance} km` : distance),
    product_count: presentIn(record, 'product_count', 'products_count') as number | undefined,
  }
}
