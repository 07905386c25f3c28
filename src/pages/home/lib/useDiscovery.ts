import { reactive } from 'vue'
import { bodyOf } from '@/api/helpers'
import { campusApi } from '@/api/modules/campus'
import { citywalkApi } from '@/api/modules/citywalk'
import { numberOf } from '@/utils/fields'
import { universityCard, zoneCard, type PlaceCard } from './discovery'

const MOST = 5
const noPlaces = () => ({ zones: [] as PlaceCard[], sights: [] as PlaceCard[], foods: [] as PlaceCard[], universities: [] as PlaceCard[] })

const listOf = <T,>(value: unknown): T[] => (Array.isArray(value) ? (value as T[]) : [])
/** A place that doesn't say what it is belongs to its list. */
const placesOf = (value: unknown, type: string) => listOf<PlaceCard>(value).map((place) => ({ ...place, type: place.type || type }))

/** What the member's city has to offer. An answer for a city that was left meanwhile is dropped. */
export function useDiscovery(city: () => string) {
  const places = reactive({ ...noPlaces(), isAwaited: true })
  let loads = 0

  async function findPlaces(name: string): Promise<ReturnType<typeof noPlaces>> {
    const [hot, zones, universities] = await Promise.all([
      citywalkApi.getCitywalkHotSearch(name),
      name ? citywalkApi.getCitywalkZones({ city: name }).catch(() => undefined) : undefined,
      campusApi.getUniversities({ ...(name && { city: name }), page: 1, limit: MOST }).catch(() => undefined),
    ])
    const found = bodyOf(hot)
    const zoneList = listOf<Parameters<typeof zoneCard>[0]>(bodyOf(zones).list)
    return {
      zones: zoneList.length
        ? [...zoneList]
            .sort((one, other) => numberOf(other.heat) - numberOf(one.heat))
            .slice(0, MOST)
            .map(zoneCard)
        : placesOf(found.zones, 'zone'),
      sights: placesOf(found.sights, 'sight'),
      foods: placesOf(found.foods, 'food'),
      universities: listOf<Parameters<typeof universityCard>[0]>(bodyOf(universities).items).slice(0, MOST).map(universityCard),
    }
  }

  async function loadDiscoveryCards(): Promise<void> {
    const load = ++loads
    const found = await findPlaces(city()).catch(noPlaces)
    if (load === loads) Object.assign(places, found, { isAwaited: false })
  }

  return { places, loadDiscoveryCards }
}
