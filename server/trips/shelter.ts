/** Where a trip finds a roof when it rains. */
import type { Database } from '../family'
import { placesNamed, WORTH_SEEING, type Place } from '../places/places'
import type { Stop } from './trip-stops'
import { distance } from '../places/distance'

export const NEAR_M = 500

/** Meals, nights and what was reached stay where they are. */
export const isOpen = ({ kind, arrived_at }: Stop) => !arrived_at && kind !== 'food' && kind !== 'hotel'

/** What the member has thrown out doesn't come back. */
export function roofsFor(db: Database, { city, dropped }: { city: string; dropped: string }): Place[] {
  const unwanted = JSON.parse(dropped) as string[]
  return placesNamed(db, '', city, WORTH_SEEING).filter(({ indoor, name }) => indoor && !unwanted.includes(name))
}

/** Those that can take the place of a stop of this way. */
export const roofsNear = (stop: Stop, roofs: readonly Place[], way: readonly Stop[]): Place[] =>
  stop.indoor || !isOpen(stop)
    ? []
    : roofs.filter((roof) => distance(stop, roof) <= NEAR_M && !way.some(({ place_id }) => place_id === roof.id))
