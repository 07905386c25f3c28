/** City walks: which cities there are, and in which one a member is. */
import type { CitywalkCity, LocatedCity } from '@/api/modules/citywalk'
import { distance } from '../domain/brands'
import { defineFamily } from '../family'
import { SAMPLE_CITIES, type SampleCity } from '../samples/cities'

/** A large city reaches this far from its middle. */
const REACH_M = 60_000

const labelOf = ({ city, province }: SampleCity) => province.startsWith(city) ? city : `${province.replace('省', '')}·${city}`

export default defineFamily({
  routes: {
    'GET /citywalk/cities': (): { list: CitywalkCity[] } => ({
      list: SAMPLE_CITIES.map((city) => ({ city: city.city, label: labelOf(city), center: { lat: city.latitude, lng: city.longitude } })),
    }),
    'GET /citywalk/locate-city': ({ input }): LocatedCity | object => {
      const place = { latitude: input.number('lat'), longitude: input.number('lng') }
      const [nearest] = [...SAMPLE_CITIES].sort((one, other) => distance(place, one) - distance(place, other))
      return nearest && distance(place, nearest) <= REACH_M ? { city: `${nearest.city}市`, province: nearest.province } : {}
    },
  },
})
