/** What helps to plan a trip: the weather, what there is to see, where to stay. Visitors plan too. */
import type { tripApi } from '@/api/modules/trip'
import { answers, defineFamily, type Input } from '../../family'
import { dayText } from '../../time'
import { cityNamed } from '../city-named'
import { adviseOn } from '../concierge'
import { districtsOf, findSpots, optionOf, recommendSpots, spotsBy } from '../spot-options'
import { forecastOf } from '../weather'

/**
 * Turns what the app asks during planning into calls to the spot, weather and concierge helpers.
 * Cities go through cityOf, and lists written with commas through wordsOf and idsIn. No handler
 * here reads a member id or a trip.
 */
const MOST_IDS = 50
const cityOf = (input: Input) => cityNamed(input.text('city', undefined, 60))
/**
 * Empty pieces must go: idsIn would otherwise turn each into 0, which passes as a whole number.
 */
const wordsOf = (input: Input, name: string) => input.text(name, '', 500).split(',').filter(Boolean)
/**
 * Anything but a whole number falls out: "3,x,7" gives 3 and 7. The cut comes last, so that such
 * pieces don't use up the 50.
 */
const idsIn = (input: Input, name: string) => wordsOf(input, name).map(Number).filter(Number.isSafeInteger).slice(0, MOST_IDS)

export default defineFamily({
  spoken: {
    '/trip/recommend/': 'basis',
    '/trip/concierge': 'interests warnings why budget_hint note label platform checklist disclaimer',
  },
  routes: {
    'GET /trip/weather': answers<typeof tripApi.getWeather>(({ input, now }) => {
      const city = cityOf(input)
      return { city, future: forecastOf(city, dayText(now)) }
    }),
    'GET /trip/options/districts': answers<typeof tripApi.getDistricts>(({ db, input }) => ({ items: districtsOf(db, cityOf(input)) })),
    'GET /trip/options/spots': answers<typeof tripApi.searchSpots>(({ db, input }) => {
      // Ids decide alone: city, district, keyword and page size are not read then.
      if (input.has('ids')) return { items: spotsBy(db, idsIn(input, 'ids')).map((place) => optionOf(place)) }
      const found = findSpots(db, { city: cityOf(input), district: input.text('district', '', 30), keyword: input.text('keyword', '', 50) })
      return { items: found.slice(0, input.page(20).size).map((place) => optionOf(place)) }
    }),
    'GET /trip/recommend/spots': answers<typeof tripApi.getRecommendedSpots>(({ db, input }) => {
      const [themes, picked] = [wordsOf(input, 'prefs'), idsIn(input, 'exclude')]
      const found = recommendSpots(db, cityOf(input), themes, picked, input.page(6).size)
      // The second half of the basis is always there, the first only with themes. Without them the
      // 0 is filtered out, and no comma is left in front.
      return {
        items: found.map((place) => optionOf(place, themes)),
        basis: [themes.length && '合你兴趣的在前', picked.length ? '离已选的近' : '从热门的片区挑起'].filter(Boolean).join('，'),
      }
    }),
    'POST /trip/concierge': answers<typeof tripApi.askConcierge>(({ db, input }) =>
      adviseOn(db, {
        text: input.text('text', undefined, 200),
        ...(input.has('city') && { city: cityOf(input) }),
        ...(input.has('days') && { days: input.integer('days', undefined, 1, 30) }),
        ...(input.has('people') && { people: input.integer('people', undefined, 1, 100) }),
      }),
    ),
  },
})
