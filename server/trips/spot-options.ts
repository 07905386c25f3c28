/** What one can choose from when a trip is planned: the sights, streets and malls of a city. */
import type { TripSpotOption } from '@/api/modules/trip'
import type { Database } from '../family'
import { placesNamed, quarterBy, quartersOf, WORTH_SEEING, type Place } from '../places/places'
import { distance } from '../places/distance'
import { hasWord } from '../shared/find-words'

/** By a word or two, such as "运河 博物馆". */
const holds = (keyword: string, ...texts: string[]) => keyword.split(/\s+/).every((word) => hasWord(word, ...texts))

export function optionOf(place: Place, themes: readonly string[] = []): TripSpotOption {
  const { id, name, kind, indoor, city, zone_key, picture } = place
  return {
    spot_id: id,
    name,
    city,
    image: picture,
    kind: kind as TripSpotOption['kind'],
    indoor: !!indoor,
    match: themesOf(place, themes).join('、'),
    zone_name: quarterBy(zone_key).name,
  }
}
const themesOf = ({ themes }: Place, wantedThemes: readonly string[]) => themes.split(' ').filter((theme) => wantedThemes.includes(theme))

/** In this order; what is there no more is left out. */
export const spotsBy = (db: Database, ids: readonly number[]): Place[] =>
  ids.flatMap((id) => db.one<Place>('SELECT * FROM place WHERE id = :id', { id }) ?? [])

const sightsOf = (db: Database, city: string) => placesNamed(db, '', city, WORTH_SEEING)

/** The district with most to see comes first. */
export function districtsOf(db: Database, city: string): { district: string; spots: number }[] {
  const counts = new Map<string, number>()
  for (const { zone_key } of sightsOf(db, city)) {
    const { district } = quarterBy(zone_key)
    counts.set(district, (counts.get(district) ?? 0) + 1)
  }
  return [...counts].map(([district, spots]) => ({ district, spots })).sort((one, other) => other.spots - one.spots)
}

/** By a word of the name, the theme or the quarter. Those of the hottest quarter come first. */
export function findSpots(db: Database, { city, district, keyword }: { city: string; district: string; keyword: string }): Place[] {
  const quarters = quartersOf(city).filter((quarter) => !district || quarter.district === district)
  const heat = new Map(quarters.map(({ zone_key, heat }) => [zone_key, heat]))
  return sightsOf(db, city)
    .filter((place) => heat.has(place.zone_key) && holds(keyword, quarterBy(place.zone_key).name, place.name, ...place.themes.split(' ')))
    .sort((one, other) => heat.get(other.zone_key)! - heat.get(one.zone_key)! || one.id - other.id)
}

/**
 * What fits most of the themes, and lies near what was picked already; with nothing picked, in the hottest quarters. At
 * least half of it lies under a roof, if there is as much, for wet days.
 */
export function recommendSpots(db: Database, city: string, themes: readonly string[], picked: readonly number[], count: number): Place[] {
  const all = findSpots(db, { city, district: '', keyword: '' })
  const there = all.filter(({ id }) => picked.includes(id))
  const far = (place: Place) => Math.min(...there.map((one) => distance(one, place)))
  const best = all
    .filter((place) => !there.includes(place))
    .map((place) => ({ place, fits: themesOf(place, themes).length, metres: there.length ? far(place) : 0 }))
    .sort((one, other) => other.fits - one.fits || one.metres - other.metres)
    .map(({ place }) => place)
  const roofs = best.filter(({ indoor }) => indoor).slice(0, Math.ceil(count / 2))
  const others = best.filter((place) => !roofs.includes(place)).slice(0, count - roofs.length)
  return best.filter((place) => roofs.includes(place) || others.includes(place))
}
