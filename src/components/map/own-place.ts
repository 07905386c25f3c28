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

/** Says why when there is none. `quiet` leaves that to the page; `read` is another way to find it. */
export async function readOwnPlace({ quiet = false, read = exactly } = {}): Promise<OwnPlace | undefined> {
  try {
    const { latitude, longitude } = await read()
    return { lat: latitude, lng: longitude }
  } catch (error) {
    if (!quiet) showToast(t(`ownPlace.${(error as LocationError).reason}`))
    return undefined
  }
}
