/** What the search page offers before anything is typed. */
import { computed, reactive, toRefs } from 'vue'
import { extractList } from '@/api/helpers'
import { campusApi } from '@/api/modules/campus'
import { citywalkApi } from '@/api/modules/citywalk'
import { buildLocationQuery, cityState, locateCity } from '@/stores/city'
import {
  loadHotKeywords,
  loadHotProducts,
  loadHotTasks,
  normalizeHotProduct,
  normalizeHotTask,
  type HotProduct,
  type HotTask,
} from '@/components/exchange/hot'
import { onSessionChanged } from '@/composables/useSessionChange'
import { citywalkItem, universitiesOf, type CitywalkItem, type SearchUniversity } from './places'
import { isPlainObject, rowsOf } from '@/utils/fields'

const PLACES = { zones: 'zone', malls: 'mall', sights: 'sight', hotels: 'hotel', foods: 'food' }
type PlaceList = keyof typeof PLACES
const noPlaces = (): Record<PlaceList, CitywalkItem[]> => ({ zones: [], malls: [], sights: [], hotels: [], foods: [] })
const orNothing = <T,>(call: Promise<T>): Promise<T | undefined> => call.catch(() => undefined)

const eachOnce = <Row,>(rows: Row[], keyOf: (row: Row) => unknown) => [...new Map(rows.map((row) => [keyOf(row), row])).values()]

export function useSearchStart() {
  const start = reactive({
    hotKeywords: [] as string[],
    hotTasks: [] as HotTask[],
    hotProducts: [] as HotProduct[],
    places: noPlaces(),
    /** What the city offers beside its places. */
    cityTasks: [] as HotTask[],
    cityProducts: [] as HotProduct[],
    universities: [] as SearchUniversity[],
    /** The city that the places belong to. */
    city: '',
  })

  async function loadHotFinds(): Promise<void> {
    // Which products are near depends on where the member is.
    const products = buildLocationQuery('search')
      .catch(() => ({}))
      .then((place) => loadHotProducts({ ...place }))
    await Promise.all([
      loadHotKeywords().then((words) => (start.hotKeywords = words)),
      loadHotTasks().then((tasks) => (start.hotTasks = tasks)),
      products.then((found) => (start.hotProducts = found)),
    ])
  }

  async function loadExploreSections(): Promise<void> {
    await orNothing(locateCity())
    const { city } = cityState.result
    const [hot, schools] = await Promise.all([
      orNothing(citywalkApi.getCitywalkHotSearch(city)),
      orNothing(campusApi.getUniversities({ limit: 8, near: city })),
    ])
    const places = noPlaces()
    for (const [name, type] of Object.entries(PLACES) as [PlaceList, string][])
      places[name] = (hot?.[name] ?? []).filter(isPlainObject).map((item) => citywalkItem({ ...item }, type))
    Object.assign(start, {
      places,
      cityTasks: rowsOf(hot?.tasks).map(normalizeHotTask),
      cityProducts: rowsOf(hot?.products).map(normalizeHotProduct),
      universities: universitiesOf(extractList(schools)),
      city,
    })
  }

  const load = () => Promise.all([loadHotFinds(), loadExploreSections()])
  onSessionChanged(load)
  return {
    ...toRefs(start),
    hotTasks: computed(() => eachOnce([...start.hotTasks, ...start.cityTasks], ({ id }) => id)),
    hotProducts: computed(() => eachOnce([...start.hotProducts, ...start.cityProducts], ({ source, id }) => `${source}-${id}`)),
    load,
    loadExploreSections,
  }
}
