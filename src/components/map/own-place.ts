/** Where the member stands, for what can only be done there. */
import { showToast } from '@/utils/dialog'
import { defineTexts, t } from '@/utils/i18n'
import { getGcj02Location, type LocationError } from '@/utils/location'

defineTexts({
  ownPlace: {
    denied: ['没有定位权限，在设置里打开后再试', "We can't see where you are: allow it in the settings"],
    timeout: ['定位太久没有回应，请再试一次', 'Finding you took too long, please try again'],
    unavailable: ['没有找到你的位置，换个开阔的地方再试', "We couldn't find you: try again under the open sky"],
  },
})

export interface OwnPlace {
  lat: number
  lng: number
}

/** Says why when there is none. `quiet` leaves that to the page. */
export async function readOwnPlace({ quiet = false } = {}): Promise<OwnPlace | undefined> {
  try {
    const { latitude, longitude } = await getGcj02Location({ timeout: 8000 })
    return { lat: latitude, lng: longitude }
  } catch (error) {
    if (!quiet) showToast(t(`ownPlace.${(error as LocationError).reason}`))
    return undefined
  }
}
