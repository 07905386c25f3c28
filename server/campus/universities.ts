/** The archive of universities: where each lies, what is around it, and the grounds that it has. */
import { REFUSED } from '@/api/codes'
import type { NearestZone, UniversityRecord } from '@/api/modules/campus'
import type { NearbyPlace, UniversitySiteRow } from '@/api/modules/university'
import { refuse, type Database } from '../family'
import {
  SAMPLE_PROFILES,
  SAMPLE_SITES,
  SAMPLE_SURVEYS,
  SAMPLE_UNIVERSITIES,
  pointFrom,
  type SampleUniversity,
} from '../samples/universities'
import { scenePicture } from '../samples/walk-places'
import { placesIn, placesNear, quarterBy, type PlaceKind, type Quarter } from '../places/places'
import { distance } from '../places/distance'

/**
 * Looks up universities and their sites in the sample tables and measures what lies around them. A
 * ground, be it a school or one of its sites, goes through `quarterNextTo`, which settles whether
 * its quarter is within reach; `nearestZone` and `surroundingsOf` build on that, and
 * `universityRecord` and `siteRow` shape the results for lists. A ground without coordinates still
 * keeps its quarter, but its distances stay empty instead of becoming 0. Nothing is written or
 * cached here.
 */
export type University = SampleUniversity

/** Further away a quarter is not next to a school. */
const NEXT_TO = 3000
/**
 * In metres, the reach of the search for malls and stops around a school that has both a survey
 * and a point.
 */
const SURVEYED = 1500
/** In metres a minute. */
const WALKING = 80
/**
 * Bus stops come among the places of kind `metro`; this value in `lines` is what tells them apart.
 */
const BUS = '公交'

export const UNIVERSITIES: readonly University[] = SAMPLE_UNIVERSITIES
export const universityBy = (key: string): University =>
  UNIVERSITIES.find(({ univ_key }) => univ_key === key) ?? refuse(REFUSED.notThere, '没有找到这所学校')
/**
 * The empty object lets callers read `intro` without asking first whether there is a profile.
 */
export const profileOf = ({ univ_key }: University) => SAMPLE_PROFILES[univ_key] ?? {}
/**
 * Rounds up: 80 metres take 1 minute, 81 take 2.
 */
export const walkingTime = (metres: number): number => Math.ceil(metres / WALKING)

interface Ground {
  zone: string
  latitude?: number
  longitude?: number
}
/**
 * Needs both coordinates; a 0 counts as missing, just like undefined.
 */
const pointOf = ({ latitude, longitude }: Ground) => (latitude && longitude ? { latitude, longitude } : undefined)

/** The quarter next to it, and how far its edge is: 0 from inside, null as long as nobody has measured it. */
function quarterNextTo(ground: Ground): { quarter: Quarter; metres: number | null } | undefined {
  const quarter = quarterBy(ground.zone)
  const point = pointOf(ground)
  // Without a point the reach can't be tested, so the quarter on record stands.
  if (!point) return { quarter, metres: null }
  // Measures to the edge in steps of ten: 1234 metres from the middle with a radius of 500 leave
  // 734, which becomes 730. Inside the radius the difference is negative and is lifted to 0.
  // Rounding comes before the comparison, so 3004 still counts as 3000.
  const metres = Math.max(0, Math.round((distance(point, quarter) - quarter.radius) / 10) * 10)
  return metres <= NEXT_TO ? { quarter, metres } : undefined
}

/**
 * Looks only at the quarter that the ground names and searches no others. Null means measured and
 * too far; a quarter with `distance_m` null means not measured. `malls_n` counts the malls of the
 * whole quarter, not those close to the ground.
 */
export function nearestZone(db: Database, ground: Ground): NearestZone | null {
  const next = quarterNextTo(ground)
  if (!next) return null
  const { zone_key, name, city, district } = next.quarter
  return { zone_key, name, city, district, distance_m: next.metres, malls_n: placesIn(db, zone_key, ['mall']).length }
}

/** Other universities within the same reach, the nearest first. */
function neighbours(university: University): NearbyPlace[] {
  const point = pointOf(university)
  if (!point) return []
  // The school itself is left out by identity, so `university` has to be the object from
  // `UNIVERSITIES`; a copy would turn up as its own neighbour.
  return UNIVERSITIES.flatMap((other) => {
    const place = other !== university && pointOf(other)
    return place ? [{ name: other.school_name, univ_key: other.univ_key, distance_m: distance(point, place) }] : []
  })
    .filter(({ distance_m }) => distance_m <= NEXT_TO)
    .sort((one, other) => one.distance_m - other.distance_m)
}

/** What is known around a school: found there, or else what the quarter next to it has. Nothing where there is neither. */
export function surroundingsOf(db: Database, university: University) {
  const survey = SAMPLE_SURVEYS[university.univ_key]
  const next = quarterNextTo(university)
  const point = pointOf(university)
  if (!survey && !next) return undefined

  // `next!` holds in both cases that get there: without a survey the check above has made sure of
  // a quarter, and with a survey but no point `quarterNextTo` always returns one. Without a point
  // all distances are undefined and compare as equal, so the order from `placesIn` stays.
  const placesOf = (kinds: PlaceKind[]) =>
    survey && point
      ? placesNear(db, point, SURVEYED, kinds)
      : placesIn(db, next!.quarter.zone_key, kinds)
          .map((place) => ({ ...place, distance_m: point && distance(point, place) }))
          .sort((one, other) => (one.distance_m ?? 0) - (other.distance_m ?? 0))
  const malls = placesOf(['mall']).map(({ name, distance_m }): NearbyPlace => ({ name, distance_m }))
  const stops = placesOf(['metro'])
  const metro = stops.filter(({ lines }) => lines !== BUS).map(({ name, distance_m }): NearbyPlace => ({ name, distance_m }))
  // Undefined only where there is no survey; a surveyed kind with no entries gives an empty list,
  // and so a count of 0.
  const found = (kind: keyof NonNullable<typeof survey>): NearbyPlace[] | undefined =>
    survey?.[kind].map(([name, distance_m]) => ({ name, distance_m }))
  // `??` keeps an empty list from the survey; only without a survey do the stops of the quarter
  // step in.
  const bus = found('bus') ?? stops.filter(({ lines }) => lines === BUS).map(({ name, distance_m }): NearbyPlace => ({ name, distance_m }))
  const schools = neighbours(university)
  /** That the quarter has none says nothing about the school. */
  const counted = ({ length }: unknown[]) => (survey || length ? length : null)

  return {
    isSurveyed: !!survey,
    counts: {
      mall: counted(malls),
      market: found('market')?.length ?? null,
      convenience: found('convenience')?.length ?? null,
      metro: counted(metro),
      bus: counted(bus),
      school: point ? schools.length : null,
    },
    places: { top_malls: malls, top_markets: found('market'), top_conveniences: found('convenience'), nearby_schools: schools },
    traffic: { metro, bus_top: bus },
  }
}

/** How it stands in a list. */
export function universityRecord(db: Database, university: University): UniversityRecord {
  const { univ_key, school_id, school_name, school_type, category, level_tags, city, district, student_total } = university
  // Undefined where there is neither survey nor quarter; the record then has no `counts` at all.
  const around = surroundingsOf(db, university)
  return {
    univ_key,
    school_id,
    school_name,
    school_type,
    category,
    level_tags,
    city,
    district,
    student_total,
    logo: '',
    cover_image: profileOf(university).intro ? scenePicture('campus') : '',
    nearest_zone: nearestZone(db, university),
    ...(around && { counts: { mall: around.counts.mall, metro: around.counts.metro } }),
  }
}

/**
 * Extends `Ground` so that a site can be measured against its quarter just as a school is.
 */
export interface Site extends Ground {
  id: number
  school_id: number
  campus_name: string
  is_main: boolean
  district: string
  address: string
  /** 0 where nobody has counted them. */
  student_n: number
}

/** The main one first; it has the number of its school. */
export function sitesOf(university: University): Site[] {
  const further = SAMPLE_SITES.filter(({ school_id }) => school_id === university.school_id)
  const { school_id, district, address, zone, latitude, longitude, student_total } = university
  // A single 0 makes the rest unknowable, so the main site gets 0 as well. With 20000 students and
  // further sites of 5000 and 3000 it gets 12000. `every` is true for an empty list, so a school
  // without further sites keeps its whole total.
  const isCounted = further.every(({ student_n }) => student_n)
  const elsewhere = further.reduce((sum, { student_n }) => sum + student_n, 0)
  // Only a 区 at the end gives way: 朝阳区 becomes 朝阳校区.
  return [
    {
      id: school_id,
      school_id,
      campus_name: `${district.replace(/区$/, '')}校区`,
      is_main: true,
      district,
      address,
      student_n: isCounted ? student_total - elsewhere : 0,
      zone,
      latitude,
      longitude,
    },
    ...further.map(({ place, ...site }) => ({ ...site, is_main: false, ...pointFrom(site.zone, place as [number, number]) })),
  ]
}

/**
 * Builds the sites of one school after another and stops at the first match, so numbers of further
 * sites must not collide with those of schools.
 */
export function siteBy(id: number): { university: University; site: Site } {
  for (const university of UNIVERSITIES) {
    const site = sitesOf(university).find((one) => one.id === id)
    if (site) return { university, site }
  }
  return refuse(REFUSED.notThere, '没有找到这个校区')
}

/** How it stands in a list. */
export const siteRow = (db: Database, { id, campus_name, is_main, district, ...ground }: Site): UniversitySiteRow => ({
  id,
  campus_name,
  is_main,
  district,
  zone_dist_m: nearestZone(db, ground)?.distance_m ?? null,
})
