/** The map of a run: before it begins around the member, or else their city; then whatever the way has reached. */
import { storeToRefs } from 'pinia'
import { computed, onMounted, shallowRef, watch, type Ref } from 'vue'
import { cityCentre, readPosition } from '@/stores/city'
import { DEFAULT_THEME_COLOR, usePersonalizationStore } from '@/stores/user/personalization'
import type { Coordinates } from '@/utils/location'
import { viewOf } from './view'

const CLOSE = 16
/** So much of a city is seen that one knows it. */
const CITY = 12
/** Where the map begins for whoever doesn't tell where they are. */
const USUAL: Coordinates = { latitude: 23.118, longitude: 113.3245 }

export function useRunMap(way: Ref<Coordinates[]>) {
  const city = shallowRef<Coordinates>()
  const ownPlace = shallowRef<Coordinates>()
  onMounted(async () => {
    city.value = (await cityCentre()) ?? USUAL
    ownPlace.value = await readPosition()
  })

  const view = shallowRef<Coordinates[]>()
  watch(way, (points) => {
    view.value = points.length ? viewOf(points, view.value) : undefined
  })
  const { themeColor } = storeToRefs(usePersonalizationStore())
  const lines = computed(() => {
    if (way.value.length < 2) return []
    const colour = themeColor.value === DEFAULT_THEME_COLOR ? undefined : themeColor.value
    // The white one makes its edge.
    return [
      { points: way.value, colour: '#ffffff', width: 8 },
      { points: way.value, colour, width: 6, arrows: true },
    ]
  })

  return computed(() => ({
    lines: lines.value,
    view: view.value,
    own: way.value.at(-1) ?? ownPlace.value,
    ...(!view.value && { centre: ownPlace.value ?? city.value, zoom: ownPlace.value ? CLOSE : CITY }),
  }))
}
