/** What the app's map names where it has no pictures of the streets. */
import type { mapApi } from '@/api/modules/map'
import { Answer, answers, defineFamily, unsigned, type Call } from '../../family'
import { once } from '../../pictures/once'
import { drawMapPiece } from '../map-piece'
import { placeById, placesNamed, QUARTERS, WORTH_SEEING, type Place } from '../../places/places'
import { rentalById } from '../rentals'

const onMap = ({ name, latitude, longitude }: Place) => ({ name, lat: latitude, lng: longitude })

async function piece({ db, input }: Call) {
  const id = input.id()
  const isRental = input.flag('mobility')
  const place = isRental ? rentalById(db, id) : placeById(db, id)
  const look = { isWide: input.text('kind', '') === 'hero', isDark: input.flag('dark') }
  const thing = isRental ? (place.kind === '租车' ? 'automobile' : 'bicycle') : undefined
  const name = `map ${JSON.stringify([isRental, id, look])}`
  return new Answer('image/jpeg', await once(name, () => drawMapPiece(place, { ...look, thing })))
}

export default defineFamily({
  routes: {
    // An image asks for it, so it can carry no signature.
    'GET /citywalk/map/piece': unsigned(piece),
    'GET /citywalk/ground': answers<typeof mapApi.getGround>(({ db }) => ({
      quarters: QUARTERS.map(({ name, latitude, longitude, radius }) => ({ name, lat: latitude, lng: longitude, radius })),
      stations: placesNamed(db, '', '', ['metro']).map(onMap),
      places: placesNamed(db, '', '', WORTH_SEEING).map(onMap),
    })),
  },
})
