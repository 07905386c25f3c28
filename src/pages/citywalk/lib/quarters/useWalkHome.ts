/** The walks of one city: its quarters in a list and on the map, its guides, and what there is to eat. */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { bodyOf, extractList, hasMorePages } from '@/api/helpers'
import { citywalkApi, type CitywalkGuide, type CitywalkZone, type FoodBrandCard } from '@/api/modules/citywalk'
import { readOwnPlace, type OwnPlace } from '@/components/map/own-place'
import { endLoading } from '@/composables/useLoadTimeout'
import { usePagedList } from '@/composables/usePagedList'
import { usePageTimers } from '@/composables/usePageTimers'
import { chooseCity, cityState, locateCity } from '@/stores/city'
import { normalizeCityName } from '@/subjects/walks/city-name'
import { nativeRuntime } from '@/utils/build-env'
import { showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import { daysBetween, serverNow } from '@/utils/server-time'
import { booksIn } from '../books/book-record'
import { mapZone, zonesFor, zonesIn, type MapZone, type ZoneOrder } from './zones'
import './texts-home'

const USUAL_CITY = '广州'
const PAGE_SIZE = 6
const MOST_BRANDS = 12
/** The list comes first. */
const BRANDS_AFTER_MS = 80
const say = textsOf('citywalk')

export function useWalkHome() {
  const city = ref('')
  /** The app took the city from where the member is. */
  const isLocated = ref(false)
  /** Where the member is, when there are no walks and another city stands in. */
  const elsewhere = ref('')
  /** The server has not said yet where the member is, and the usual city stands in. */
  let isGuess = false
  const order = ref<ZoneOrder>('recommend')
  const ownPlace = shallowRef<OwnPlace>()
  const { later } = usePageTimers()
  const cityName = () => city.value || USUAL_CITY

  const list = usePagedList<CitywalkZone>(
    (page) =>
      citywalkApi.getCitywalkZones({
        city: cityName(),
        page,
        limit: PAGE_SIZE,
        sort: order.value,
        ...(order.value === 'near' && ownPlace.value),
      }),
    {
      keyOf: ({ zone_key }) => zone_key,
      read: zonesIn,
      // Its word counts more than the total.
      hasMore: (answer, page) => bodyOf(answer as { has_more?: boolean }).has_more ?? hasMorePages(answer, page),
    },
  )

  // It waits for the city, which may hang as well.
  endLoading(list.state, 'error')

  const guides = shallowRef<CitywalkGuide[]>([])
  const brands = shallowRef<FoodBrandCard[]>([])
  const map = reactive({
    zones: [] as MapZone[],
    city: '',
    /** From the start: its place is kept, so that nothing moves as it comes. */
    isBusy: true,
    district: '',
    name: '',
    selected: '',
    fallback: '' as '' | 'no_sdk' | 'offline',
  })
  let turns = 0

  /** What stands beside the list: each fails quietly, and for another city it is dropped. */
  async function readBeside(turn: number): Promise<void> {
    const found = await citywalkApi.getCitywalkGuides({ city: cityName() }).catch(() => [])
    if (turn === turns) guides.value = booksIn(found)
  }
  async function readBrands(turn: number): Promise<void> {
    const found = await citywalkApi.getFoodBrands({ city: cityName(), limit: MOST_BRANDS }).catch(() => [])
    if (turn === turns) brands.value = extractList<FoodBrandCard>(found)
  }

  async function decideFallback(): Promise<void> {
    // #ifdef APP-PLUS
    if (!nativeRuntime()?.maps) return void (map.fallback = 'no_sdk')
    // #endif
    const network = await callPlatform('getNetworkType').catch(() => undefined)
    map.fallback = network?.networkType === 'none' ? 'offline' : ''
  }
  async function readMap(turn: number, force = false): Promise<void> {
    if (!force && map.zones.length && map.city === cityName()) return
    map.isBusy = true
    const [answer] = await Promise.all([citywalkApi.getCitywalkZoneMap(cityName()).catch(() => undefined), decideFallback()])
    if (turn !== turns) return
    const { city: of = '' } = bodyOf(answer)
    Object.assign(map, { zones: zonesIn(answer).map(mapZone), city: of, selected: '', isBusy: false })
  }

  /** Nothing of one city may stand under the name of the next. */
  function clear(): void {
    Object.assign(map, { zones: [], district: '', name: '' })
    guides.value = []
    brands.value = []
    list.items.value = []
    list.total.value = 0
  }

  /** False when the member has chosen one meanwhile, for which all is being read. */
  async function findCity(): Promise<boolean> {
    const before = city.value
    await locateCity()
    if (city.value !== before) return false
    const { result, manual, position, done } = cityState
    const found = result.supported ? result.city : ''
    city.value = found || USUAL_CITY
    if (city.value !== before) clear()
    isLocated.value = !manual && !!position && !!found
    elsewhere.value = found ? '' : result.label
    isGuess = !done && !found
    return true
  }

  async function readAll(force = false): Promise<void> {
    if (isGuess && force && !(await findCity())) return
    const turn = ++turns
    void readBeside(turn)
    const mapping = readMap(turn, force)
    await list.refresh()
    if (turn === turns && list.state.value !== 'error') later(BRANDS_AFTER_MS, () => readBrands(turn))
    await mapping
  }

  /** A city that the page was opened with is not the member's own choice: others keep theirs. */
  async function open(givenCity = ''): Promise<void> {
    city.value = normalizeCityName(givenCity)
    if (city.value || (await findCity())) await readAll()
  }

  async function moveTo(name: string): Promise<void> {
    void chooseCity(name)
    clear()
    city.value = name
    isLocated.value = false
    elsewhere.value = ''
    isGuess = false
    await readAll(true)
  }

  let sorts = 0
  async function sortBy(next: ZoneOrder): Promise<void> {
    const turn = ++sorts
    if (next === order.value) return
    if (next === 'near' && !ownPlace.value) {
      ownPlace.value = await readOwnPlace()
      // Whoever has chosen another order while the phone looked keeps it.
      if (!ownPlace.value || turn !== sorts) return
    }
    order.value = next
    await list.reset()
  }

  async function readMore(): Promise<void> {
    const had = list.items.value.length
    // What follows the list is missing as well.
    if (!had && list.state.value === 'error') return readAll(true)
    await list.loadMore()
    if (had && list.state.value === 'error') showToast(say('moreFailed'))
  }

  /** Another one each day. */
  const today = computed(() => guides.value[daysBetween(0, serverNow()) % (guides.value.length || 1)])
  const districts = computed(() => [...new Set(map.zones.map(({ district }) => district ?? ''))].filter(Boolean))
  const shown = computed(() =>
    zonesFor([...map.zones], { district: map.district, name: map.name, order: order.value, own: ownPlace.value }),
  )
  watch(shown, (zones) => {
    if (!zones.some(({ zone_key }) => zone_key === map.selected)) map.selected = ''
  })
  const selected = computed(() => shown.value.find(({ zone_key }) => zone_key === map.selected))

  return {
    city,
    isLocated,
    elsewhere,
    today,
    order,
    ownPlace,
    list,
    guides,
    brands,
    map,
    districts,
    shown,
    selected,
    open,
    moveTo,
    sortBy,
    readAll,
    readMore,
  }
}
