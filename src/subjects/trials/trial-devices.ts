/** Machines with something to try, around the member. */
import { getGcj02Location } from '@/utils/location'
import { within } from '@/utils/within'

/** Searched around while nobody knows where the member is. */
const START = { lat: 22.5, lng: 113.9, isKnown: false }
const PATIENCE = 5000

export async function placeForDevices(): Promise<typeof START> {
  const place = await within(PATIENCE, getGcj02Location({ timeout: PATIENCE }))
  return place ? { lat: place.latitude, lng: place.longitude, isKnown: true } : START
}
