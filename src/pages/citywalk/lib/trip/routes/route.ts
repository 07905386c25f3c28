/** What the pages of routes read from a route. Figures may come as text. */
import type { CitywalkGuide } from '@/api/modules/citywalk'
import type { TripRoute, TripRouteStop } from '@/api/modules/trip-route'
import { numberIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { sayFar } from '../plan'
import './texts'

export const sayOfRoute = textsOf('tripRoutes')

export const isOfficial = ({ source }: Pick<TripRoute, 'source'>): boolean => source === 'official'

export const factsOf = (route: TripRoute): string =>
  sayOfRoute('facts', { km: numberIn(route, 'km'), n: numberIn(route, 'stops_n'), min: numberIn(route, 'walk_min') })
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
export const fits = (route: TripRoute, length: RouteLength, needsRoof: boolean): boolean =>
  LENGTHS[length](numberIn(route, 'walk_min')) && (!needsRoof || !!route.rain_ok)

export interface ShelfBook {
  key: string
  title: string
  cover: string
  volume: string
}
/** The route books of each quarter. One without a number has that of its place in the list. */
export function booksByQuarter(books: Partial<CitywalkGuide>[]): Record<string, ShelfBook[]> {
  const shelves: Record<string, ShelfBook[]> = Object.create(null) as Record<string, ShelfBook[]>
  books.forEach(({ zone_key, guide_key, title, cover_image, cover_poster, issue_no }, index) => {
    const quarter = String(zone_key ?? '').trim()
    if (!quarter || !guide_key) return
    const volume = String(Number(issue_no) || index + 1).padStart(2, '0')
    ;(shelves[quarter] ??= []).push({ key: guide_key, title: title ?? '', cover: cover_image || cover_poster || '', volume })
  })
  return shelves
}
