/** Ways on from the start of the walks; those whose page this build lacks are left out. */
import type { TextKeys } from '@/utils/i18n'
import { canOpen } from '@/utils/navigation'
import type { Ground, Thing } from '@/utils/thing-pictures'

interface Way {
  id: TextKeys['citywalk']
  thing: Thing
  ground: Ground
  /** Of the city that the page shows. */
  url: (city: string) => string
}

const of = (path: string) => (city: string) => `/pages/citywalk/${path}?city=${encodeURIComponent(city)}`
const plain = (url: string) => () => url

const WAYS: Way[] = [
  { id: 'guides', thing: 'open-book', ground: 'sand', url: of('guide-list') },
  { id: 'routes', thing: 'hiking-boot', ground: 'pond', url: of('trip-routes') },
  { id: 'trips', thing: 'calendar', ground: 'sky', url: plain('/pages/citywalk/trip-plans') },
  { id: 'footprint', thing: 'world-map', ground: 'moss', url: plain('/pages/user/footprint') },
  { id: 'treasure', thing: 'wrapped-gift', ground: 'clay', url: of('treasure') },
  { id: 'meetup', thing: 'handshake', ground: 'plum', url: of('meetup') },
  { id: 'boards', thing: 'bar-chart', ground: 'sand', url: (city) => `/pages/rank/hall?city=${encodeURIComponent(city)}` },
  { id: 'foodRank', thing: 'pot-of-food', ground: 'clay', url: of('food-rank') },
  { id: 'hotelRank', thing: 'star', ground: 'plum', url: of('hotel-rank') },
  { id: 'rides', thing: 'trophy', ground: 'sky', url: plain('/pages/citywalk/mobility-rank') },
  { id: 'events', thing: 'party-popper', ground: 'pond', url: of('activity-map') },
  { id: 'write', thing: 'memo', ground: 'sand', url: of('guide-edit') },
  { id: 'mine', thing: 'clipboard', ground: 'moss', url: plain('/pages/citywalk/mine') },
]
export const openWays = () => WAYS.filter(({ url }) => canOpen(url('')))
