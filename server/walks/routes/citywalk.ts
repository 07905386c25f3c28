/** City walks: which cities there are, in which one a member is, and what is worth seeing there. */
import { REFUSED } from '@/api/codes'
import type { citywalkApi, CitywalkCity, CitywalkPlace, LocatedCity, PlaceItem } from '@/api/modules/citywalk'
import { answers, defineFamily, pageFrom, refuse, type Call, type Database } from '../../family'
import { SAMPLE_CITIES, type SampleCity } from '../../samples/cities'
import { ownCityFirst, placesNamed, placesWithin, quartersOf, type Place, type PlaceKind, type Quarter } from '../../places/places'
import { frontOf, openRestaurantsOf, restaurantsOf, type Restaurant } from '../restaurants'
import { coverOf, zoneRecord } from '../zone-record'
import { distance } from '../../places/distance'
import { hasWord } from '../../shared/find-words'

/** A large city reaches this far from its middle. */
const REACH_M = 60_000
/**
 * Holds for each group of the hot search by itself, not for all of them together.
 */
const HOT_COUNT = 6

/**
 * A city that gives its province the name stands alone: 北京 in 北京市 stays 北京. Otherwise the province
 * goes first without its 省, so 杭州 in 浙江省 becomes 浙江·杭州.
 */
const labelOf = ({ city, province }: SampleCity) => (province.startsWith(city) ? city : `${province.replace('省', '')}·${city}`)

/**
 * Sorts a copy, since sort changes the array it is called on and the caller's order should stay.
 */
const hottest = (quarters: Quarter[]) => [...quarters].sort((one, other) => other.heat - one.heat)

/** The best known of each district first, then the second of each: whoever scrolls sees all of the city. */
function recommended(quarters: Quarter[]): Quarter[] {
  // Counts how many quarters of a district have been placed so far. Going through them by heat,
  // that number is the quarter's rank within its district.
  const seen = new Map<string, number>()
  const placed = hottest(quarters).map((quarter) => {
    const turn = seen.get(quarter.district) ?? 0
    seen.set(quarter.district, turn + 1)
    return { quarter, turn }
  })
  // Heats of 90 and 80 in one district and 70 in another get the turns 0, 1 and 0, so the order
  // becomes 90, 70, 80. Within a turn the stable sort keeps the hottest first.
  return placed.sort((one, other) => one.turn - other.turn).map(({ quarter }) => quarter)
}

function zones({ db, input }: Call) {
  const found = (input.text('sort', '') === 'heat' ? hottest : recommended)(quartersOf(input.city()))
  // Sorting by nearness needs a position. Without one the recommended order stays and no
  // distance_m is given.
  const place = input.text('sort', '') === 'near' ? input.place('lat', 'lng') : undefined
  // Sorting in place is fine here: both orderings above return an array of their own.
  if (place) found.sort((one, other) => distance(place, one) - distance(place, other))
  return pageFrom(found, input.page(), (quarter) => ({
    ...zoneRecord(db, quarter),
    ...(place && { distance_m: distance(place, quarter) }),
  }))
}

// Ready to be shown as cards: a type, an id and what to write on them.
const zoneCard = (db: Database) => (quarter: Quarter) => {
  // The database is bound first, so that the function returned can go straight to map.
  const { zone_key, name, city, district, heat } = quarter
  return {
    type: 'zone',
    id: zone_key,
    zone_key,
    city,
    title: name,
    subtitle: `${city} · ${district}`,
    meta: '',
    image: coverOf(db, quarter),
    heat,
  }
}
const placeCard = ({ id, kind, name, city, address, picture }: Place) => ({
  type: kind,
  id,
  city,
  title: name,
  subtitle: `${city} · ${address}`,
  meta: '',
  image: picture,
})
/**
 * Within a chosen city its name would repeat on every card, so the subtitle names the city only
 * when the search covers all of them.
 */
const foodCard = (inCity: string) => (restaurant: Restaurant) => ({
  type: 'food',
  id: restaurant.id,
  city: restaurant.city,
  title: restaurant.name,
  subtitle: [inCity ? '' : restaurant.city, restaurant.district, restaurant.address].filter(Boolean).join(' · '),
  meta: restaurant.cat,
  image: frontOf(restaurant),
})

function hotPlaces({ db, input }: Call) {
  const city = input.city()
  // Gives at most one place per quarter, the one with the lowest id, so that a single quarter
  // can't fill the group. Quarters without such a place add nothing, and as the cut comes
  // afterwards, the next hottest ones take their turn.
  const hottestOf = (kind: PlaceKind) =>
    hottest(quartersOf(city))
      .flatMap(({ zone_key }) =>
        db.all<Place>('SELECT * FROM place WHERE zone_key = :zone_key AND kind = :kind ORDER BY id LIMIT 1', { zone_key, kind }),
      )
      .slice(0, HOT_COUNT)
      .map(placeCard)
  return {
    city,
    zones: hottest(quartersOf(city)).slice(0, HOT_COUNT).map(zoneCard(db)),
    sights: hottestOf('sight'),
    malls: hottestOf('mall'),
    hotels: hottestOf('hotel'),
    foods: openRestaurantsOf(db, city).slice(0, HOT_COUNT).map(foodCard(city)),
  }
}

const districtCards = (inCity: string, keyword: string): PlaceItem[] => {
  const foundQuarters = quartersOf(inCity).filter(({ district }) => hasWord(keyword, district))
  // Several quarters share a district, and the map leaves one card for each. The city is part of
  // the key because districts of different cities can have the same name.
  const places = new Map(foundQuarters.map(({ city, district }) => [`${city}${district}`, { city, district }]))
  return [...places].map(([id, { city, district }]) => ({ type: 'district', id, city, district, title: district, subtitle: city }))
}

/**
 * Also the order in which these groups appear in the answer.
 */
const FOUND_KINDS: PlaceKind[] = ['hotel', 'mall', 'street', 'sight', 'metro']

/** Cities, quarters, places and shops by name, each kind in a group of its own. */
function findPlaces({ db, input }: Call) {
  const keyword = input.text('keyword')
  // Limits each group by itself, so the whole answer can hold more cards than this.
  const limit = input.integer('limit', 20, 1, 50)
  const city = input.city()
  // The order here is the order of the groups shown. Cities are offered only while none has been
  // chosen.
  const found: { key: string; cards: PlaceItem[] }[] = [
    {
      key: 'city',
      cards: SAMPLE_CITIES.filter((each) => !city && hasWord(keyword, each.city)).map(({ city: name, province }) => ({
        type: 'city',
        id: name,
        city: name,
        title: name,
        subtitle: province,
      })),
    },
    {
      key: 'zone',
      cards: hottest(
        quartersOf(city).filter(({ city: itsCity, district, name }) => hasWord(keyword, itsCity + district + name, itsCity, district)),
      ).map(zoneCard(db)),
    },
    { key: 'district', cards: districtCards(city, keyword) },
    ...FOUND_KINDS.map((kind) => ({ key: kind, cards: placesNamed(db, keyword, city, [kind]).map(placeCard) })),
    { key: 'food', cards: restaurantsOf(db, city, keyword).map(foodCard(city)) },
  ]
  // Only changes the order, unlike city, which narrows the search. Cards of this city move to the
  // front before the cut, so the limit can't drop them in favour of others. The counts are taken
  // before it: 30 hotels with a limit of 20 give a count of 30 and 20 items.
  const near = input.city('near')
  return {
    groups: found
      .filter(({ cards }) => cards.length)
      .map(({ key, cards }) => ({ key, count: cards.length, items: ownCityFirst(cards, near).slice(0, limit) })),
    total: found.reduce((sum, { cards }) => sum + cards.length, 0),
  }
}

/**
 * The id is repeated as spot_id, which the shops in searchPlaces lack: their ids belong to
 * restaurants and not to places.
 */
const placeItem = ({ id, name, address, latitude, longitude, zone_key, kind }: Place): CitywalkPlace => ({
  id,
  spot_id: id,
  name,
  label: name,
  address,
  zone_key,
  kind,
  lat: latitude,
  lng: longitude,
})

/** Places and shops to start from, or to go to: of a guessed place nobody knows the way there. */
function searchPlaces({ db, input }: Call): { list: CitywalkPlace[] } {
  const keyword = input.text('keyword')
  const city = input.city()
  const shops = restaurantsOf(db, city, keyword)
    .filter(({ is_guess }) => !is_guess)
    .map(({ id, name, address, latitude, longitude }) => ({
      id,
      name,
      label: name,
      address,
      kind: 'food',
      lat: latitude,
      lng: longitude,
    }))
  // Places go first and the cut applies to both together: 10 places and 5 shops leave room for
  // only 2 of the shops.
  return { list: [...placesNamed(db, keyword, city).map(placeItem), ...shops].slice(0, 12) }
}

/** What is typed need not be a name as we write it: "拱宸桥东" means the bridge. */
function geocode({ db, input }: Call) {
  const keyword = input.text('keyword', undefined, 100)
  const city = input.city()
  // A match by name goes before a place whose name merely occurs in what was typed, and only the
  // first hit counts.
  const namedPlace = placesNamed(db, keyword, city)[0] ?? placesWithin(db, keyword, city)[0]
  if (namedPlace) return { lat: namedPlace.latitude, lng: namedPlace.longitude, match_name: namedPlace.name, address: namedPlace.address }
  // Quarters are the last resort and match either way round: a part of the name is enough, and so
  // is a longer text that contains it.
  const quarter = quartersOf(city).find(({ name }) => name.includes(keyword) || keyword.includes(name))
  if (!quarter) return refuse(REFUSED.notThere, '没有找到这个地点，换个名字试试')
  return { lat: quarter.latitude, lng: quarter.longitude, match_name: quarter.name, address: `${quarter.city} ${quarter.district}` }
}

export default defineFamily({
  spoken: { '/citywalk/': 'meta' },
  routes: {
    'GET /citywalk/cities': answers<typeof citywalkApi.getCitywalkCities>((): { list: CitywalkCity[] } => ({
      list: SAMPLE_CITIES.map((city) => ({ city: city.city, label: labelOf(city), center: { lat: city.latitude, lng: city.longitude } })),
    })),
    'GET /citywalk/locate-city': answers<typeof citywalkApi.locateCitywalkCity>(({ input }): LocatedCity | object => {
      const place = { latitude: input.number('lat'), longitude: input.number('lng') }
      // The sample cities are shared by all requests, so a copy is sorted.
      const [nearest] = [...SAMPLE_CITIES].sort((one, other) => distance(place, one) - distance(place, other))
      // Outside the reach of even the nearest city the answer is an empty object and not a
      // refusal.
      return nearest && distance(place, nearest) <= REACH_M ? { city: `${nearest.city}市`, province: nearest.province } : {}
    }),
    'GET /citywalk/zones': answers<typeof citywalkApi.getCitywalkZones>(zones),
    'GET /citywalk/zones/map': answers<typeof citywalkApi.getCitywalkZoneMap>(({ db, input }) => {
      // The map gets all quarters at once, without pages, in the same order that the list has by
      // default.
      const city = input.city()
      return { city, list: recommended(quartersOf(city)).map((quarter) => zoneRecord(db, quarter)) }
    }),
    'GET /citywalk/hot-search': answers<typeof citywalkApi.getCitywalkHotSearch>(hotPlaces),
    'GET /citywalk/place-search': answers<typeof citywalkApi.searchCitywalkPlaces>(searchPlaces),
    'GET /citywalk/geocode': answers<typeof citywalkApi.geocodePlace>(geocode),
    'GET /citywalk/search': answers<typeof citywalkApi.searchCitywalk>(findPlaces),
  },
})
