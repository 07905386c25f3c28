/** What the pages of routes read from a route. Figures may come as text. */
import type { CitywalkGuide } from '@/api/modules/citywalk'
import type { TripRoute, TripRouteStop } from '@/api/modules/trip-route'
import { countIn, numberIn, textIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { sayFar } from '../plan'
import './texts'

export const sayOfRoute = textsOf('tripRoutes')

export const isOfficial = ({ source }: Pick<TripRoute, 'source'>): boolean => source === 'official'

/** Without what nobody has measured. */
export function factsOf(route: TripRoute): string {
  const [km, stops, minutes] = [numberIn(route, 'km'), numberIn(route, 'stops_n'), numberIn(route, 'walk_min')]
  return [
    km > 0 && sayOfRoute('long', { n: km }),
    stops > 0 && sayOfRoute('stopCount', { n: stops }),
    minutes > 0 && sayOfRoute('onFoot', { n: minutes }),
  ]
    .filter(Boolean)
    .join(' · ')
}
/** What else a list says of it: how many have walked it, and how far off it begins. */
export function standOf(route: TripRoute): string {
  const [walked, metres] = [numberIn(route, 'walked_count'), numberIn(route, 'distance_m')]
  return [walked > 0 && sayOfRoute('walked', { n: walked }), metres > 0 && sayOfRoute('away', { far: sayFar(metres) })]
    .filter(Boolean)
    .join(' · ')
}
export const ownerOf = ({ owner_name, owner_tag }: TripRoute): string => [owner_name, owner_tag].filter(Boolean).join(' · ')

const KINDS = ['sight', 'food', 'mall', 'street', 'metro', 'hotel', 'restroom', 'parking']
export function noteOf(stop: TripRouteStop): string {
  const [km, minutes] = [numberIn(stop, 'leg_km'), numberIn(stop, 'walk_min')]
  return [
    sayOfRoute(KINDS.includes(stop.kind) ? stop.kind : 'place'),
    km > 0 && sayOfRoute('fromLast', { far: sayFar(km * 1000) }),
    minutes > 0 && sayOfRoute('onFoot', { n: minutes }),
  ]
    .filter(Boolean)
    .join(' · ')
}

export const LENGTHS = {
  all: () => true,
  short: (minutes: number) => minutes <= 30,
  half: (minutes: number) => minutes > 30 && minutes <= 240,
  day: (minutes: number) => minutes > 240,
}
export type RouteLength = keyof typeof LENGTHS
/** Its words say whether it can be walked in the rain, in the language in which they come. */
const SHELTERED = /雨天|室内|全程有顶|有顶|under a roof/i
const isSheltered = (route: TripRoute) => SHELTERED.test(textIn(route, 'title') + textIn(route, 'label') + textIn(route, 'summary'))
export const fits = (route: TripRoute, length: RouteLength, needsRoof: boolean): boolean =>
  LENGTHS[length](numberIn(route, 'walk_min')) && (!needsRoof || isSheltered(route))

export interface ShelfBook {
  key: string
  title: string
  cover: string
  volume: string
}
/** The route books of each quarter. One without a number has that of its place in the list. */
export function booksByQuarter(books: Partial<CitywalkGuide>[]): Record<string, ShelfBook[]> {
  const shelves: Record<string, ShelfBook[]> = Object.create(null) as Record<string, ShelfBook[]>
  books.forEach((book, index) => {
    const quarter = textIn(book, 'zone_key')
    const key = textIn(book, 'guide_key')
    if (!quarter || !key) return
    const volume = String(countIn(book, 'vol', 'issue_no') || index + 1).padStart(2, '0')
    ;(shelves[quarter] ??= []).push({
      key,
      title: textIn(book, 'title'),
      cover: textIn(book, 'cover_image', 'cover_poster', 'pdf_cover'),
      volume,
    })
  })
  return shelves
}
