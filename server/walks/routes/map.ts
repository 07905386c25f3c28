/** What the app's map names where it has no pictures of the streets. */
import type { mapApi } from '@/api/modules/map'
import { answers, defineFamily } from '../../family'
import { placesNamed, QUARTERS, WORTH_SEEING, type Place } from '../places'

const onMap = ({ name, latitude, longitude }: Place) => ({ name, lat: latitude, lng: longitude })

export default defineFamily({
  routes: {
    'GET /citywalk/ground': answers<typeof mapApi.getGround>(({ db }) => ({
      quarters: QUARTERS.map(({ name, latitude, longitude, radius }) => ({ name, lat: latitude, lng: longitude, radius })),
      stations: placesNamed(db, '', '', ['metro']).map(onMap),
      places: placesNamed(db, '', '', WORTH_SEEING).map(onMap),
    })),
  },
})
