/**
 * A trip for rainy days: their outdoor stops that are still ahead give way to places under a roof close by, and each of these days
 * is put in the order that is shortest then. Dry days stay as they are.
 */
import type { RainReport } from '@/api/modules/trip-way'
import type { Database } from '../family'
import { dayAfter, dayText } from '../time'
import type { Place } from '../places/places'
import { isOpen, NEAR_M, roofsFor, roofsNear } from './shelter'
import { lengthOf } from './trip-path'
import { stopAt, type Stop, type TimedStop } from './trip-stops'
import { daysOf, hourIn, hoursOf, stopsOf, wishesOf, type Trip, type TripStop } from './trips'
import { weatherOn } from './weather'
import { distance } from '../places/distance'

/** In percent: a variant may make the way longer by so much without a question. */
const MOST_GROWTH = 15
const RULES = ['只换还没到的户外站，室内、吃饭和住的都不动', `换上的都在原来那站 ${NEAR_M} 米以内`, '换完把每天的先后重新排过，让路最短']
const DRY_DAYS = '不下雨的日子照原计划走'
const WAY_BACK = '想换回户外的站，在行程里点「重新排程」'

/** The plan as it was before rain changed it, until its stops change in another way. */
type DryPlan = Pick<RainReport, 'original' | 'swaps'> & { original_m: number }

type Sheltered = Stop & { day_index: number; instead?: TripStop }

/** Lets stops of one day change places as long as that makes the way shorter. */
function inShortOrder(stops: readonly Sheltered[], wet: readonly number[]): Sheltered[] {
  const way = [...stops]
  const open = way.flatMap((stop, index) => (isOpen(stop) && wet.includes(stop.day_index) ? index : []))
  const swap = (one: number, other: number) => ([way[one], way[other]] = [way[other]!, way[one]!])
  const waysAt = (...indexes: number[]) => indexes.reduce((sum, at) => sum + lengthOf(way.slice(Math.max(0, at - 1), at + 2)), 0)
  for (let isShorter = true; isShorter;) {
    isShorter = false
    for (const one of open)
      for (const other of open) {
        if (other <= one || way[one]!.day_index !== way[other]!.day_index) continue
        const before = waysAt(one, other)
        swap(one, other)
        if (waysAt(one, other) < before) isShorter = true
        else swap(one, other)
      }
  }
  return way
}

/** The roof with which the way is shortest, not the nearest one: that may lie on the wrong side. */
function underRoofs(stops: readonly TripStop[], roofs: readonly Place[], wet: readonly number[]): Sheltered[] {
  let way: Sheltered[] = [...stops]
  for (const stop of stops) {
    if (!wet.includes(stop.day_index)) continue
    const variants = roofsNear(stop, roofs, way)
      .map((roof) => {
        const shelter = { ...stopAt(roof), day_index: stop.day_index, instead: stop }
        return inShortOrder(
          way.map((one) => (one.id === stop.id ? shelter : one)),
          wet,
        )
      })
      .map((variant) => ({ variant, metres: lengthOf(variant) }))
      .sort((one, other) => one.metres - other.metres)
    way = variants[0]?.variant ?? way
  }
  return way
}

const walked = (stops: readonly TimedStop[]) =>
  stops.reduce((sum, { transit_mode, distance_m }) => sum + (transit_mode === 'walk' ? distance_m : 0), 0)
const inKm = (metres: number) => Math.round(metres / 100) / 10

const daysIn = ({ days }: Trip) => Array.from({ length: days }, (_, index) => index + 1)
const rainyDays = (trip: Trip, now: number) =>
  daysIn(trip).filter((day) => {
    const date = dayAfter(trip.start_date, day - 1)
    return date >= dayText(now) && weatherOn(trip.city, date).rain
  })

export function rainPlan(db: Database, trip: Trip, now: number): { report: RainReport; days: Sheltered[][]; dry: DryPlan } {
  const stops = stopsOf(db, trip.id)
  const rainy = rainyDays(trip, now)
  // Whoever asks though no rain is forecast sees some that nobody foretold: then it may fall on any day.
  const wet = rainy.length ? rainy : daysIn(trip)
  const past = stops.filter(({ day_index }) => day_index <= hourIn(trip, now).day)
  const fresh = roofsFor(db, trip).filter(({ id }) => !past.some(({ place_id }) => place_id === id))
  const way: Sheltered[] = [...past, ...underRoofs(stops.slice(past.length), fresh, wet)]
  const days = daysOf(trip, way)
  const hours = hoursOf(db, trip, days).flat()
  const dry = JSON.parse(trip.dry) as Partial<DryPlan>
  const original = dry.original ?? stops.map(({ name, arrive_time, indoor }) => ({ name, arrive_time, indoor: !!indoor }))
  const [original_m, variant_m] = [dry.original_m ?? walked(stops), walked(hours)]
  const delta_m = variant_m - original_m
  const growth_pct = original_m ? Math.round((delta_m / original_m) * 100) : delta_m && 100
  const accepted = growth_pct <= MOST_GROWTH
  const swaps = way.flatMap(({ name, instead, ...place }) =>
    instead ? { from: instead.name, to: name, distance_m: distance(instead, place) } : [],
  )
  // A new layout keeps out of the rain that is forecast, unless the member doesn't mind it.
  const comesBack = !rainy.length || wishesOf(trip).rain_mode !== 'indoor'
  const allSwaps = [...(dry.swaps ?? []), ...swaps]
  const problem = trip.called_off ? '这趟行程已经取消了' : !stops.length ? '没有站点' : trip.status === 2 ? '这趟已经走完了，不用再换' : ''
  return {
    days,
    dry: { original_m, original, swaps: allSwaps },
    report: {
      ok: !problem,
      message: problem,
      swaps,
      delta_m,
      growth_pct,
      accepted,
      original,
      variant: way.map(({ name, indoor }, index) => ({
        name,
        arrive_time: hours[index]!.arrive_time,
        indoor: !!indoor,
        replaced_from: allSwaps.find(({ to }) => to === name)?.from ?? '',
      })),
      unswapped: way
        .slice(past.length)
        .filter((stop) => isOpen(stop) && !stop.indoor && wet.includes(stop.day_index))
        .map(({ name }) => name),
      rules: [
        ...(swaps.length ? RULES : []),
        ...(swaps.length && way.slice(past.length).some(({ day_index }) => !wet.includes(day_index)) ? [DRY_DAYS] : []),
        ...(allSwaps.length && comesBack ? [WAY_BACK] : []),
      ],
      original_km: inKm(original_m),
      variant_km: inKm(variant_m),
      reject_reason: accepted ? '' : `要多走 ${delta_m} 米，比原计划多 ${growth_pct}%`,
    },
  }
}
