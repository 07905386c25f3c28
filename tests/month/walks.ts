/** Walks that nobody takes: a phone says that it is wherever one likes. */
import { uploaded } from '../../server/testing'
import { dayText } from '../../server/time'
import { DAILY_REWARDS } from '../../server/walks/lights'
import { QUARTERS } from '../../server/places/places'
import { placeOf, POINTS_A_DAY, TREASURES } from '../../server/walks/treasure'
import type { Phone } from './phone'

interface Spot {
  id: number
  name: string
  city: string
  latitude: number
  longitude: number
}

/**
 * The order matters: `ofDay` cuts by position, so a fixed order is what makes one day's spots
 * follow on from those of the day before.
 */
const SPOTS = "SELECT * FROM place WHERE kind IN ('sight', 'street', 'mall') ORDER BY id"
const STOPS_A_DAY = 5
const TALE = '河边的风很轻，我们坐到灯都亮了才走，桥头的早点铺六点就开门，老板认得每一个来买豆浆的人，还会多给一根油条。'

/**
 * A window that moves on by its own size each day and wraps round. With 12 things and size 5, day
 * 2 starts at 10 and takes 10, 11, 0, 1 and 2; the doubled list makes that one slice. A list
 * shorter than the window repeats things, and an empty one gives nothing.
 */
const ofDay = <T,>(things: readonly T[], day: number, size: number): T[] => {
  const from = (day * size) % things.length
  return [...things, ...things].slice(from, from + size)
}

/** Each day in another quarter: whoever writes there is paid, and more for a picture, a place and a long text. */
async function writeOnTheSpot(phone: Phone, day: number): Promise<void> {
  const [quarter] = ofDay(QUARTERS, day, 1)
  const { zone_key, latitude: lat, longitude: lng } = quarter!
  const place = { location_text: '桥弄街的早点铺', location_lat: lat, location_lng: lng }
  // The day at the end keeps the text from being the same twice. The coordinates go in two pairs,
  // as the writer's position and as the place written about.
  const post = {
    content: `${TALE}${day}`,
    title: '',
    images: [uploaded()],
    tags: [],
    related_content: '{"type":"product","target_id":5}',
    lat,
    lng,
    ...place,
  }
  await phone.claim(`/citywalk/zone/${zone_key}/post`, post)
  await phone.claim(`/citywalk/zone/${zone_key}/checkin`, { lat, lng })
}

async function findTreasure(phone: Phone, day: number): Promise<void> {
  // All maps become one row of points, so a day's window can run from the end of one map into the
  // next. Each point keeps its map, whose id the unlock needs.
  const hidden = TREASURES.flatMap((map) => map.points.map((point) => ({ map, point })))
  for (const { map, point } of ofDay(hidden, day, POINTS_A_DAY)) {
    const { latitude, longitude } = placeOf(point)
    // A point that is scanned is proved by its code, any other by standing where `placeOf` puts
    // it.
    const proof = point.way === 'scan' ? { qr_code: point.code } : { latitude, longitude }
    await phone.claim('/citywalk/treasure/unlock', { map_id: map.id, point_id: point.id, ...proof })
  }
}

async function walkTrip(phone: Phone, spots: Spot[]): Promise<void> {
  // The first spot names the city for the whole trip, even if the window reaches into another one.
  const { city } = spots[0]!
  const trip = await phone.claim('/trip/plans', {
    title: city,
    city,
    days: 1,
    people: 1,
    traveler_type: 'solo',
    traveler_types: ['solo'],
    travelers_custom: [],
    budget: 0,
    start_date: dayText(phone.server.now()),
    start_time: '09:30',
    duration_min: 480,
    preferences: [],
    rain_mode: 'keep',
    transport: 'metro',
    comfort: [],
    meal_prefs: [],
    target_spots: spots.map(({ id }) => id),
    source: 'pembrik_create',
    hotel_prefs: { budget_per_night: 0, room: '', type: '', max_km_to_next: 0 },
  })
  // `claim` gives undefined only when refused, as an empty answer becomes `{}`; without a plan
  // there is no id to go on with.
  if (!trip) return
  await phone.claim(`/trip/plans/${trip.id}/generate`)
  // The plan is read again after generating, because arrivals need the ids of its items. Only the
  // first day is walked, as the trip was asked for one.
  const { days } = await phone.read(`/trip/plans/${trip.id}`)
  for (const { id, lat, lng } of days[0]?.items ?? []) await phone.claim(`/trip/plans/${trip.id}/items/${id}/arrive`, { lat, lng })
}

/** Others' guides alone pay, so one writes for the next. */
export async function writeGuide(phone: Phone, day: number): Promise<void> {
  // `helpEachOther` passes days since 1970 here, not the day number that `takeWalks` gets, so the
  // two windows needn't match.
  const spots = ofDay(phone.server.db.all<Spot>(SPOTS), day, STOPS_A_DAY)
  const places = JSON.stringify(spots.map(({ name, latitude: lat, longitude: lng }) => ({ name, lat, lng })))
  const guide = { title: '慢慢走', summary: '', content_text: TALE, city: spots[0]!.city, is_public: 1, mode: 'walk', places }
  // The key is the same for one phone on one day, which marks a repeated call as the same guide.
  await phone.claim('/guide/create', { ...guide, idempotency_key: `${phone.id}-${day}` })
}

async function followGuides(phone: Phone): Promise<void> {
  // Targets where this member has checked in drop out, so later calls move on to new ones.
  // Grouping takes a target once even if several guides name it, and at most ten are visited.
  const stops = phone.server.db.all<{ id: number; guide_id: number; latitude: number; longitude: number }>(
    `SELECT p.* FROM member_guide_place p JOIN member_guide g ON g.id = p.guide_id
    WHERE p.target <> '' AND g.member_id <> :memberId AND p.target NOT IN (SELECT target FROM guide_checkin WHERE member_id = :memberId)
    GROUP BY p.target LIMIT ${STOPS_A_DAY * 2}`,
    { memberId: phone.id },
  )
  for (const { id, guide_id, latitude, longitude } of stops)
    await phone.claim('/guide/checkin', { guide_id, place_id: id, latitude, longitude })
}

/**
 * The spots are read once and cut twice, with different window sizes, so those lit up and those of
 * the trip drift apart over the days.
 */
export async function takeWalks(phone: Phone, day: number): Promise<void> {
  const spots = phone.server.db.all<Spot>(SPOTS)
  for (const { id, latitude: lat, longitude: lng } of ofDay(spots, day, DAILY_REWARDS))
    await phone.claim('/footprint/light', { spot_type: 'spot', spot_id: id, lat, lng })
  await writeOnTheSpot(phone, day)
  await findTreasure(phone, day)
  await walkTrip(phone, ofDay(spots, day, STOPS_A_DAY))
  await followGuides(phone)
}
