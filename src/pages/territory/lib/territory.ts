/** What the pages of the ground share: its colours, how it pays, and which quarters there are to choose from. */
import type { TerritoryPolygon, TerritoryRule, TerritoryZoneOption } from '@/api/modules/territory'
import { normalizeCityName } from '@/subjects/walks/city-name'
import { numberOf, rowsOf, textOf, withoutNulls } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import type { Coordinates } from '@/utils/location'

const say = textsOf('territoryMap')

/** How a sign-up for a race stands; none where nothing is said. */
export const signupOf = ({ my_status, status = my_status }: { my_status?: unknown; status?: unknown }): number =>
  (status ?? '') === '' ? NaN : Number(status)

/** Of a piece of which not all is said the map still shows what is known. */
export function pieceOf({ points, center, ...piece }: TerritoryPolygon): TerritoryPolygon {
  const corners = rowsOf(points) as Coordinates[]
  const [{ latitude: lat, longitude: lng } = { latitude: 0, longitude: 0 }] = corners
  return {
    ...withoutNulls(piece),
    points: corners,
    center: center ?? { lat, lng },
    zone_name: textOf(piece.zone_name),
    week_no: textOf(piece.week_no),
    area_m2: numberOf(piece.area_m2),
    strength: numberOf(piece.strength),
    points_awarded: numberOf(piece.points_awarded),
    distance_m: numberOf(piece.distance_m),
  }
}

/** What a server says of a session that has ended. */
export const isLoginFailureText = (message: string): boolean => /登录|令牌|10002|401/.test(message)

const COLOURS = ['#0E6B5B', '#2DA98E', '#A66D10', '#C25B43', '#4C7A8C']
/** The same for a quarter wherever it is shown; `index` tells neighbours apart on the map. */
export function territoryColor({ zone_key = '' }: { zone_key?: string }, index = 0): string {
  const sum = [...zone_key].reduce((total, letter) => total + letter.charCodeAt(0), index)
  return COLOURS[sum % COLOURS.length]!
}

const USUAL_RATIO = 0.5
export function buildRuleLines(rule: Partial<TerritoryRule> = {}): string[] {
  const { points_per_m2: rate, max_area_m2_per_run: area, max_points_per_run: run, max_points_per_week: week } = rule
  const { daily_points_cap_shared: day } = rule
  if (!rate) return []
  const lost = Math.round(100 * (1 - (rule.weaken_ratio || USUAL_RATIO)))
  return [
    say('ruleRate', { rate: String(rate), n: Math.round(1000 * rate) }),
    // A limit that nobody told is none of 0.
    ...(area || run || week ? [say('ruleMost', { area, run, week })] : []),
    ...(day ? [say('ruleDay', { n: day })] : []),
    say('ruleLost', { n: lost }),
  ]
}

const MOST_ZONES = 80
const hasCentre = ({ zone_key, center_lat, center_lng }: TerritoryZoneOption) =>
  !!zone_key && [center_lat, center_lng].every((value) => (value ?? undefined) !== undefined)

/** Where the member has ground, then those of their city; all of them for who has neither. */
export function zonesFor(options: TerritoryZoneOption[], city: string): TerritoryZoneOption[] {
  const there = options.filter(hasCentre)
  const near = [
    ...there.filter(({ has_territory }) => has_territory),
    ...there.filter((zone) => !!city && normalizeCityName(zone.city) === normalizeCityName(city)),
  ]
  return [...new Map((near.length ? near : there).map((zone) => [zone.zone_key, zone])).values()].slice(0, MOST_ZONES)
}
