/** Quarters as the map of a city shows them: how far they are, and which of them somebody looks for. */
import type { CitywalkZone } from '@/api/modules/citywalk'
import type { OwnPlace } from '@/components/map/own-place'
import { extractList } from '@/api/helpers'
import { encrypted } from '@/subjects/walks/encrypted'
import { finderOf } from '@/utils/chinese'
import { figureIn, numberOf, rowsOf, textIn } from '@/utils/fields'
import { sayCity } from '@/utils/i18n'
import { distanceBetween } from '@/utils/location'

export type ZoneOrder = 'recommend' | 'heat' | 'near'
type Counts = Record<'mall' | 'hotel' | 'metro' | 'sight', number>
export type MapZone = CitywalkZone & { lat: number; lng: number; radius: number; counts: Counts }
/** "1.2 公里" stands in for metres in some answers. */
type Far = Pick<CitywalkZone, 'distance_m' | 'lat' | 'lng'> & { km?: unknown }

const USUAL_RADIUS_M = 600
const LEAST_RADIUS_M = 100

/** The quarters of a list; one without a key leads nowhere. */
export const zonesIn = (answer: unknown): CitywalkZone[] =>
  rowsOf(encrypted(extractList<CitywalkZone>(answer))).flatMap((zone) => {
    const zone_key = textIn(zone, 'zone_key', 'key')
    return zone_key ? [{ ...zone, zone_key, distance_m: figureIn(zone, 'distance_m') }] : []
  })

export function mapZone(zone: CitywalkZone): MapZone {
  const { mall, hotel, metro, sight } = zone.counts ?? {}
  return {
    ...zone,
    lat: numberOf(zone.lat),
    lng: numberOf(zone.lng),
    radius: Math.max(LEAST_RADIUS_M, Math.round(numberOf(zone.radius)) || USUAL_RADIUS_M),
    counts: { mall: numberOf(mall), hotel: numberOf(hotel), metro: numberOf(metro), sight: numberOf(sight) },
  }
}

export function metresTo({ distance_m, km, lat, lng }: Far, ownPlace?: OwnPlace): number {
  if (typeof distance_m === 'number' && distance_m >= 0) return distance_m
  const far = parseFloat(String(km ?? '').replace(/[^\d.]/g, ''))
  if (far >= 0) return far * 1000
  if (!ownPlace || !Number(lat) || !Number(lng)) return Infinity
  return distanceBetween({ latitude: ownPlace.lat, longitude: ownPlace.lng }, { latitude: Number(lat), longitude: Number(lng) })
}

export interface ZoneWish {
  district: string
  name: string
  order: ZoneOrder
  own?: OwnPlace
}

export function zonesFor<Zone extends CitywalkZone>(zones: Zone[], { district, name, order, own: ownPlace }: ZoneWish): Zone[] {
  const holdsWord = finderOf(name.trim())
  const found = zones.filter(
    (zone) =>
      (!district || zone.district === district) &&
      [zone.name, zone.district, sayCity(zone.district ?? '')].some((text) => holdsWord(text ?? '')),
  )
  if (order === 'heat') return found.sort((one, other) => numberOf(other.heat) - numberOf(one.heat))
  if (order !== 'near') return found
  const far = new Map(found.map((zone) => [zone, metresTo(zone, ownPlace)]))
  return found.sort((one, other) => (far.get(one)! === far.get(other)! ? 0 : far.get(one)! - far.get(other)!))
}
