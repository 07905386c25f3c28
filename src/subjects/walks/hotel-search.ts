/** Links by which members look up hotels elsewhere: the app books none. */
import { hotelSites } from '@/deployment'

export interface HotelSearch {
  kind: keyof typeof hotelSites
  platform: string
  url: string
}

/** Near `area`, or anywhere in the city. */
export function hotelSearches(city: string, area = ''): HotelSearch[] {
  const [name, keyword] = [city, `${area || city} 酒店`].map(encodeURIComponent)
  const searches: HotelSearch[] = [
    { kind: 'ctrip', platform: '携程', url: `/webapp/hotel/list?cityName=${name}` },
    { kind: 'fliggy', platform: '飞猪', url: `/app/fliggy/hotel/search?keyword=${keyword}` },
    { kind: 'amap', platform: '高德地图', url: `/search?keyword=${keyword}` },
  ]
  return searches.filter(({ kind }) => hotelSites[kind]).map((search) => ({ ...search, url: hotelSites[search.kind] + search.url }))
}
