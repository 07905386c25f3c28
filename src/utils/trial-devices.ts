/** Machines with something to try, around the member. */
import { getGcj02Location, type Coordinates } from '@/utils/location'
import { within } from '@/utils/within'

/** Searched around while nobody knows where the member is. */
const START: Coordinates = { latitude: 22.5, longitude: 113.9 }
const PATIENCE = 5000

export async function placeForDevices(): Promise<{ lat: number; lng: number }> {
  const { latitude: lat, longitude: lng } = (await within(PATIENCE, getGcj02Location({ timeout: PATIENCE }))) ?? START
  return { lat, lng }
}
