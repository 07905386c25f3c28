/** How far the machines are that hand a product out. The member's place is asked for once, when the list is opened. */
import { ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { deviceApi } from '@/api/modules/device'
import { cityState } from '@/stores/city'
import { t } from '@/utils/i18n'
import { distanceBetween, getGcj02Location, type Coordinates } from '@/utils/location'
import { sayDistance } from '@/utils/say-distance'
import type { PickupPoint } from '../detail/view'

export function useDevicePickup() {
  const isOpen = ref(false)
  // Stays undefined until an answer has come, so a failed request is tried again at the next
  // opening, and a good one is kept.
  const places = shallowRef<Map<number, Coordinates>>()
  const position = shallowRef<Coordinates>()
  const isLocating = ref(false)
  // Stays true even when the position could not be had, so the member is not asked again.
  let hasAsked = false

  async function loadPlaces() {
    const answer = await deviceApi.getDeviceLocations({}, true).catch(() => undefined)
    if (!answer) return
    const { locations } = bodyOf(answer)
    // Number(null) is 0, so a machine without coordinates is left out here, and distanceOf then
    // says that it has no place.
    places.value = new Map(
      (locations ?? [])
        .filter(({ id, latitude, longitude }) => Number(id) > 0 && Number(latitude) && Number(longitude))
        .map(({ id, latitude, longitude }) => [Number(id), { latitude: Number(latitude), longitude: Number(longitude) }]),
    )
  }

  async function toggle(points: PickupPoint[]) {
    isOpen.value = !isOpen.value
    if (isOpen.value && !places.value) await loadPlaces()
    // Checked again after the wait, because another tap may have closed the list while the places
    // were loading.
    if (!isOpen.value || hasAsked || !points.some(({ id }) => places.value?.has(id))) return
    // Set before the wait, so that a second opening cannot ask while the first is still locating.
    hasAsked = true
    isLocating.value = true
    position.value = await getGcj02Location({ isHighAccuracy: true }).catch(() => undefined)
    isLocating.value = false
    // The order puts the nearest machine first, unless the member has chosen a city.
    if (position.value && !cityState.manual) cityState.position = { ...position.value, coordinate_system: 'gcj02' }
  }

  // A machine without a place says so even while locating, since no position could give it a
  // distance.
  function distanceOf({ id }: PickupPoint): string {
    const place = places.value?.get(id)
    if (!place) return t('exchangeDetailPage.devicePickupNoCoords')
    if (isLocating.value) return t('exchangeDetailPage.devicePickupLocating')
    return position.value
      ? t('exchangeDetailPage.devicePickupDistance', { distance: sayDistance(distanceBetween(position.value, place)) })
      : t('exchangeDetailPage.devicePickupDistanceUnknown')
  }

  return { isOpen, toggle, distanceOf }
}
