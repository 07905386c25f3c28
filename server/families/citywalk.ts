/** City walks: which cities there are, in which one a member is, and what is worth seeing there. */
import type { CitywalkCity, CitywalkZone, LocatedCity } from '@/api/modules/citywalk'
import { distance, type Brand, type Store } from '../domain/brands'
import { defineFamily, pageOf, type Call, type Database } from '../family'
import { SAMPLE_CITIES, SAMPLE_SPOTS, type SampleCity } from '../samples/cities'
import { SAMPLE_ZONES, SIGHT_SCENES, type SampleZone } from '../samples/places'

/** A large city reaches this far from its middle. */
const REACH_M = 60_000
/**
 * Caps each of the three lists of the hot search on its own: zones and sights by `slice`, foods by
 * the SQL LIMIT.
 */
const HOT_COUNT = 6

/**
 * A province whose name starts with the city's is not repeated: 北京市 with 北京 gives 北京, while 浙江省
 * with 杭州 gives 浙江·杭州.
 */
const labelOf = ({ city, province }: SampleCity) => province.startsWith(city) ? city : `${province.replace('省', '')}·${city}`
const scene = (name: string) => `/static/images/scenes/${name}.png`

/** Callers write the city with or without its last character. */
export const cityOf = ({ input }: Pick<Call, 'input'>) => input.text('city', '', 30).replace(/市$/, '')

/**
 * The zone's `scene` is renamed to `name` on the way in, or it would hide the function `scene`
 * that builds the picture's path. Fields not named here pass through unchanged.
 */
const zoneRecord = ({ malls, sights, hotels, latitude, longitude, scene: name, ...zone }: SampleZone): CitywalkZone =>
  ({ ...zone, lat: latitude, lng: longitude, cover_image: scene(name), counts: { malls, sights, hotels } })

function zones(call: Call) {
  const { input } = call
  const city = cityOf(call)
  // `filter` makes a new array, so sorting in place leaves the shared samples in their order. An
  // empty city lets every zone through.
  const found = SAMPLE_ZONES.filter((zone) => !city || zone.city === city).sort((one, other) => other.heat - one.heat)
  // Without a latitude, `near` keeps the order by heat. With one, the second sort is stable, so
  // zones at the same distance stay hottest first.
  if (input.text('sort', '') === 'near' && input.has('lat')) {
    const place = { latitude: input.number('lat'), longitude: input.number('lng') }
    found.sort((one, other) => distance(place, one) - distance(place, other))
  }
  const wish = input.page()
  // Only the zones of the page asked for are turned into records, while the total counts all that
  // were found before the cut.
  return pageOf(found.slice(wish.offset, wish.offset + wish.size).map(zoneRecord), found.length, wish)
}

/** Shops for eating and drinking, the best first. */
const foods = (db: Database, city: string) => db.all<Store & Pick<Brand, 'category' | 'cover_image'> & { brand_name: string }>(`
  SELECT s.*, b.name AS brand_name, b.category, b.cover_image FROM store s JOIN brand b ON b.id = s.brand_id
  WHERE b.category IN ('咖啡', '烘焙', '茶', '饮品', '小吃') AND s.city LIKE :city ORDER BY b.rating DESC, b.fans DESC, s.id LIMIT :limit`, { city: `${city}%`, limit: HOT_COUNT })

/** Ready to be shown as cards: a type, an id and what to write on them. */
function hotPlaces(call: Call) {
  // The same name serves two kinds of match: zones and sights must equal it, while `foods` looks
  // for stores whose city starts with it, so 杭州 also finds 杭州市. Empty means everywhere in all
  // three lists.
  const city = cityOf(call)
  const hotZones = SAMPLE_ZONES.filter((zone) => !city || zone.city === city).sort((one, other) => other.heat - one.heat).slice(0, HOT_COUNT)
  // The three lists share one card shape, though only zones add `zone_key` and `heat`. A sight
  // added to the samples needs an entry in `SIGHT_SCENES` too, or its picture's path would end in
  // `undefined.png`.
  return {
    city,
    zones: hotZones.map(({ zone_key, name, city, district, heat, scene: picture }) =>
      ({ type: 'zone', id: zone_key, zone_key, title: name, subtitle: `${city} · ${district}`, meta: '', image: scene(picture), heat })),
    sights: SAMPLE_SPOTS.filter((spot) => !city || spot.city === city).slice(0, HOT_COUNT).map(({ id, name, city }) =>
      ({ type: 'spot', id, title: name, subtitle: city, meta: '', image: scene(SIGHT_SCENES[id]!) })),
    foods: foods(call.db, city).map(({ id, brand_name, name, category, district, cover_image }) =>
      ({ type: 'food', id, title: brand_name, subtitle: `${district} · ${name}`, meta: category, image: cover_image })),
  }
}

export default defineFamily({
  routes: {
    'GET /citywalk/cities': (): { list: CitywalkCity[] } => ({
      list: SAMPLE_CITIES.map((city) => ({ city: city.city, label: labelOf(city), center: { lat: city.latitude, lng: city.longitude } })),
    }),
    'GET /citywalk/locate-city': ({ input }): LocatedCity | object => {
      // The samples are copied before sorting, since `sort` would otherwise reorder the shared
      // list that the cities route answers with.
      const place = { latitude: input.number('lat'), longitude: input.number('lng') }
      const [nearest] = [...SAMPLE_CITIES].sort((one, other) => distance(place, one) - distance(place, other))
      // A member 45 km from the nearest city's middle is in it, one 75 km away gets an empty
      // object, and exactly 60 km still counts. The 市 added here is what `cityOf` takes off again
      // when a caller sends the name back.
      return nearest && distance(place, nearest) <= REACH_M ? { city: `${nearest.city}市`, province: nearest.province } : {}
    },
    'GET /citywalk/zones': zones,
    'GET /citywalk/hot-search': hotPlaces,
  },
})
