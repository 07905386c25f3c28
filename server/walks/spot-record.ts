/** A place as its quarter lists it, and what happens there. */
import type { ZoneEvent, ZoneSpot } from '@/api/modules/citywalk'
import type { Database } from '../family'
import type { Activity } from '../sales/activities'
import { spanText } from '../time'
import type { Place } from '../places/places'

/**
 * Gives the columns of a place the names that `ZoneSpot` has; a new column stays out until it is
 * added here. `themes` is one text with blanks between the words: 'a b' becomes ['a', 'b']. The
 * filter is for an empty text, which `split` turns into [''] and which should give no themes at
 * all.
 */
export const spotRecord = ({ id, kind, name, address, latitude, longitude, picture, intro, hours, themes }: Place): ZoneSpot => ({
  id,
  kind,
  name,
  address,
  intro,
  lat: latitude,
  lng: longitude,
  image: picture,
  open_hours: hours,
  themes: themes.split(' ').filter(Boolean),
})

/** Activities that name one of the places. */
export const eventsAt = (db: Database, city: string, places: Place[], now: number): ZoneEvent[] =>
  db
    .all<Activity>("SELECT * FROM activity WHERE place <> '' AND ends_at > :now ORDER BY starts_at", { now })
    .filter(({ place }) => place.startsWith(city) && places.some(({ name, kind }) => kind !== 'metro' && place.includes(name)))
    .map(({ id, title, cover, place, starts_at, ends_at }) => ({
      id,
      title,
      place,
      image: cover,
      time: spanText(starts_at, ends_at),
      route: `/pages/activity/detail?id=${id}`,
    }))
