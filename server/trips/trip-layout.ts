/**
 * Lays out a trip: what there is to see on which day, in which order, with a meal and a night between. Takes plain data and
 * gives plain data, and leaves nothing to chance.
 */
import type { TripCreateRequest, TripPlan } from '@/api/modules/trip'
import { WORTH_SEEING, type Place } from '../places/places'
import { legBetween, lengthOf, shortWay, type Manner, type Point } from './trip-path'
import { clockAt, mealAt, minutesIn, SHORT_STAY, stopAt, timed, type Eatery, type Hour, type Stop, type TimedStop } from './trip-stops'
import { distance } from '../places/distance'

export interface Wish {
  days: number
  /** Of a day's walk. */
  minutes: number
  /** "09:30" */
  start: string
  /** Places that must be in it. */
  picks: readonly number[]
  /** Those of them that the app has picked: the member insists on none. */
  advised?: readonly number[]
  /** They are somebody's route. */
  inOrder?: boolean
  themes: readonly string[]
  meals: readonly string[]
  /** The days, from 0, on which rain is to be avoided. */
  wet: readonly number[]
  transport: TripCreateRequest['transport']
  lessWalk: boolean
  /** Somebody is along who walks slowly. */
  isSlow: boolean
  /** In kilometres an hour, once enough of the member's ways were measured. */
  ownSpeed?: number
  /** What was reached already, by day: it stays. */
  reached?: readonly Stop[][]
  /** Nothing new is laid into what has passed. */
  now?: Hour
}
/** What the city has, without what the member has thrown out. */
export interface City {
  places: readonly Place[]
  restaurants: readonly Eatery[]
}
export interface Layout {
  days: TimedStop[][]
  pace: TripPlan['pace']
  speed: number
}

const SPEEDS: Record<TripPlan['pace'], number> = { slow: 3, '': 4, fast: 5 }
const MOST_A_DAY = 5
/** In minutes: a stop with the way to it, and lunch. */
const A_STOP = 70
const LUNCH = 70
const NOON = 12 * 60 + 15
const LUNCH_M = 1500
const NIGHT_M = 2000
/** So far from what it stands for lies a place to go to when it rains. */
const SHELTER_M = 2000

/** By what is chosen in the wizard, the kinds of restaurants. */
const MEALS: Record<string, RegExp> = {
  本地老字号: /中餐/,
  网红店: /烧肉料理|火锅/,
  清淡不辣: /江浙菜|粤菜|素食|菌汤|椰子鸡|面馆/,
  可以吃辣: /川|韩式/,
  早茶: /粤菜/,
  小吃: /面点小吃/,
}

export const mannerOf = (wish: Pick<Wish, 'transport' | 'lessWalk'>, speed: number, places: readonly Place[]): Manner => ({
  speed,
  transport: wish.transport,
  lessWalk: wish.lessWalk,
  stations: places.filter(({ kind, lines }) => kind === 'metro' && lines !== '公交'),
})

const nearestTo = <Spot extends Point>(point: Point, spots: readonly Spot[], metres: number): Spot | undefined =>
  spots
    .map((spot) => ({ spot, metres: distance(point, spot) }))
    .filter((found) => found.metres <= metres)
    .sort((one, other) => one.metres - other.metres)[0]?.spot

const spansNoon = ({ start, minutes }: Wish) => minutesIn(start) < NOON && minutesIn(start) + minutes > NOON + LUNCH
const roomOf = (wish: Wish) => wish.minutes - (spansNoon(wish) ? LUNCH : 0)

/** The minutes that stops take, with the ways between them. */
const timeFor = (stops: readonly Stop[], manner: Manner) =>
  stops.reduce((sum, stop, index) => sum + stop.stay_min + (index ? legBetween(stops[index - 1]!, stop, manner).walk_min : 0), 0)

/** Whoever walks a long route stays at each of its stops for as long as the day allows. */
function inPassing(stops: readonly Stop[], minutes: number, manner: Manner): Stop[] {
  const stays = stops.reduce((sum, { stay_min }) => sum + stay_min, 0)
  const share = (minutes - (timeFor(stops, manner) - stays)) / stays
  return share >= 1 ? [...stops] : stops.map((stop) => ({ ...stop, stay_min: Math.max(SHORT_STAY, Math.floor(stop.stay_min * share)) }))
}

/** More to see around what is chosen, what fits the themes first: a day's worth in each quarter, unless one only walks. */
function more(
  count: number,
  picked: readonly Place[],
  from: readonly Point[],
  free: readonly Place[],
  { themes, transport }: Wish,
): Place[] {
  const fits = (place: Place) => themes.filter((theme) => place.themes.includes(theme)).length
  const candidatesLeft = [...free].sort((one, other) => fits(other) - fits(one))
  const found: Place[] = []
  while (found.length < count && candidatesLeft.length) {
    const seen = [...picked, ...found]
    const isFull = ({ zone_key }: Place) => transport !== 'walk' && seen.filter((place) => place.zone_key === zone_key).length >= MOST_A_DAY
    const fresh = candidatesLeft.filter((place) => !isFull(place))
    const around = [...from, ...seen]
    const farness = (place: Place) => Math.min(...around.map((point) => distance(point, place))) / (1 + fits(place))
    const candidates = fresh.length ? fresh : candidatesLeft
    const next = around.length ? candidates.reduce((best, place) => (farness(place) < farness(best) ? place : best)) : candidates[0]!
    // The best of its quarter.
    const best = candidates.find(({ zone_key }) => zone_key === next.zone_key)!
    found.push(...candidatesLeft.splice(candidatesLeft.indexOf(best), 1))
  }
  return found
}

/** Where one more stop makes the way least longer. The first stop stays the first. */
function bestPlaceFor(stop: Stop, way: readonly Stop[]): number {
  const longer = (at: number) => {
    const [before, after] = [way[at - 1]!, way[at]]
    return distance(before, stop) + (after ? distance(stop, after) - distance(before, after) : 0)
  }
  return way.reduce((best, _, index) => (longer(index + 1) < longer(best) ? index + 1 : best), 1)
}

/** A route is walked as it is, and any other order of picking stays if it is little longer than the shortest. */
function wayThrough(picked: readonly Stop[], added: readonly Stop[], inOrder = false, from?: Stop): Stop[] {
  const start = from ? [from] : []
  const keptOrder = [...start, ...picked]
  for (const stop of added) keptOrder.splice(keptOrder.length && bestPlaceFor(stop, keptOrder), 0, stop)
  const short = shortWay([...start, ...picked, ...added])
  return (picked.length && (inOrder || lengthOf(keptOrder) <= lengthOf(short) * 1.1) ? keptOrder : short).slice(start.length)
}

/** Cuts a way into days that take about as long as each other. `begun` are the minutes that each has behind it. */
function inDays(way: readonly Stop[], begun: readonly number[], manner: Manner): Stop[][] {
  let clock = 0
  const hours = way.map((stop, index) => {
    const comes = clock + (index ? legBetween(way[index - 1]!, stop, manner).walk_min : 0)
    clock = comes + stop.stay_min
    return { comes, leaves: clock }
  })
  /** By how many stops the days so far hold: the fairest way to cut them. */
  let cuts: { cost: number; ends: number[] }[] = [{ cost: 0, ends: [] }]
  for (const spent of begun) {
    const next: typeof cuts = []
    cuts.forEach(({ cost, ends }, from) => {
      // A day that has begun may be full already; no other one stays empty.
      for (let end = spent ? from : from + 1; end <= way.length; end++) {
        const minutes = spent + (end > from ? hours[end - 1]!.leaves - hours[from]!.comes : 0)
        if (cost + minutes ** 2 < (next[end]?.cost ?? Infinity)) next[end] = { cost: cost + minutes ** 2, ends: [...ends, end] }
      }
    })
    cuts = next
  }
  // Fewer stops than days: each has one until they are used up.
  const ends = cuts[way.length]?.ends ?? begun.map((_, day) => day + 1)
  return ends.map((end, day) => way.slice(ends[day - 1] ?? 0, end))
}

/**
 * Days change places so that those with most to see under the sky are dry ones: what was picked counts before all else. A day
 * that has begun stays.
 */
function inTheDry(days: Stop[][], wet: readonly number[], picked: readonly Stop[], hasBegun: (day: number) => boolean): Stop[][] {
  const free = days.map((_, day) => day).filter((day) => !hasBegun(day))
  const soaked = free.filter((day) => wet.includes(day))
  const loss = (day: number) => days[day]!.filter(({ indoor }) => !indoor).reduce((sum, stop) => sum + (picked.includes(stop) ? 100 : 1), 0)
  const least = [...free]
    .sort((one, other) => loss(one) - loss(other) || Number(soaked.includes(other)) - Number(soaked.includes(one)))
    .slice(0, soaked.length)
  const isLeast = (day: number) => least.includes(day)
  const from = [free.filter(isLeast), free.filter((day) => !isLeast(day))]
  return days.map((stops, day) => {
    if (hasBegun(day)) return stops
    const isWet = soaked.includes(day)
    return days[from[isWet ? 0 : 1]![free.filter((one) => soaked.includes(one) === isWet).indexOf(day)]!]!
  })
}

/**
 * On wet days stops under the sky that nobody has asked for give way to places under a roof, as far as there are any around.
 * Returns those.
 */
function keepDry(
  days: Stop[][],
  isAskedFor: (stop: Stop) => boolean,
  roofs: readonly Place[],
  wish: Wish,
  wet: number[],
  from?: Stop,
): Stop[] {
  return wet.flatMap((day) => {
    const open = (days[day] ?? []).filter((stop) => !stop.indoor && !isAskedFor(stop))
    const dry = (days[day] ?? []).filter((stop) => !open.includes(stop))
    const used = new Set(days.flat().map(({ place_id }) => place_id))
    const near = roofs.filter((roof) => !used.has(roof.id) && open.some((stop) => distance(stop, roof) <= SHELTER_M))
    const found = more(open.length, [], dry.length ? dry : open, near, wish).map(stopAt)
    if (!found.length) return []
    const stays = [...dry, ...open.slice(found.length)]
    const before = days.slice(0, day).flat().at(-1) ?? from
    days[day] = wayThrough(stays.filter(isAskedFor), [...stays.filter((stop) => !isAskedFor(stop)), ...found], wish.inOrder, before)
    return found
  })
}

/**
 * Somewhere to eat around noon that is hardly out of the way, but after the stops that were `reached`. Where they have `eaten`
 * they eat again only if nothing else is near.
 */
function withLunch(day: Stop[], reached: number, wish: Wish, manner: Manner, restaurants: readonly Eatery[], eaten: Set<number>): Stop[] {
  if (!spansNoon(wish) || !day.length || day.some(({ kind }) => kind === 'food')) return day
  const [hours] = timed([day], wish.start, manner)
  const at = hours!.findIndex(({ arrive_time, stay_min }) => minutesIn(arrive_time) + stay_min >= NOON - 30)
  const index = Math.max(reached - 1, at < 0 ? day.length - 1 : at)
  const [before, after = before] = day.slice(index, index + 2) as [Stop, Stop?]
  const near = restaurants
    .filter((restaurant) => distance(before, restaurant) <= LUNCH_M && restaurant.cat_group !== '茶饮甜品')
    .sort((one, other) => lengthOf([before, one, after]) - lengthOf([before, other, after]))
  const isWanted = ({ cat, cat_group }: Eatery) => wish.meals.some((meal) => MEALS[meal]?.test(`${cat_group} ${cat}`))
  const fresh = near.filter(({ id }) => !eaten.has(id))
  const found = fresh.find(isWanted) ?? fresh[0] ?? near[0]
  return found ? [...day.slice(0, index + 1), mealAt(found), ...day.slice(index + 1)] : day
}

export function layOut(wish: Wish, { places, restaurants }: City): Layout {
  const reached = Array.from({ length: wish.days }, (_, day) => wish.reached?.[day] ?? [])
  const last = reached.map((day) => day.length > 0).lastIndexOf(true)
  // After a night the next day begins.
  const first = Math.min(wish.days - 1, Math.max(wish.now?.day ?? 0, reached[last]?.at(-1)?.kind === 'hotel' ? last + 1 : last))
  const open = reached.slice(first)
  const gone = new Set(reached.flat().map(({ place_id }) => place_id))
  const free = places.filter(({ id }) => !gone.has(id))
  const picked = [...new Set(wish.picks)].flatMap((id) => free.find((place) => place.id === id) ?? [])
  const askedPlaces = places.filter(({ id }) => wish.picks.includes(id))
  /** A route for rainy days stays one. */
  const isSheltered = wish.inOrder && askedPlaces.length > 0 && askedPlaces.every(({ indoor }) => indoor)
  const room = roomOf(wish)
  const isToday = (day: number) => first + day === wish.now?.day
  const passed = Math.max(0, (wish.now?.clock ?? 0) - minutesIn(wish.start))
  /** What is left of the day that is under way. */
  const rest: Wish = { ...wish, start: clockAt(minutesIn(wish.start) + passed), minutes: wish.minutes - passed }

  function daysAt(speed: number) {
    const manner = mannerOf(wish, speed, places)
    const begun = open.map((stops, day) => Math.max(timeFor(stops, manner), isToday(day) ? room - roomOf(rest) : 0))
    const wantedStops = open.map((stops, day) =>
      Math.min(MOST_A_DAY - stops.length, Math.max(stops.length ? 0 : 1, Math.floor((room - begun[day]!) / A_STOP))),
    )
    const count = wantedStops.reduce((sum, stops) => sum + Math.max(0, stops), 0) - picked.length
    const toSee = free.filter((place) => WORTH_SEEING.includes(place.kind) && !picked.includes(place) && (place.indoor || !isSheltered))
    const added = more(count, picked, reached.flat(), toSee, wish).map(stopAt)
    const asListed = picked.map(stopAt)
    const freeMinutes = begun.reduce((sum, minutes) => sum + Math.max(0, room - minutes), 0)
    const chosen = wish.inOrder ? inPassing(asListed, freeMinutes, manner) : asListed
    const way = wayThrough(chosen, added, wish.inOrder, reached.flat().at(-1))
    const wet = wish.wet.map((day) => day - first)
    const cut = inDays(way, begun, manner)
    // A route is walked from its beginning to its end, whatever the weather.
    if (!wish.inOrder) cut.splice(0, cut.length, ...inTheDry(cut, wet, chosen, (day) => begun[day]! > 0))
    const isAskedFor = (stop: Stop) => chosen.includes(stop) && !wish.advised?.includes(stop.place_id)
    const roofs = toSee.filter(({ indoor }) => indoor)
    added.push(...keepDry(cut, isAskedFor, roofs, wish, wet, reached.flat().at(-1)))
    const isFull = (stops: Stop[], day: number) => begun[day]! + timeFor(stops, manner) > room
    const days = cut.map((stops, day) => {
      const fitting = [...stops]
      while (fitting.length > 1 && isFull(fitting, day)) {
        const index = fitting.map((stop) => added.includes(stop)).lastIndexOf(true)
        if (index < 0) break
        fitting.splice(index, 1)
      }
      return fitting
    })
    return { manner, days, isFull: picked.length > 0 && days.some((stops, day) => stops.length > 0 && isFull(stops, day)) }
  }

  let speed = wish.isSlow ? SPEEDS.slow : (wish.ownSpeed ?? SPEEDS[''])
  let found = daysAt(speed)
  const isHurried = found.isFull && !wish.isSlow && speed < SPEEDS.fast
  if (isHurried) found = daysAt((speed = SPEEDS.fast))
  const { manner, days } = found

  const hotels = free.filter(({ kind }) => kind === 'hotel')
  const eatenAt = new Set(reached.flat().map(({ restaurant_id }) => restaurant_id))
  const whole = days.map((stops, day) => {
    const eaten = withLunch([...open[day]!, ...stops], open[day]!.length, isToday(day) ? rest : wish, manner, restaurants, eatenAt)
    eaten.forEach(({ restaurant_id }) => eatenAt.add(restaurant_id))
    const morning = days[day + 1]?.[0]
    const hotel = morning && nearestTo(morning, hotels, NIGHT_M)
    return hotel ? [...eaten, stopAt(hotel)] : eaten
  })
  return {
    days: timed([...reached.slice(0, first), ...whole], wish.start, manner, wish.now),
    pace: wish.isSlow ? 'slow' : isHurried ? 'fast' : '',
    speed,
  }
}
