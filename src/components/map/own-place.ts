/** Where the member stands, for what can only be done there. */
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { getGcj02Location, type Coordinates, type LocationError } from '@/utils/location'
import './texts'
// #ifndef H5
import { isPlaceExact, requestLocationPermission } from '@/utils/location'
import { offerExactPlace, offerPlaceSettings } from '@/utils/location/place'
// #endif

export interface OwnPlace {
  lat: number
  lng: number
}

const exactly = (): Promise<Coordinates> => getGcj02Location({ timeout: 8000 })

/**
 * Says why when there is none, and leads whoever allows none to the settings, except in a browser. `quiet` leaves the words to the page;
 * `offersSettings` is off where the member didn't ask to be found; `barred` are the page's words for who allows none; `read` is another way
 * to find it. `onSpot` is for who says to stand there: a rough place would lie streets away.
 */
export async function readOwnPlace({ quiet = false, barred = '', read = exactly, onSpot = false, offersSettings = true } = {}): Promise<
  OwnPlace | undefined
> {
  // #ifndef H5
  if (onSpot && (await requestLocationPermission()) && !(await isPlaceExact()) && !(await offerExactPlace())) return undefined
  // #endif
  try {
    const { latitude, longitude } = await read()
    return { lat: latitude, lng: longitude }
  } catch (error) {
    const { reason } = error as LocationError
    const words = (reason === 'denied' && barred) || t(`ownPlace.${reason}`)
    // #ifndef H5
    if (reason === 'denied' && offersSettings) {
      const isBack = await offerPlaceSettings({ title: t('permissions.location'), note: words })
      return isBack ? readOwnPlace({ quiet, barred, read, offersSettings: false }) : undefined
    }
    // #endif
    if (!quiet) showToast(words)
    return undefined
  }
}
