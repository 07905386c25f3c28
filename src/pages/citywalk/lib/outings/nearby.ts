/** How an activity nearby says when and where it is. */
import type { NearbyActivity } from '@/api/modules/city-archive'
import { textsOf } from '@/utils/i18n'
import { sayEnds } from '@/utils/say-time'
import { farText } from './meetup'
import './texts-activities'

export const sayOfNearby = textsOf('nearbyActivities')
const say = sayOfNearby

export const RADII = [1000, 3000, 5000, 10_000]

type When = Pick<NearbyActivity, 'start_date' | 'end_date' | 'start_at' | 'end_at'>
export function timeOf({ start_date, end_date, start_at, end_at }: When): string {
  const [from, to] = sayEnds(start_date || start_at, end_date || end_at)
  if (from && to && from !== to) return say('span', { from, to })
  if (from) return say('from', { day: from })
  return to ? say('until', { day: to }) : say('noTime')
}

type Where = Pick<NearbyActivity, 'distance_m' | 'geo_precision' | 'zone_name' | 'zone_key'>
/** Only its quarter is known. */
export const isMiddle = ({ geo_precision }: Where) => geo_precision === 'zone_center'
function distanceText({ distance_m }: Where): string {
  const metres = Number.parseFloat(String(distance_m))
  if (!(metres >= 0)) return ''
  return metres < 100 ? say('close') : farText(metres)
}
export function placeOf(activity: Where): string {
  const name = activity.zone_name || activity.zone_key
  if (isMiddle(activity)) return name ? say('zone', { name }) : say('zoneMiddle')
  const far = distanceText(activity)
  return far ? say('far', { far }) : name ? say('zone', { name }) : ''
}
