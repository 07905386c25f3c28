/** Where the member stands, for what can only be done there. */
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { getGcj02Location, type Coordinates, type LocationError } from '@/utils/location'
import './texts'

export interface OwnPlace {
  lat: number
  lng: number
}

const exactly = (): Promise<Coordinates> => getGcj02Location({ timeout: 8000 })

/** Says why when there is none. `quiet` leaves that to the page; `barred` are its words for a member who allows none; `read` is another way to find it. */
export async function readOwnPlace({ quiet = false, barred = '', read = exactly } = {}): Promise<OwnPlace | undefined> {
  try {
    const { latitude, longitude } = await read()
    return { lat: latitude, lng: longitude }
  } catch (error) {
    const { reason } = error as LocationError
    if (!quiet) showToast((reason === 'denied' && barred) || t(`ownPlace.${reason}`))
    return undefined
  }
}
