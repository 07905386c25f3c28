/** City walks: which cities there are, in which one a member is, and what is worth seeing there. */
import type { citywalkApi, CitywalkCity, CitywalkZone, LocatedCity } from '@/api/modules/citywalk'
import { distance, type Brand, type Store } from '../../brands/brands'
import { FOOD } from '../../dining/boards'
import { answers, defineFamily, pageFrom, type Call, type Database } from '../../family'
import { SAMPLE_CITIES, SAMPLE_SPOTS, type SampleCity, type SampleSpot } from '../../samples/cities'
import { SAMPLE_ZONES, SIGHT_SCENES, type SampleZone } from '../../samples/places'

/** A large city reaches this far from its middle. */
const REACH_M = 60_000
const HOT_COUNT = 6

const labelOf = ({ city, province }: SampleCity) => (province.startsWith(city) ? city : `${province.replace('省', '')}·${city}`)
const scene = (name: string) => `/static/images/scenes/${name}.png`

/** Callers write the city with or without its last character. */
const zoneRecord = ({ malls, sights, hotels, latitude, longitude, scene: name, ...zone }: SampleZone): CitywalkZone => ({
  ...zone,
  lat: latitude,
  lng: longitude,
  cover_image: scene(name),
  counts: { malls, sights, hotels },
})

function zones(call: Call) {
  const { input } = call
  const city = input.city()
  const found = SAMPLE_ZONES.filter((zone) => !city || zone.city === city).sort((one, other) => other.heat - one.heat)
  if (input.text('sort', '') === 'near' && input.has('lat')) {
    const place = { latitude: input.number('lat'), longitude: input.number('lng') }
    found.sort((one, other) => distance(place, one) - distance(place, other))
  }
  return pageFrom(found, input.page(), zoneRecord)
}

type FoodShop = Store & Pick<Brand, 'category' | 'cover_image'> & { brand_name: string }

/** Shops for eating and drinking, the best first. */
const foods = (db: Database, city: string, keyword = '') =>
  db.all<FoodShop>(
    `
  SELECT s.*, b.name AS brand_name, b.category, b.cover_image FROM store s JOIN brand b ON b.id = s.brand_id
  WHERE b.category IN ${FOOD} AND s.city LIKE :city AND instr(b.name || s.name || s.district || b.category, :keyword) > 0
  ORDER BY b.rating DESC, b.fans DESC, s.id`,
    { city: `${city}%`, keyword },
  )

// Ready to be shown as cards: a type, an id and what to write on them.
const zoneCard = ({ zone_key, name, city, district, heat, scene: picture }: SampleZone) => ({
  type: 'zone',
  id: zone_key,
  zone_key,
  title: name,
  subtitle: `${city} · ${district}`,
  meta: '',
  image: scene(picture),
  heat,
})
const spotCard = ({ id, name, city }: SampleSpot) => ({
  type: 'spot',
  id,
  title: name,
  subtitle: city,
  meta: '',
  image: scene(SIGHT_SCENES[id]!),
})
const foodCard = ({ id, brand_name, name, category, district, cover_image }: FoodShop) => ({
  type: 'food',
  id,
  title: brand_name,
  subtitle: `${district} · ${name}`,
  meta: category,
  image: cover_image,
})

const hottest = (zones: SampleZone[]) => zones.sort((one, other) => other.heat - one.heat)

function hotPlaces(call: Call) {
  const city = call.input.city()
  return {
    city,
    zones: hottest(SAMPLE_ZONES.filter((zone) => !city || zone.city === city))
      .slice(0, HOT_COUNT)
      .map(zoneCard),
    sights: SAMPLE_SPOTS.filter((spot) => !city || spot.city === city)
      .slice(0, HOT_COUNT)
      .map(spotCard),
    foods: foods(call.db, city).slice(0, HOT_COUNT).map(foodCard),
  }
}

/** Cities, quarters, sights and shops by name, each kind in a group of its own. */
function findPlaces({ db, input }: Call) {
  const keyword = input.text('keyword')
  const limit = input.integer('limit', 20, 1, 50)
  const found = [
    {
      key: 'city',
      cards: SAMPLE_CITIES.filter(({ city }) => city.includes(keyword)).map(({ city, province }) => ({
        type: 'city',
        id: city,
        city,
        title: city,
        subtitle: province,
      })),
    },
    {
      key: 'zone',
      cards: hottest(SAMPLE_ZONES.filter(({ name, city, district }) => `${city}${district}${name}`.includes(keyword))).map(zoneCard),
    },
    { key: 'spot', cards: SAMPLE_SPOTS.filter(({ name, city }) => `${city}${name}`.includes(keyword)).map(spotCard) },
    { key: 'food', cards: foods(db, '', keyword).map(foodCard) },
  ]
  return {
    groups: found.filter(({ cards }) => cards.length).map(({ key, cards }) => ({ key, count: cards.length, items: cards.slice(0, limit) })),
    total: found.reduce((sum, { cards }) => sum + cards.length, 0),
  }
}

export default defineFamily({
  spoken: { '/citywalk/': 'meta' },
  routes: {
    'GET /citywalk/cities': answers<typeof citywalkApi.getCitywalkCities>((): { list: CitywalkCity[] } => ({
      list: SAMPLE_CITIES.map((city) => ({ city: city.city, label: labelOf(city), center: { lat: city.latitude, lng: city.longitude } })),
    })),
    'GET /citywalk/locate-city': answers<typeof citywalkApi.locateCitywalkCity>(({ input }): LocatedCity | object => {
      const place = { latitude: input.number('lat'), longitude: input.number('lng') }
      const [nearest] = [...SAMPLE_CITIES].sort((one, other) => distance(place, one) - distance(place, other))
      return nearest && distance(place, nearest) <= REACH_M ? { city: `${nearest.city}市`, province: nearest.province } : {}
    }),
    'GET /citywalk/zones': answers<typeof citywalkApi.getCitywalkZones>(zones),
    'GET /citywalk/hot-search': answers<typeof citywalkApi.getCitywalkHotSearch>(hotPlaces),
    'GET /citywalk/search': answers<typeof citywalkApi.searchCitywalk>(findPlaces),
  },
})
