/** Where a member has been in all: cities, quarters and lit places, and what came of it. */
import type { FootprintCity, FootprintMapData, FootprintOverview, VisitedPlace } from '@/api/modules/footprint'
import { normalizeCityName } from '@/subjects/walks/city-name'
import { cameSince } from '../eggs/ledger'
import type { Database } from '../family'
import { keptPlaces, KM_NOTE, visitsOf, walked, type Visit } from '../year/annual-report'
import { SAMPLE_CITIES } from '../samples/cities'
import { timeText } from '../time'
import { litBy } from './lights'
import { quarterAt, quartersOf } from '../places/places'
import { trailOf } from '../places/trail'
import { distance } from '../places/distance'

const everything = (memberId: number, now: number) => ({ memberId, from: 0, until: now + 1 })
/**
 * Names are compared in this form throughout. It is empty for a visit outside the cities we know,
 * and the code below relies on that.
 */
const cityOf = ({ city }: Visit) => normalizeCityName(city)

/** Some photos don't say when they were taken. */
const whenOf = (visit?: Visit) => (visit?.at ? timeText(visit.at) : '')

/** What a place is called that lies in no city we know, to some ten kilometres: "35.7°N 139.7°E". */
const bearings = ({ latitude, longitude }: Visit) =>
  `${Math.abs(latitude).toFixed(1)}°${latitude < 0 ? 'S' : 'N'} ${Math.abs(longitude).toFixed(1)}°${longitude < 0 ? 'W' : 'E'}`

/** The newest visit of each quarter; where there is none, of each city; far from both, of each spot on the globe. */
function visitedPlaces(visits: Visit[]): VisitedPlace[] {
  // A map keeps the order in which keys came in, so the places stand newest first, and a cut at
  // the front keeps the newest.
  const places = new Map<string, VisitedPlace>()
  // Visits come oldest first. They are copied before being turned round, because reverse works in
  // place and the callers go on using the list.
  for (const visit of [...visits].reverse()) {
    const [quarter, city] = [quarterAt(visit), cityOf(visit)]
    const name = quarter?.name ?? (city || bearings(visit))
    // With neither quarter nor city the bearings are the key, so two visits that round to the same
    // tenth of a degree are one place.
    const key = quarter?.zone_key ?? name
    if (places.has(key)) continue
    // A quarter is shown at its own position, wherever in it the visit was.
    const { latitude, longitude } = quarter ?? visit
    places.set(key, {
      zone_key: quarter?.zone_key ?? '',
      name,
      city: quarter?.city ?? city,
      at: whenOf(visit),
      lat: latitude,
      lng: longitude,
    })
  }
  return [...places.values()]
}

function visitedCities(visits: Visit[], places: VisitedPlace[]): FootprintCity[] {
  // The empty name is dropped here: places abroad are spots on the map but count as no city.
  const names = [...new Set([...visits].reverse().map(cityOf))].filter(Boolean)
  return names.map((city) => {
    // A city we don't hold is put where its earliest visit was. There always is one, as the names
    // were taken from these visits.
    const knownCity = SAMPLE_CITIES.find((one) => one.city === city) ?? visits.find((visit) => cityOf(visit) === city)!
    return {
      city,
      zones_visited: places.filter((place) => place.city === city && place.zone_key).length,
      zones_total: quartersOf(city).length,
      checkins: visits.filter((visit) => visit.kind === 'checkin' && cityOf(visit) === city).length,
      lat: knownCity.latitude,
      lng: knownCity.longitude,
    }
  })
}

const FAR_M = 100_000
/** Abroad we know no cities: what lies near each other is one. */
const isSameCity = (one: Visit, other: Visit) => cityOf(one) === cityOf(other) && (!!cityOf(one) || distance(one, other) <= FAR_M)

/** Journeys away from the city where the member is most often. */
function farTrips(visits: Visit[]): number {
  // Visits without a city are left out of the count, so however many there are, they can't become
  // home while one visit has a city.
  const times = new Map<string, number>()
  for (const city of visits.map(cityOf).filter(Boolean)) times.set(city, (times.get(city) ?? 0) + 1)
  // The sort is stable, so between equals the city seen first is home. If no visit has a city,
  // home is the empty name.
  const [home] = [...times].sort(([, one], [, other]) => other - one)[0] ?? ['']
  // With no visits this is undefined, which does no harm: the filter below then has nothing to go
  // through.
  const start = visits.find((visit) => cityOf(visit) === home)!
  const isFar = (visit?: Visit) => !!visit && !isSameCity(start, visit) && distance(start, visit) > FAR_M
  // A trip counts at its first visit, and further visits in the same city right after belong to
  // it. From home A, the row A, B, B, C, A, B makes three: B, C and B again. This needs the visits
  // in order of time.
  return visits.filter((visit, index) => isFar(visit) && !(isFar(visits[index - 1]) && isSameCity(visits[index - 1]!, visit))).length
}

/**
 * The limit shortens the timeline only; the figures cover everything up to now.
 */
export function footprintOverview(db: Database, memberId: number, limit: number, now: number): FootprintOverview {
  const span = everything(memberId, now)
  const visits = visitsOf(db, span)
  const places = visitedPlaces(visits)
  const cities = visitedCities(visits, places)
  const marks = (kind: string) =>
    db.value<number>('SELECT COUNT(*) FROM walk_mark WHERE member_id = :memberId AND kind = :kind', { memberId, kind })!
  // No places, but kept as well.
  const keptBooks = db.value<number>(
    "SELECT COUNT(*) FROM walk_mark WHERE member_id = :memberId AND kind = 'favorite' AND target = 'guide'",
    { memberId },
  )!
  // first_at passes over visits without a time, while last_at takes the last visit as it is. Both
  // are empty for a member who has been nowhere.
  return {
    stats: {
      cities: cities.length,
      zones: places.filter(({ zone_key }) => zone_key).length,
      checkins: visits.filter(({ kind }) => kind === 'checkin').length,
      km_walk: walked(db, span, visits),
      far_trips: farTrips(visits),
      favorites: keptPlaces(db, span) + keptBooks,
      likes: marks('like'),
      shares: marks('share'),
      egg_total: cameSince(db, memberId, 0),
      first_at: whenOf(visits.find(({ at }) => at)),
      last_at: whenOf(visits.at(-1)),
    },
    cities,
    timeline: trailOf(db, memberId, limit).map(({ at, ...event }) => ({ ...event, created_at: timeText(at) })),
    km_note: KM_NOTE,
  }
}

export function footprintMap(db: Database, memberId: number, limit: number, now: number): FootprintMapData {
  const visits = visitsOf(db, everything(memberId, now))
  const spots = visitedPlaces(visits)
  const cities = visitedCities(visits, spots)
  // seq is the member's place among those who lit the spot, so 1 means they were the first.
  const lights = litBy(db, memberId).map(({ id, name, latitude, longitude, seq, users }) => ({
    point_id: id,
    name,
    seq_no: seq,
    total_users: users,
    is_first: Number(seq === 1) as 0 | 1,
    lat: latitude,
    lng: longitude,
  }))
  // Only the list of spots is cut. Cities and figures come from the whole of it, so a small limit
  // doesn't make them smaller.
  return {
    cities,
    spots: spots.slice(0, limit),
    lights,
    stats: {
      cities: cities.length,
      zones: spots.filter(({ zone_key }) => zone_key).length,
      lights: lights.length,
      first_lights: lights.filter(({ is_first }) => is_first).length,
    },
  }
}
