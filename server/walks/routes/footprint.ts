/** Lighting up places, and what is near that can be lit. */
import type { footprintApi, LightedSpot, NearbySpot } from '@/api/modules/footprint'
import { answers, defineFamily, type Call } from '../../family'
import { light, lightOf, placesToLight, pointInfo, STANDING_M } from '../lights'

const pointOf = (lat: unknown, lng: unknown) => ({ latitude: Number(lat), longitude: Number(lng) })

function nearby({ db, memberId, input }: Call): { items: NearbySpot[] } {
  const places = placesToLight(db, pointOf(input.number('lat'), input.number('lng')), input.integer('radius', STANDING_M, 1, 5000))
  return {
    items: places.slice(0, input.integer('limit', 12, 1, 20)).map(({ id, name, latitude, longitude, distance_m }) => ({
      spot_id: id,
      name,
      lat: latitude,
      lng: longitude,
      distance_m,
      lighted: lightOf(db, memberId, id) ? 1 : 0,
    })),
  }
}

export default defineFamily({
  routes: {
    'GET /footprint/nearby': answers<typeof footprintApi.getNearby>(nearby),
    'GET /footprint/point-info': answers<typeof footprintApi.getPointInfo>(({ db, input, visitorId }) => {
      input.oneOf('spot_type', ['spot'])
      return pointInfo(db, input.id('spot_id'), visitorId)
    }),
    'POST /footprint/light': answers<typeof footprintApi.lightSpot>(({ db, memberId, input, now }): LightedSpot => {
      input.oneOf('spot_type', ['spot'])
      const samples = input.list<{ lat?: unknown; lng?: unknown } | null>('samples', [])
      const readings = [{ lat: input.number('lat'), lng: input.number('lng') }, ...samples].map((sample) =>
        pointOf(sample?.lat, sample?.lng),
      )
      return light(db, memberId, input.integer('spot_id', 0, 0), readings, now) as LightedSpot
    }),
  },
})
