/** What the pages of a route book read out of its record. */
import type { BookPicture, BookService, RouteBook, RouteBookStop, ServicePlace } from '@/api/modules/route-book'
import { textsOf } from '@/utils/i18n'
import { sayDistance } from '@/utils/say-distance'
import './texts'

export const sayOfBook = textsOf('routeBook')

export interface Photo {
  url: string
  cap: string
  grp: string
}
export const photosOf = (pictures?: BookPicture[]): Photo[] =>
  (Array.isArray(pictures) ? pictures : [])
    .map((picture) => ({ cap: '', grp: '', ...(typeof picture === 'string' ? { url: picture } : picture) }))
    .filter(({ url }) => url)

/** Several views of one thing stay together; when all show the same, the group needs no name. */
export function photoGroups({ photos, photo }: Pick<RouteBookStop, 'photos' | 'photo'>): { name: string; photos: Photo[] }[] {
  const all = photosOf(photos?.length ? photos : photo ? [photo] : [])
  const names = [...new Set(all.map(({ grp }) => grp))]
  if (names.length < 2) return all.length ? [{ name: '', photos: all }] : []
  return names.map((name) => ({ name, photos: all.filter(({ grp }) => grp === name) }))
}

export const issueOf = (issue = 0): string => String(issue > 0 ? issue : 1).padStart(2, '0')

const MOST_STATIONS = 4
export const stationsOf = ({ stops = [] }: Partial<RouteBook>): RouteBookStop[] =>
  stops.filter(({ kind, lat, lng }) => kind === 'metro' && Number(lat) && Number(lng)).slice(0, MOST_STATIONS)

const SERVICES: BookService[] = ['rest', 'eat', 'wc', 'park']
export const servicesOf = ({ services }: Partial<RouteBook>): { id: BookService; places: ServicePlace[] }[] =>
  SERVICES.map((id) => ({ id, places: services?.[id] ?? [] })).filter(({ places }) => places.length)

export const serviceNote = (service: BookService, { dist_m, kind, avg_price, reviews }: ServicePlace): string =>
  [
    service === 'rest' && sayOfBook(kind === 'hotel' ? 'hotel' : 'mall'),
    service === 'eat' && avg_price && sayOfBook('perHead', { price: avg_price }),
    service === 'eat' && reviews && sayOfBook('reviewsN', { n: reviews }),
    dist_m !== undefined && sayOfBook('away', { far: sayDistance(dist_m) }),
  ]
    .filter(Boolean)
    .join(' · ')

/** The page of what is near the way; without a number it is the quarter's. */
export function serviceUrl(service: BookService, { id, zone_key }: Partial<ServicePlace>, zone = ''): string {
  if (id) return `/pages/citywalk/${service === 'eat' ? 'food-shop' : 'spot'}?id=${id}`
  return zone_key || zone ? `/pages/citywalk/detail?key=${encodeURIComponent(zone_key || zone)}` : ''
}

/** The code of a mini program carries "k=…" among others, encoded. */
export function keyIn({ key, guide_key, scene }: Record<string, string | undefined>): string {
  if (key || guide_key) return key || guide_key || ''
  let text = scene ?? ''
  try {
    text = decodeURIComponent(text)
  } catch {
    return ''
  }
  return /(?:^|&)k=([\w-]+)/.exec(text)?.[1] ?? ''
}
