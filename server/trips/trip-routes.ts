/** Walks through one quarter that others can walk: ours, made of its sights, and those of members, once somebody has looked at them. */
import { REFUSED } from '@/api/codes'
import type { OwnTripRoute, RouteDraft, RouteStatus, TripRoute, TripRouteDetail } from '@/api/modules/trip-route'
import { isFollowing } from '../friends/follows'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { memberById } from '../members/members'
import { notify } from '../messages/notifications'
import { obstacle } from '../refusal'
import { defineReview } from '../shared/reviews'
import { SAMPLE_ROUTES } from '../samples/trip-routes'
import { SAMPLE_PLACES } from '../samples/walk-places'
import { DAY } from '../time'
import { placeById, quarterBy, QUARTERS, type Place } from '../places/places'
import { coverOf } from '../walks/zone-record'
import { checkSent, figuresOf, legsOf, MOST_AT_ONCE_M, ROUTE_KINDS, stopRecords } from './route-rules'
import { shortWay } from './trip-path'
import { distance } from '../places/distance'
import { notBlocked } from '../friends/blocks'

/**
 * These numbers are what the status column stores, and STANDS is indexed by them, so a new state
 * needs its text at the same place there.
 */
export const ROUTE = { waiting: 0, shown: 1, returned: 2 } as const
/** Nobody sits at the desk here. */
const CHECK_TIME = 60_000

/**
 * `walked` is no column: a row has it only when the query selects WALKED. Rows read with a plain
 * `SELECT *`, as in decide, come without it.
 */
export interface MemberRoute extends RowOf<typeof TABLES, 'trip_route'> {
  status: RouteStatus
  walked: number
}
interface OfficialRoute {
  id: string
  zone_key: string
  stops: Place[]
}

/** Without the ends that are too far for a walk. */
function walkable(way: Place[]): Place[] {
  const parts: Place[][] = []
  legsOf(way).forEach(({ distance_m }, index) => {
    // The leg at an index is read as the way to that stop. The first stop opens a part whatever
    // its leg says, so the push below has a part to go to.
    if (!index || distance_m > MOST_AT_ONCE_M) parts.push([])
    parts.at(-1)!.push(way[index]!)
  })
  return parts.reduce((longest, part) => (part.length > longest.length ? part : longest))
}
/** Each quarter has one under the sky and one for rainy days. */
export const OFFICIAL_ROUTES: readonly OfficialRoute[] = QUARTERS.flatMap(({ zone_key }) =>
  [0, 1].map((indoor) => {
    const places = (SAMPLE_PLACES as Place[]).filter((place) => place.zone_key === zone_key && place.indoor === indoor)
    // Stations are taken out by name here, whether or not ROUTE_KINDS lists them, so no official
    // route stops at one.
    const sights = places.filter(({ kind }) => kind !== 'metro' && ROUTE_KINDS.includes(kind))
    // The rainy one has `-rain` after the key of its quarter, so the two ids differ. routeFor
    // looks for these before it takes an id for a row number.
    return { id: indoor ? `${zone_key}-rain` : zone_key, zone_key, stops: walkable(shortWay(sights)) }
  }),
)

/**
 * The subquery names `r.id`, so a query that uses it must call trip_route `r`.
 */
const WALKED = '(SELECT COUNT(*) FROM trip_route_walk w WHERE w.route_id = r.id)'
/** For whoever is `:me`. */
const SHOWN = `SELECT r.*, ${WALKED} AS walked FROM trip_route r WHERE status = ${ROUTE.shown} AND ${notBlocked('member_id')}`
/**
 * The order of the list is the order of the walk. Each stop costs a lookup of its own, which is
 * why plazaOf puts it off and why some callers hand their stops on.
 */
export const placesOf = (db: Database, { spot_ids }: MemberRoute): Place[] =>
  (JSON.parse(spot_ids) as number[]).map((id) => placeById(db, id))

/**
 * The part of a record that follows from the stops, the same for both sources. The cover is the
 * picture of the first stop that has one, else that of the quarter, and the label is set only when
 * no stop is outdoors.
 */
function wayRecord(db: Database, zone_key: string, stops: Place[]) {
  const quarter = quarterBy(zone_key)
  return {
    zone_key,
    zone_name: quarter.name,
    city: quarter.city,
    ...figuresOf(stops),
    cover: stops.find(({ picture }) => picture)?.picture ?? coverOf(db, quarter),
    label: stops.every(({ indoor }) => indoor) ? '全程有顶' : '',
  }
}
/**
 * Needs at least one stop, which walkable sees to. With a single stop, the title names it as both
 * start and end.
 */
const officialRecord = (db: Database, { id, zone_key, stops }: OfficialRoute): TripRoute => ({
  id,
  source: 'official',
  walked_count: 0,
  owner_name: 'Pembrik',
  owner_tag: '',
  ...wayRecord(db, zone_key, stops),
  title: `从${stops[0]!.name}走到${stops.at(-1)!.name}`,
  summary: stops[0]!.intro,
})
/**
 * Pass `stops` when they are already loaded, or they are read a second time. The row must come
 * from a query that counts `walked`.
 */
const memberRecord = (db: Database, route: MemberRoute, stops = placesOf(db, route)): TripRoute => ({
  id: route.id,
  source: 'creator',
  title: route.title,
  summary: route.summary,
  walked_count: route.walked,
  owner_name: memberById(db, route.member_id).nickname,
  owner_tag: route.owner_tag,
  ...wayRecord(db, route.zone_key, stops),
})

interface Wish {
  city: string
  type: 'all' | TripRoute['source']
  /** The nearest first, else the most lively quarters, and there what most have walked. */
  near?: { latitude: number; longitude: number }
}
/** What can be walked in a city, each with a way to its record: only a page of them is shown. */
export function plazaOf(db: Database, { city, type, near }: Wish, me: number): { record: () => TripRoute }[] {
  const quarters = QUARTERS.filter((quarter) => quarter.city === city)
  // Serves twice: its keys are the quarters of the city, which limit both lists below, and its
  // values rank the routes.
  const heat = new Map(quarters.map((quarter) => [quarter.zone_key, quarter.heat]))
  const ours = type === 'creator' ? [] : OFFICIAL_ROUTES.filter(({ zone_key }) => heat.has(zone_key))
  // Newest first. The sort below is stable, so of routes equal in distance, heat and walks the
  // newest member route stays ahead, and members' routes stay ahead of ours.
  const theirs =
    type === 'official'
      ? []
      : db.all<MemberRoute>(`${SHOWN} AND zone_key IN (SELECT value FROM json_each(:keys)) ORDER BY id DESC`, {
          keys: [...heat.keys()],
          me,
        })
  // Without a position each distance is 0, so the first comparison of the sort is a tie and heat
  // decides.
  const metresTo = (start: { latitude: number; longitude: number }) => (near ? distance(near, start) : 0)
  // Both sources get the same fields to be sorted by, and `make` holds back the costly record
  // until `record` is called. Given a position, a route 300 m away comes before one at 900 m
  // however lively its quarter. Without one, heat 8 comes before heat 5, and walks count only
  // within equal heat.
  return [
    ...theirs.map((route) => ({ ...route, metres: metresTo(route), make: () => memberRecord(db, route) })),
    ...ours.map((route) => ({ ...route, walked: 0, metres: metresTo(route.stops[0]!), make: () => officialRecord(db, route) })),
  ]
    .sort((one, other) => one.metres - other.metres || heat.get(other.zone_key)! - heat.get(one.zone_key)! || other.walked - one.walked)
    .map(({ metres, make }) => ({ record: () => ({ ...make(), ...(near && { distance_m: metres }) }) }))
}

/** One that is shown to all, by whatever id it has. */
export function routeFor(db: Database, id: string, me = 0): TripRouteDetail {
  // Official routes live in memory and have no row, so they are answered before the table is
  // asked.
  const official = OFFICIAL_ROUTES.find((route) => route.id === id)
  if (official) return { ...officialRecord(db, official), stops: stopRecords(official.stops), owner_user_id: 0, is_following: false }
  // Refuses a route that is waiting or returned, even to the member who made it, as SHOWN asks for
  // the shown status.
  const route = shownRoute(db, id, me)
  const stops = placesOf(db, route)
  return {
    ...memberRecord(db, route, stops),
    stops: stopRecords(stops),
    owner_user_id: route.member_id,
    is_following: isFollowing(db, me, 'member', route.member_id),
  }
}
export const shownRoute = (db: Database, id: string, me = 0): MemberRoute =>
  db.one<MemberRoute>(`${SHOWN} AND id = :id`, { id: Number(id) || 0, me }) ?? refuse(REFUSED.notThere, '路线不存在')

/** Once for each member, and never by who made it. */
export function walkRoute(db: Database, memberId: number, { id, member_id }: MemberRoute, now: number): void {
  // The primary key is route and member together, so a second walk is ignored: the count stays and
  // so does the time of the first.
  if (member_id !== memberId) db.run('INSERT OR IGNORE INTO trip_route_walk VALUES (:id, :memberId, :now)', { id, memberId, now })
}

const STANDS = ['待审核', '已上线', '已退回']
/**
 * Unlike SHOWN this takes every status, so that members see what is waiting and why one came back.
 * Only the latest 100 are given.
 */
export const ownRoutes = (db: Database, memberId: number): OwnTripRoute[] =>
  db
    .all<MemberRoute>(`SELECT r.*, ${WALKED} AS walked FROM trip_route r WHERE member_id = :memberId ORDER BY id DESC LIMIT 100`, {
      memberId,
    })
    .map((route) => {
      const stops = placesOf(db, route)
      const { status, note } = route
      return {
        ...memberRecord(db, route, stops),
        stops: stopRecords(stops),
        status,
        status_text: STANDS[status]!,
        audit_note: note,
        can_resubmit: status === ROUTE.returned,
      }
    })

const FEWEST = 3
/** Of the quarter where the member has been last, in the order in which they came. */
export function draftFor(db: Database, memberId: number, { limit, since }: { limit: number; since: number }): RouteDraft | undefined {
  // Lit footprints and arrivals on trips are joined into one list of visits. Grouping leaves each
  // place once, at its latest visit, and the newest place comes first. A trip stop not yet reached
  // has 0 as its arrival, so `since` has to be above 0 to keep it out.
  const seen = db.all<Place>(
    `SELECT p.*, MAX(s.at) AS at FROM (
      SELECT spot_id AS place_id, created_at AS at FROM footprint_light WHERE member_id = :memberId
      UNION ALL SELECT i.place_id, i.arrived_at FROM trip_item i JOIN trip_plan t ON t.id = i.plan_id WHERE t.member_id = :memberId
    ) s JOIN place p ON p.id = s.place_id
    WHERE s.at >= :since AND p.kind IN (SELECT value FROM json_each(:kinds)) GROUP BY p.id ORDER BY at DESC, p.id`,
    { memberId, since, kinds: [...ROUTE_KINDS] },
  )
  const there = ({ zone_key }: Place) => seen.filter((place) => place.zone_key === zone_key)
  // Not simply the newest place: its quarter must have enough of them. If the newest visit is
  // alone in one quarter and the three before it lie in another, the draft is of the other.
  const last = seen.find((place) => there(place).length >= FEWEST)
  if (!last) return undefined
  // Cut first, then turned round, so the newest visits are kept and read from the earliest. Visits
  // at 9, 10, 11 and 12 with a limit of 3 give 10, 11, 12.
  const stops = there(last).slice(0, limit).reverse()
  const { name } = quarterBy(last.zone_key)
  // A draft is given even when checkSent objects to its stops; `passes_gate` just tells the caller
  // so.
  return {
    spot_ids: stops.map(({ id }) => id),
    zone_key: last.zone_key,
    zone_name: name,
    title: `我在${name}走过的路`,
    ...figuresOf(stops),
    passes_gate: !obstacle(() => checkSent(db, stops)),
  }
}

/**
 * Reached in two ways, through the review registered below and from passTime once a route has
 * waited long enough.
 */
function decide(db: Database, id: number, isGood: boolean, reason: string, now: number): void {
  const route = db.one<MemberRoute>('SELECT * FROM trip_route WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '路线不存在')
  // A route is decided once. Without this, a second decision would overturn the first and send the
  // member another notice.
  if (route.status !== ROUTE.waiting) refuse(REFUSED.applicationState, '这条路线已经审核过了')
  // The new status and the notice belong together: if notify throws, the route stays waiting.
  db.transaction(() => {
    // A return without a reason gets a standard one, since the member reads this note both in the
    // notice and in the list of own routes.
    const note = isGood ? '' : reason || '有一站找不到入口，换一站再交'
    db.update('trip_route', id, { status: isGood ? ROUTE.shown : ROUTE.returned, note })
    const notice = isGood
      ? { title: '你的路线上线了', content: `「${route.title}」在路线广场里，别人可以照着走了。` }
      : { title: '你的路线被退回', content: `${note}。` }
    notify(
      db,
      route.member_id,
      { category: 'system', ...notice, route: '/pages/citywalk/trip-my-routes', bizType: 'trip_route', bizId: id },
      now,
    )
  })
}
defineReview('trip-route', decide)

/**
 * The spot must be one of the sample places, or taking its position throws.
 */
const startOf = (spotId: number) => {
  const { latitude, longitude } = SAMPLE_PLACES.find(({ id }) => id === spotId)!
  return { latitude, longitude }
}
/** `spot_ids` are a list; the position is that of the first. `sent_at` also counts from when a returned one was sent again. */
const TABLES = `
  CREATE TABLE trip_route (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, zone_key TEXT NOT NULL, title TEXT NOT NULL, summary TEXT NOT NULL,
    owner_tag TEXT NOT NULL, spot_ids TEXT NOT NULL, latitude REAL NOT NULL, longitude REAL NOT NULL, status INTEGER NOT NULL,
    note TEXT NOT NULL DEFAULT '', sent_at INTEGER NOT NULL);
  CREATE INDEX trip_route_member ON trip_route (member_id);
  CREATE INDEX trip_route_zone ON trip_route (zone_key, status);
  CREATE TABLE trip_route_walk (
    route_id INTEGER NOT NULL, member_id INTEGER NOT NULL, created_at INTEGER NOT NULL, PRIMARY KEY (route_id, member_id))`

/**
 * The walks go first, because they are found through the routes that the second statement deletes.
 * These are other members' walks on this member's routes; the member's own walks are covered by
 * the `personal` entry below.
 */
function forget(db: Database, memberId: number): void {
  db.run('DELETE FROM trip_route_walk WHERE route_id IN (SELECT id FROM trip_route WHERE member_id = :memberId)', { memberId })
  db.run('DELETE FROM trip_route WHERE member_id = :memberId', { memberId })
}

export default defineFamily({
  notices: { trip_route: { tab: 'trip' } },
  tables: TABLES,
  personal: { trip_route: forget, trip_route_walk: 'delete' },
  // Routes that have waited CHECK_TIME are let through without a reason. One sent at 100,000 is
  // shown by the first call at 160,000 or later.
  passTime(db, now) {
    const due = { before: now - CHECK_TIME }
    for (const { id } of db.all<MemberRoute>(`SELECT id FROM trip_route WHERE status = ${ROUTE.waiting} AND sent_at <= :before`, due))
      decide(db, id, true, '', now)
  },
  // A sample with a note counts as returned, the others as shown. Ages follow from the id: route 2
  // was sent 14 days ago, and its second walker came 4 days ago.
  firstData: (now) => ({
    trip_route: SAMPLE_ROUTES.map(({ id, member_id, zone_key, title, summary, owner_tag, spot_ids, note = '' }) => ({
      id,
      member_id,
      zone_key,
      title,
      summary,
      owner_tag,
      spot_ids,
      ...startOf(spot_ids[0]!),
      note,
      status: note ? ROUTE.returned : ROUTE.shown,
      sent_at: now - (4 + 5 * id) * DAY,
    })),
    trip_route_walk: SAMPLE_ROUTES.flatMap(({ id, walkers }) =>
      walkers.map((member_id, index) => ({ route_id: id, member_id, created_at: now - (1 + id + index) * DAY })),
    ),
  }),
})
