/** The member's footprints on a map, in layers: cities, places they have been to, and places they have lit. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { footprintApi, type FootprintCity, type FootprintMapData, type LitPoint, type VisitedPlace } from '@/api/modules/footprint'
import { framingOf, type Framing } from '@/components/map/framing'
import type { MapPlace } from '@/components/map/things'
import { useRecord } from '@/composables/useRecord'
import { isSorvaneEdition } from '@/utils/build-env'
import { showToast } from '@/utils/dialog'
import { rowsOf, withoutNulls } from '@/utils/fields'
import { sayCity, t } from '@/utils/i18n'
import type { Coordinates } from '@/utils/location'

export type Layer = 'all' | 'city' | 'spot' | 'light'
type Kind = Exclude<Layer, 'all'>
type Entry = FootprintCity | VisitedPlace | LitPoint

const PICTURES = `/pages/user/static/${isSorvaneEdition() ? 'footprint' : 'footprint-pembrik'}`
export const pictureOf = (kind: Kind | 'first'): string => `${PICTURES}/marker-${kind}.png`

const placeOf = ({ lat, lng }: Entry): Coordinates | undefined =>
  Number(lat) && Number(lng) ? { latitude: Number(lat), longitude: Number(lng) } : undefined

type Look = Omit<MapPlace, 'id' | keyof Coordinates>
const LOOKS = {
  city: ({ city, zones_visited, zones_total }: FootprintCity): Look => ({
    name: sayCity(city),
    picture: pictureOf('city'),
    size: 30,
    level: 2,
    callout: {
      text: t('footprintMap.cityCallout', { city: sayCity(city), visited: zones_visited, total: zones_total }),
      ink: '#0A4C41',
      ground: '#E8F5F1F2',
      fontSize: 12,
    },
  }),
  spot: ({ name }: VisitedPlace): Look => ({
    name,
    picture: pictureOf('spot'),
    size: 26,
    level: 1,
    callout: { text: name, ink: '#1F2329', ground: '#FFFFFFF2', fontSize: 11 },
  }),
  light: ({ name, seq_no, is_first }: LitPoint): Look => ({
    name,
    picture: pictureOf(is_first ? 'first' : 'light'),
    size: 30,
    level: is_first ? 3 : 2,
    callout: {
      text: t(is_first ? 'footprintMap.firstCallout' : 'footprintMap.litCallout', { name, seq: seq_no }),
      ...(is_first ? { ink: '#8A6A12', ground: '#FFF0C2F2' } : { ink: '#1F2329', ground: '#FFFFFFF2' }),
      fontSize: 11,
    },
  }),
}

/** How close one looks at each, and what is said of one that has no place on the map. */
const CLOSE: Record<Kind, number> = { city: 13, spot: 15, light: 15 }
const MARKER_ZOOM = 14

export function useFootprintMap() {
  const { record, state, open } = useRecord(async () => bodyOf(await footprintApi.getFootprintMap()) as Partial<FootprintMapData>)
  const layer = ref<Layer>('all')
  const focus = shallowRef<Framing>()
  const chosen = shallowRef<Entry>()

  const cities = computed(() => rowsOf(record.value?.cities))
  const spots = computed(() => rowsOf(record.value?.spots))
  const lights = computed(() => rowsOf(record.value?.lights))
  const stats = computed(() => ({ cities: 0, zones: 0, lights: 0, first_lights: 0, ...withoutNulls(record.value?.stats ?? {}) }))

  const shown = computed(() => {
    const of = <T extends Entry>(kind: Kind, entries: T[], look: (entry: T) => Look) =>
      layer.value === 'all' || layer.value === kind
        ? entries.map((entry) => ({ entry: entry as Entry, place: placeOf(entry), look: look(entry) }))
        : []
    return [...of('city', cities.value, LOOKS.city), ...of('spot', spots.value, LOOKS.spot), ...of('light', lights.value, LOOKS.light)]
      .flatMap(({ entry, place, look }) => (place ? [{ entry, place, look }] : []))
      .map((point, index) => ({ ...point, id: index + 1 }))
  })
  const markers = computed<MapPlace[]>(() => shown.value.map(({ id, place, look }) => ({ id, ...place, ...look })))
  const selected = computed(() => shown.value.find(({ entry }) => entry === chosen.value)?.id)
  const way = computed(() => {
    const points = spots.value.flatMap((spot) => placeOf(spot) ?? [])
    const isShown = layer.value === 'all' || layer.value === 'spot'
    return isShown && points.length > 1 ? [{ points, colour: '#E9B94999', width: 4 }] : []
  })
  const zoom = computed(() => focus.value?.zoom ?? framingOf(markers.value).zoom)

  function look(entry: Entry, closeness: number, missing: string): boolean {
    const centre = placeOf(entry)
    if (!centre) {
      showToast(missing)
      return false
    }
    chosen.value = entry
    focus.value = { centre, zoom: closeness }
    return true
  }

  return reactive({
    state,
    layer,
    stats,
    cities,
    spots,
    lights,
    markers,
    selected,
    way,
    focus,
    zoom,
    open,
    chooseLayer(next: Layer) {
      layer.value = next
      focus.value = undefined
      chosen.value = undefined
    },
    chooseMarker(id: number) {
      const point = shown.value[id - 1]
      if (point) look(point.entry, MARKER_ZOOM, '')
    },
    /** From the list of its layer. Tells whether the map has gone there. */
    showEntry: (kind: Kind, entry: Entry) =>
      look(entry, CLOSE[kind], t(kind === 'city' ? 'footprintMap.cityUnplaced' : 'footprintMap.placeUnplaced')),
  })
}
