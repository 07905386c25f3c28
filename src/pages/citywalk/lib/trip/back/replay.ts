/**
 * A trip as a walk on the map: where the walker is at each moment of the replay follows from that moment alone. Ways are straight
 * lines from stop to stop, also from one day to the next.
 */
import type { TripDay } from '@/api/modules/trip'
import { rowsOf } from '@/utils/fields'
import { distanceBetween, type Coordinates } from '@/utils/location'
import { pointOf } from '../plan'

export interface ReplayStop extends Coordinates {
  id: number
  /** Empty where nobody named it. */
  name: string
}
export interface Replay {
  stops: ReplayStop[]
  /** In metres; the first leads from the first stop to the second. */
  legs: number[]
  metres: number
}
export interface ReplayFrame extends Coordinates {
  /** Of the stop at which the walker stands, or to which they are going. */
  index: number
  /** In metres since the first stop. */
  walked: number
  /** How many stops were reached. */
  arrived: number
  phase: 'ready' | 'moving' | 'arrived' | 'done'
}

const sumOf = (legs: number[]) => legs.reduce((sum, leg) => sum + leg, 0)

export function replayOf(days: TripDay[] | undefined): Replay {
  const stops = rowsOf(days).flatMap(({ items }) =>
    (rowsOf(items) as TripDay['items']).flatMap((item) => {
      const point = pointOf(item)
      return point ? { id: Number(item.id) || 0, name: String(item.name ?? ''), ...point } : []
    }),
  )
  const legs = stops.slice(1).map((stop, index) => distanceBetween(stops[index]!, stop))
  return { stops, legs, metres: sumOf(legs) }
}

/** In milliseconds of the replay. */
const START = 700
const REST = 700
const END = 800
const ALONE = 1500
const ANY_LEG = 1725
const [SHORT_LEG, MORE] = [1400, 650]

/** Long ways take a little longer, up to the mean of all. */
export function legTime({ stops, legs, metres }: Replay, leg: number): number {
  if (stops.length <= 2 || !metres) return ANY_LEG
  return Math.round(SHORT_LEG + MORE * Math.min(1, (legs[leg]! / metres) * legs.length))
}

/** Slowly off and slowly in. */
const eased = (share: number) => (share < 0.5 ? 2 * share * share : 1 - 2 * (1 - share) ** 2)

export function frameAt(replay: Replay, time: number): ReplayFrame {
  const { stops, legs } = replay
  const standAt = (index: number, isDone = false): ReplayFrame => {
    const { latitude, longitude } = stops[index]!
    const phase = isDone ? 'done' : index ? 'arrived' : 'ready'
    return { index, latitude, longitude, walked: sumOf(legs.slice(0, index)), arrived: index + 1, phase }
  }
  const last = stops.length - 1
  if (!last) return standAt(0, time >= ALONE)
  if (!(time >= START)) return standAt(0)

  let timeLeft = time - START
  for (let index = 1; index <= last; index++) {
    const duration = legTime(replay, index - 1)
    if (timeLeft < duration) {
      const share = eased(timeLeft / duration)
      const [from, to] = [stops[index - 1]!, stops[index]!]
      const between = (side: keyof Coordinates) => from[side] + (to[side] - from[side]) * share
      return {
        index,
        latitude: between('latitude'),
        longitude: between('longitude'),
        arrived: index,
        phase: 'moving',
        walked: sumOf(legs.slice(0, index - 1)) + legs[index - 1]! * share,
      }
    }
    timeLeft -= duration
    if (index < last && timeLeft < REST) return standAt(index)
    timeLeft -= index < last ? REST : 0
  }
  return standAt(last, timeLeft >= END)
}

/** In percent. */
export function progressAt({ stops, metres }: Replay, { index, walked }: ReplayFrame): number {
  if (stops.length < 2) return 100
  return Math.min(100, Math.round((metres ? walked / metres : index / (stops.length - 1)) * 100))
}

/** From the first stop to where the walker is. */
export const trailAt = ({ stops }: Replay, { index, latitude, longitude }: ReplayFrame): Coordinates[] => [
  ...stops.slice(0, index),
  { latitude, longitude },
]
