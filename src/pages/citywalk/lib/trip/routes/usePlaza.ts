/** Routes of the city whose walks led here, else of the member's own, and the route books of their quarters. */
import { computed, ref, watch } from 'vue'
import { extractList } from '@/api/helpers'
import { citywalkApi } from '@/api/modules/citywalk'
import { tripRouteApi, type PlazaQuery, type TripRoute } from '@/api/modules/trip-route'
import { readOwnPlace, type OwnPlace } from '@/components/map/own-place'
import { useAction } from '@/composables/useAction'
import { useListPage } from '@/composables/useListPage'
import { useRecord } from '@/composables/useRecord'
import { encrypted } from '@/subjects/walks/encrypted'
import { showToast } from '@/utils/dialog'
import { booksIn } from '../../books/book-record'
import { locateCity } from '@/stores/city'
import { cityFor } from '@/stores/city/city-for'
import { booksByQuarter, fits, sayOfRoute, type RouteLength } from './route'

const PAGE = 20

export function usePlaza() {
  let givenCity: string | undefined
  const city = ref(cityFor())
  const source = ref<PlazaQuery['type']>('all')
  const length = ref<RouteLength>('all')
  const needsRoof = ref(false)
  const place = ref<OwnPlace>()

  const { record: books, open: readBooks } = useRecord(async (name: string) =>
    booksByQuarter(booksIn(await citywalkApi.getCitywalkGuides({ city: name, limit: PAGE }))),
  )
  const { items, state, reload, reset, loadMore } = useListPage<TripRoute>(
    async (page) => {
      // It may have been chosen anew on another page.
      city.value = cityFor(givenCity)
      const near = place.value && { sort: 'near' as const, ...place.value }
      const answer = await tripRouteApi.getPlaza({ city: city.value, type: source.value, page, limit: PAGE, ...near })
      // Whenever the routes are read, also by another try.
      if (page === 1) void readBooks(city.value)
      return answer
    },
    { live: true, open: (query) => void (givenCity = query.city), read: (answer) => encrypted(extractList<TripRoute>(answer)) },
  )
  void locateCity().then(() => void (cityFor(givenCity) !== city.value && reset()))

  const routes = computed(() => items.value.filter((route) => fits(route, length.value, needsRoof.value)))
  // What fits may stand on a page that isn't here yet.
  watch([routes, state], () => !routes.value.length && state.value === 'more' && void loadMore())

  function choose(wantedSource: PlazaQuery['type']): void {
    if (wantedSource === source.value) return
    source.value = wantedSource
    void reset()
  }
  const { busy: isLocating, run: toggleNear } = useAction(async () => {
    const found = place.value ? undefined : await readOwnPlace({ quiet: true })
    if (!place.value && !found) return showToast(sayOfRoute('noPlace'))
    place.value = found
    await reset()
  })
  function showAll(): void {
    length.value = 'all'
    needsRoof.value = false
    choose('all')
  }

  return {
    city,
    source,
    length,
    needsRoof,
    isNear: computed(() => !!place.value),
    isLocating,
    books,
    routes,
    items,
    state,
    choose,
    toggleNear,
    showAll,
    reload,
    loadMore,
  }
}
