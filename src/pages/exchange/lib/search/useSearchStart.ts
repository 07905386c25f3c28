/** What the search page offers before anything is typed. */
import { reactive, toRefs } from 'vue'
import { extractList } from '@/api/helpers'
import { campusApi } from '@/api/modules/campus'
import { citywalkApi } from '@/api/modules/citywalk'
import { homeApi } from '@/api/modules/home'
import { searchApi } from '@/api/modules/search'
import { buildLocationQuery, cityState, locateCity } from '@/stores/city'
import { normalizeHotProduct, normalizeHotTask, type HotProduct, type HotTask } from '@/components/exchange/hot'
import { citywalkItem, universitiesOf, type CitywalkItem, type SearchUniversity } from './places'
import { isPlainObject, type PlainRecord } from '@/utils/fields'
import { recordsOf } from './useSuggestions'

const HOT_COUNT = 5
const PLACES = { zones: 'zone', malls: 'mall', sights: 'sight', hotels: 'hotel', foods: 'food' }
type PlaceList = keyof typeof PLACES
const noPlaces = (): Record<PlaceList, CitywalkItem[]> => ({ zones: [], malls: [], sights: [], hotels: [], foods: [] })
const orNothing = <T,>(call: Promise<T>): Promise<T | undefined> => call.catch(() => undefined)

export function useSearchStart() {
  const start = reactive({
    hotKeywords: [] as string[],
    hotTasks: [] as HotTask[],
    hotProducts: [] as HotProduct[],
    places: noPlaces(),
    universities: [] as SearchUniversity[],
    /** The city that the places belong to. */
    city: '',
  })

  async function loadHotKeywords(): Promise<void> {
    const answer: PlainRecord = { ...(await orNothing(searchApi.getHotKeywords())) }
    const words = answer.list ?? answer.keywords
    start.hotKeywords = Array.isArray(words) ? words.filter((word): word is string => typeof word === 'string') : []
  }

  async function loadHotTasks(): Promise<void> {
    start.hotTasks = recordsOf(await orNothing(homeApi.getHomeHotTasks({ limit: HOT_COUNT })))
      .slice(0, HOT_COUNT)
      .map(normalizeHotTask)
  }

  /** These depend on where the member is. */
  async function loadHotProducts(): Promise<void> {
    const place = await buildLocationQuery('search').catch(() => ({}))
    start.hotProducts = recordsOf(await orNothing(homeApi.getHotExchangeProducts({ limit: HOT_COUNT, ...place })))
      .slice(0, HOT_COUNT)
      .map(normalizeHotProduct)
  }

  async function loadExploreSections(): Promise<void> {
    await orNothing(locateCity())
    const { city } = cityState.result
    const [hot, schools] = await Promise.all([
      orNothing(citywalkApi.getCitywalkHotSearch(city)),
      orNothing(campusApi.getUniversities({ limit: 8 })),
    ])
    const places = noPlaces()
    for (const [name, type] of Object.entries(PLACES) as [PlaceList, string][])
      places[name] = (hot?.[name] ?? []).filter(isPlainObject).map((item) => citywalkItem({ ...item }, type))
    Object.assign(start, { places, universities: universitiesOf(extractList(schools)), city })
  }

  const load = () => Promise.all([loadHotKeywords(), loadHotTasks(), loadHotProducts(), loadExploreSections()])
  return { ...toRefs(start), load, loadExploreSections }
}
