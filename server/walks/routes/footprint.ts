/** Lighting up places, what is near that can be lit, and where a member has been. */
import type { footprintApi, FootprintPreview, LightedSpot, NearbySpot } from '@/api/modules/footprint'
import { answers, defineFamily, upload, type Call } from '../../family'
import { answerOnce } from '../../eggs/requests'
import { footprintMap, footprintOverview } from '../footprints'
import { light, lightOf, placesToLight, pointInfo, STANDING_M } from '../lights'
import { previewPhoto, savedPhotos, savePhotos } from '../photos'

const pointOf = (lat: unknown, lng: unknown) => ({ latitude: Number(lat), longitude: Number(lng) })

const nearby =
  (isDarkOnly: boolean) =>
  ({ db, memberId, input }: Call): { items: NearbySpot[] } => {
    const places = placesToLight(db, pointOf(input.number('lat'), input.number('lng')), input.integer('radius', STANDING_M, 1, 5000))
    const candidates = isDarkOnly ? places.filter(({ id }) => !lightOf(db, memberId, id)) : places
    return {
      items: candidates.slice(0, input.integer('limit', 12, 1, 20)).map(({ id, name, latitude, longitude, distance_m }) => ({
        spot_id: id,
        name,
        distance_m,
        lat: latitude,
        lng: longitude,
        lighted: lightOf(db, memberId, id) ? 1 : 0,
      })),
    }
  }

/** Many photos are previewed one by one; they are told apart by their items, not by the batch. */
const preview = async (call: Call): Promise<FootprintPreview> => {
  const photo = await call.readPlace()
  return { batch_no: `${call.memberId}-${call.now}`, ...previewPhoto(call.db, call.memberId, photo, call.now) }
}

export default defineFamily({
  spoken: { '/footprint/overview': 'km_note timeline.title' },
  routes: {
    'GET /footprint/nearby': answers<typeof footprintApi.getNearby>(nearby(false)),
    'GET /footprint/nearby-lightable': answers<typeof footprintApi.getNearbyLightable>(nearby(true)),
    'GET /footprint/overview': answers<typeof footprintApi.getFootprintOverview>(({ db, memberId, input, now }) =>
      footprintOverview(db, memberId, input.integer('limit', 50, 1, 100), now),
    ),
    'GET /footprint/map': answers<typeof footprintApi.getFootprintMap>(({ db, memberId, input, now }) =>
      footprintMap(db, memberId, input.integer('spot_limit', 300, 1, 300), now),
    ),
    'GET /footprint/import/summary': answers<typeof footprintApi.getImportSummary>(({ db, memberId }) => ({
      summary: savedPhotos(db, memberId),
    })),
    'POST /footprint/import/preview': upload(preview),
    'POST /footprint/import/confirm': answers<typeof footprintApi.confirmImport>((call) => {
      const ids = call.input.list<{ id?: unknown } | null>('items').map((item) => Number(item?.id))
      return answerOnce(call, () => savePhotos(call.db, call.memberId, ids))
    }),
    'GET /footprint/point-info': answers<typeof footprintApi.getPointInfo>(({ db, input, visitorId, now }) => {
      input.oneOf('spot_type', ['spot'])
      return pointInfo(db, input.id('spot_id'), visitorId, now)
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
