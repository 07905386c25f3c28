/** The member's own ground: what they hold, and which part of it the map shows. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { territoryApi, type TerritoryMap, type TerritoryPolygon, type TerritoryRule } from '@/api/modules/territory'
import type { MapArea, MapPlace } from '@/components/map/things'
import { useRecord } from '@/composables/useRecord'
import { cityCentre } from '@/stores/city'
import { cityFor } from '@/stores/city/city-for'
import { getAccessToken } from '@/utils/auth'
import { numberIn, rowsOf } from '@/utils/fields'
import { sayArea } from '@/utils/ground-area'
import { textsOf } from '@/utils/i18n'
import type { Coordinates } from '@/utils/location'
import { refusalOr } from '@/utils/request/errors'
import { buildRuleLines, isLoginFailureText, pieceOf, territoryColor, zonesFor } from './territory'

const say = textsOf('territoryMap')
export const ALL = 'all'
const GREEN = '#0E6B5B'
/** So near one sees one piece, a quarter, a city. */
const ZOOM = { piece: 17, zone: 14, city: 12 }

export function useTerritoryMap() {
  const isGuest = ref(!getAccessToken())
  /** For everybody; the member's own map may name another one. */
  const rule = shallowRef<Partial<TerritoryRule>>({})
  const start = shallowRef<Coordinates>()
  const zoneKey = ref(ALL)
  const chosenId = ref<number>()
  /** Fingers may have moved the map since: whoever chooses again what is chosen goes back there. */
  const looks = ref(0)
  const problem = ref<string>()

  async function readRule(): Promise<void> {
    rule.value = bodyOf(await territoryApi.getTerritoryRule().catch(() => undefined)).rule ?? rule.value
  }
  async function findCity(): Promise<void> {
    start.value = await cityCentre()
  }
  let around: Promise<unknown> | undefined
  async function readMap(): Promise<Partial<TerritoryMap>> {
    // Beside the map: another try after a lost connection reads them again, too.
    around = Promise.all([readRule(), findCity()])
    try {
      const answer = getAccessToken() ? bodyOf(await territoryApi.getTerritoryMap()) : {}
      showAll()
      return answer
    } catch (error) {
      const isOver = isLoginFailureText(String((error as Error).message)) && !!getAccessToken()
      problem.value = isOver ? say('loggedOut') : refusalOr(error, '')
      throw error
    } finally {
      // The answer may end the session.
      isGuest.value = !getAccessToken()
    }
  }
  const { record, state, open, reload } = useRecord(readMap)
  const load = () => open().then(() => around)

  const polygons = computed(() => (rowsOf(record.value?.polygons) as unknown as TerritoryPolygon[]).map(pieceOf))
  const summaries = computed(() => rowsOf(record.value?.zones))
  const options = computed(() => rowsOf(record.value?.available_zones))
  const zones = computed(() => zonesFor(options.value, cityFor()))
  const zone = computed(() => zones.value.find(({ zone_key }) => zone_key === zoneKey.value))
  const visible = computed(() => polygons.value.filter(({ zone_key }) => zoneKey.value === ALL || zone_key === zoneKey.value))
  const chosen = computed(() => polygons.value.find(({ id }) => id === chosenId.value))

  const areas = computed(() =>
    visible.value.map((polygon, index): MapArea => {
      const isChosen = polygon.id === chosenId.value
      const look = { colour: territoryColor(polygon, index), fill: GREEN, width: isChosen ? 3 : 2 }
      return { points: polygon.points, ...look, strength: ((isChosen ? 0.7 : 0.5) * polygon.strength) / 100 }
    }),
  )
  const places = computed(() =>
    visible.value.map(({ id, zone_name, area_m2, center }): MapPlace => {
      const area = sayArea(area_m2)
      const callout = { text: `${zone_name} ${area}`, ink: GREEN, ground: '#ffffff', fontSize: 13 }
      // Of the large ones nobody needs to read the unit, and there is little room.
      return { id, name: area.replace('万 m²', '万'), plate: true, latitude: center.lat, longitude: center.lng, callout }
    }),
  )
  /** Where the map stands still; else it shows all that is visible. */
  const focus = computed(() => {
    if (chosen.value && looks.value)
      return { centre: { latitude: chosen.value.center.lat, longitude: chosen.value.center.lng }, zoom: ZOOM.piece }
    if (visible.value.length) return undefined
    const wantedZone = zone.value ?? options.value.find(({ zone_key }) => zone_key && zone_key === record.value?.focus_zone_key)
    const { center_lat, center_lng } = wantedZone ?? {}
    if (center_lat && center_lng) return { centre: { latitude: center_lat, longitude: center_lng }, zoom: ZOOM.zone }
    return start.value && { centre: start.value, zoom: ZOOM.city }
  })
  const view = computed(() => {
    const points = visible.value.flatMap((polygon) => polygon.points)
    // The map follows what it is given only when that changes.
    return looks.value % 2 ? [...points, ...points.slice(0, 1)] : points
  })

  /** Of a chosen piece its own figures, else those of the quarter. */
  const detail = computed(() => {
    if (chosen.value) return { name: chosen.value.zone_name, area: chosen.value.area_m2, blocks: 1, firstWeek: chosen.value.week_no }
    const ownZone = summaries.value.find(({ zone_key }) => zone_key === zoneKey.value)
    return zone.value && { name: zone.value.name, area: ownZone?.area_m2, blocks: ownZone?.blocks ?? 0, firstWeek: ownZone?.first_week }
  })

  function showAll(): void {
    looks.value++
    zoneKey.value = ALL
    chosenId.value = undefined
  }
  function chooseZone(key: string): void {
    zoneKey.value = key
    chosenId.value = undefined
  }
  function choosePolygon(id: number): void {
    const polygon = polygons.value.find((one) => one.id === id)
    if (!polygon) return
    looks.value++
    chosenId.value = id
    zoneKey.value = polygon.zone_key || ALL
  }

  return reactive({
    record,
    state,
    problem,
    isGuest,
    load,
    reload,
    polygons,
    summaries,
    zones,
    zoneKey,
    chosen,
    detail,
    areas,
    places,
    focus,
    view,
    showAll,
    chooseZone,
    choosePolygon,
    total: computed(() => sayArea(numberIn(record.value, 'total_area_m2'))),
    ruleLines: computed(() => buildRuleLines(record.value?.rule ?? rule.value)),
    /** For the board and the races: the chosen quarter, else one where the member has ground. */
    zoneToOpen: computed(() => (zoneKey.value === ALL ? (summaries.value[0]?.zone_key ?? '') : zoneKey.value)),
  })
}
