/** Where the member stands, for what can only be done there. */
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { getGcj02Location, type Coordinates, type LocationError } from '@/utils/location'
import './texts'
// #ifndef H5
import { offerPlaceSettings } from '@/utils/location/place'
// #endif

export interface OwnPlace {
  lat: number
  lng: number
}

const exactly = (): Promise<Coordinates> => getGcj02Location({ timeout: 8000 })

/**
 * Says why when there is none, and leads whoever allows none to the settings, except in a browser. `quiet` leaves both to the page;
 * `barred` are its words for a member who allows none; `read` is another way to find it.
 */
export async function readOwnPlace({ quiet = false, barred = '', read = exactly, offersSettings = true } = {}): Promise<
  OwnPlace | undefined
> {
  try {
    const { latitude, longitude } = await read()
    return { lat: latitude, lng: longitude }
  } catch (error) {
    if (quiet) return undefined
    const { reason } = error as LocationError
    const words = (reason === 'denied' && barred) || t(`ownPlace.${reason}`)
    // #ifndef H5
    if (reason === 'denied' && offersSettings) {
      const isBack = await offerPlaceSettings({ title: t('permissions.location'), note: words })
      return isBack ? readOwnPlace({ barred, read, offersSettings: false }) : undefined
    }
    // #endif
    showToast(words)
    return undefined
  }
}
