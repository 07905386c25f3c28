/** What members mark on the walks, by its kind and number: what it is called, and where it is shown. */
import { REFUSED } from '@/api/codes'
import { refuse, type Database } from '../family'
import { obstacle } from '../refusal'
import type { MarkTarget } from './marks'
import { placeById, QUARTERS } from '../places/places'
import { restaurantById } from './restaurants'
import { ROUTE_BOOKS } from './route-books'

export interface MarkedThing {
  label: string
  name: string
  city: string
  route: string
  zone_key: string
}

/**
 * The record has to name each MarkTarget, so a new kind does not compile until it has a reader
 * here.
 */
const READERS: Record<MarkTarget, (db: Database, id: number) => MarkedThing> = {
  zone(_, id) {
    // Quarters are looked up in a list in memory, so this reader needs no database.
    const { name, city, zone_key } = QUARTERS.find((quarter) => quarter.id === id) ?? refuse(REFUSED.notThere, '没有找到这个商圈')
    return { label: '商圈', name, city, zone_key, route: `/pages/citywalk/detail?key=${zone_key}` }
  },
  spot(db, id) {
    const { name, city, zone_key } = placeById(db, id)
    return { label: '地点', name, city, zone_key, route: `/pages/citywalk/spot?id=${id}` }
  },
  food(db, id) {
    const { name, city, zone_key } = restaurantById(db, id)
    return { label: '餐厅', name, city, zone_key, route: `/pages/citywalk/food-shop?id=${id}` }
  },
  guide(_, id) {
    const { title, guide_key, zone_key } = ROUTE_BOOKS.find((book) => book.id === id) ?? refuse(REFUSED.notThere, '没有找到这本路书')
    // The city comes from the book's quarter. Each book's `zone_key` must therefore stand in
    // QUARTERS, or taking `city` out of undefined throws.
    const { city } = QUARTERS.find((quarter) => quarter.zone_key === zone_key)!
    return { label: '路书', name: title, city, zone_key, route: `/pages/citywalk/guide-detail?key=${guide_key}` }
  },
}

/** Nothing for what has gone meanwhile, such as a restaurant that closed. */
export function thingOf(db: Database, target: MarkTarget, id: number): MarkedThing | undefined {
  // Carries the result out of the callback. It stays undefined when the reader is refused before
  // it returns.
  let thing: MarkedThing | undefined
  obstacle(() => {
    thing = READERS[target](db, id)
  })
  return thing
}
