/** A member's guide as its page reads it: figures may come as text, and lists may be missing. */
import { bodyOf } from '@/api/helpers'
import type { MemberGuide, PlacedGuidePlace } from '@/api/modules/guide'
import { numberIn, recordOf, rowsOf, textIn, type Foreign } from '@/utils/fields'

const placeOf = (place: Foreign<PlacedGuidePlace>): PlacedGuidePlace => ({
  id: numberIn(place, 'id'),
  name: textIn(place, 'name', 'matched_name'),
  matched_name: textIn(place, 'matched_name'),
  address: textIn(place, 'address'),
  spot_id: numberIn(place, 'spot_id'),
  zone_key: textIn(place, 'zone_key'),
  poi_kind: textIn(place, 'poi_kind'),
  lat: numberIn(place, 'lat') || undefined,
  lng: numberIn(place, 'lng') || undefined,
  match_score: numberIn(place, 'match_score'),
  note: textIn(place, 'note'),
  checked: !!place.checked && place.checked !== ('0' as unknown),
})

/** Nothing where the answer holds no guide. */
export function guideOf(answer: MemberGuide | { data?: MemberGuide } | null | undefined): MemberGuide | undefined {
  const guide = bodyOf(answer) as Foreign<MemberGuide>
  if (!Object.keys(guide).length) return undefined
  const points = rowsOf(recordOf(guide.route).polyline)
  return {
    id: numberIn(guide, 'id'),
    title: textIn(guide, 'title'),
    summary: textIn(guide, 'summary'),
    content_text: textIn(guide, 'content_text'),
    city: textIn(guide, 'city'),
    district: textIn(guide, 'district'),
    distance_m: numberIn(guide, 'distance_m'),
    duration_min: numberIn(guide, 'duration_min'),
    places: rowsOf(guide.places).map(placeOf),
    route: { polyline: points.map((point) => ({ lat: numberIn(point, 'lat'), lng: numberIn(point, 'lng') })) },
    checkin_reward: guide.checkin_reward as number,
    status: numberIn(guide, 'status'),
    is_owner: !!guide.is_owner,
    source_type: textIn(guide, 'source_type'),
    source_url: textIn(guide, 'source_url'),
    source_platform: textIn(guide, 'source_platform'),
  }
}
