/** For which city a page of walks or ground is made. */
import { normalizeCityName } from '@/subjects/walks/city-name'
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { recordOf, textIn } from '@/utils/fields'
import { readStorageSafe } from '@/utils/storage'
import { cityState, locateCity, LOCATION_CITY_CACHE_KEY, TRIP_CITY_KEY } from './index'

export const USUAL_CITY = '广州'
/** Earlier versions of the app kept the choice in a record of its own. */
const FORMER_KEY = 'velquor_city_scope_v1'
registerStorageKeys({ keep: [FORMER_KEY] })

/** The one that the page was opened with, else the member's choice, else where the app has found them. */
export function cityFor(givenCity?: string): string {
  const { city, supported } = cityState.result
  return (
    normalizeCityName(givenCity) ||
    normalizeCityName(readStorageSafe<unknown>(LOCATION_CITY_CACHE_KEY, '')) ||
    normalizeCityName(readStorageSafe<unknown>(TRIP_CITY_KEY, '')) ||
    normalizeCityName(textIn(recordOf(readStorageSafe<unknown>(FORMER_KEY, '')), 'city')) ||
    (supported && normalizeCityName(city)) ||
    USUAL_CITY
  )
}

/** The same for a page that opens before the app has looked where the member is, as after a link. */
export async function cityHere(): Promise<string> {
  await locateCity()
  return cityFor()
}
