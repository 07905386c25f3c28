/** What the page of a meetup makes of typed coordinates, and how it says a result. */
import type { MeetupResult, MeetupShop } from '@/api/modules/meetup'
import { bodyOf } from '@/api/helpers'
import '@/components/map/texts'
import { numberOf, rowsOf, textIn } from '@/utils/fields'
import { t, textsOf, type TextKeys } from '@/utils/i18n'
import type { Coordinates } from '@/utils/location'
import './texts-meetup'

export const sayOfMeetup = textsOf('meetup')
const say = sayOfMeetup

const valueOf = (text: string): number | undefined => {
  const value = text.trim() ? Number(text) : NaN
  return Number.isFinite(value) ? value : undefined
}
const isRange = (latitude: number, longitude: number) => Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180
const isNowhere = (latitude: number, longitude: number) => Math.abs(latitude) <= 1e-6 && Math.abs(longitude) <= 1e-6

export interface Typed {
  lat: string
  lng: string
}
export const isPoint = ({ latitude, longitude }: Coordinates): boolean =>
  Number.isFinite(latitude) && Number.isFinite(longitude) && isRange(latitude, longitude) && !isNowhere(latitude, longitude)
export function pointIn({ lat, lng }: Typed): Coordinates | undefined {
  const point = { latitude: valueOf(lat) ?? NaN, longitude: valueOf(lng) ?? NaN }
  return isPoint(point) ? point : undefined
}

/** What is wrong with where the friend is said to be, by the name of its text. */
export function problemOf({ lat, lng }: Typed): TextKeys['meetup'] | '' {
  const [latitude, longitude] = [valueOf(lat), valueOf(lng)]
  if (latitude === undefined && longitude === undefined) return 'needPeer'
  if (latitude === undefined || longitude === undefined) return 'pair'
  if (!isRange(latitude, longitude)) return 'range'
  return isNowhere(latitude, longitude) ? 'zero' : ''
}

/** A dash for what nobody knows. */
export function farText(far?: unknown): string {
  const metres = numberOf(far)
  if (metres <= 0) return '—'
  return metres < 1000 ? t('appMap.metres', { n: String(Math.round(metres)) }) : t('appMap.kilometres', { n: (metres / 1000).toFixed(1) })
}

const LABELS: [from: number, name: TextKeys['meetup']][] = [
  [85, 'balance85'],
  [70, 'balance70'],
  [50, 'balance50'],
  [-Infinity, 'balance0'],
]
/** By the score as it came, not as it is shown. */
export function balanceOf({ balance_score }: Partial<MeetupResult>): { score: string; label: string } {
  const score = valueOf(String(balance_score ?? ''))
  if (score === undefined) return { score: '—', label: say('balance') }
  return { score: say('score', { n: Math.round(score) }), label: say(LABELS.find(([from]) => score >= from)![1]) }
}

/** Nothing where the answer is empty. Without a middle of its own the map shows that of the two. */
export function resultIn(answer: unknown): MeetupResult | undefined {
  const found = bodyOf(answer as MeetupResult)
  if (!Object.keys(found).length) return undefined
  const zones = rowsOf(found.zones).map((zone) => ({ ...zone, zone_key: textIn(zone, 'zone_key') }))
  return { ...found, zones, shops: rowsOf(found.shops) } as MeetupResult
}

export type Service = 'queue' | 'reservation'
/** Why one cannot get a table this way, by the name of its text. */
export function refusalOf({ booking_supported, booking }: MeetupShop, service: Service): TextKeys['meetup'] | '' {
  if (!booking_supported) return 'closed'
  if (!booking?.merchant_store_id) return `unlinked_${service}`
  return booking[`${service}_enabled`] === true ? '' : `off_${service}`
}

export function queueText({
  queue_waiting,
  queue_est_minutes: minutes = 0,
}: Pick<MeetupShop, 'queue_waiting' | 'queue_est_minutes'>): string {
  if (queue_waiting === undefined || queue_waiting === null || String(queue_waiting) === '') return ''
  const n = Number(queue_waiting)
  if (!(n > 0)) return say('noQueue')
  return minutes > 0 ? say('queueTime', { n, minutes }) : say('queue', { n })
}

/** A link to the same result. `forFriend`: what is mine is theirs there. */
export function queryOf(points: { me?: Coordinates; peer?: Coordinates; city: string }, forFriend = false): string {
  const { me, peer, city } = points
  const cityPart = `city=${encodeURIComponent(city)}`
  if (!me || !peer) return cityPart
  const [mine, theirs] = forFriend ? [peer, me] : [me, peer]
  return `my_lat=${mine.latitude}&my_lng=${mine.longitude}&peer_lat=${theirs.latitude}&peer_lng=${theirs.longitude}&${cityPart}`
}
