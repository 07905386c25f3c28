/** The ways in which an order reaches the member. */
import type { ProductRecord } from '@/api/modules/exchange'
import { pausedWords } from '@/subjects/brands/opening-hours'
import { figureIn, hasOwn, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { sayDistance } from '@/utils/say-distance'
import { isOneOf } from '@/utils/tables'

export const METHODS = ['express', 'local_delivery', 'store_pickup', 'device_pickup', 'store_consume', 'digital'] as const
const OLD_NAMES: Record<string, string> = { pickup: 'device_pickup', delivery: 'local_delivery' }

export function normalizeMethod(code: unknown): string {
  const name = String(code ?? '').toLowerCase()
  const method = hasOwn(OLD_NAMES, name) ? OLD_NAMES[name]! : name
  return isOneOf(METHODS, method) ? method : ''
}

export const methodName = (method: string) => t(`orderMethod.${isOneOf(METHODS, method) ? method : 'express'}`)
export const methodNote = (method: string) => (isOneOf(METHODS, method) ? t(`orderMethod.${method}_note`) : '')

export const isStoreMethod = (method: string) => method === 'store_pickup' || method === 'store_consume'
export const isSent = (method: string) => method === 'express' || method === 'local_delivery'

export interface PickupPlace {
  id: number
  name: string
  address: string
  /** Such as "350 米"; empty where nobody knows. */
  distance: string
  /** What a shop says while it takes nobody. */
  paused: string
}

export function placesOf(record: Foreign<ProductRecord>, name: 'store_pickup' | 'device_pickup'): PickupPlace[] {
  return rowsOf(record[name]?.locations).map((place) => {
    const metres = figureIn(place, 'distance_m')
    return {
      id: Number(name === 'store_pickup' ? place.id : place.device_id),
      name: textIn(place, 'name', 'store_name', 'device_name'),
      address: textIn(place, 'address', 'store_address', 'device_addr', 'location'),
      distance: metres === undefined ? '' : sayDistance(metres),
      paused: pausedWords(place.business_hours),
    }
  })
}

export function offeredMethods(record: Foreign<ProductRecord>): string[] {
  const offered = Array.isArray(record.fulfillment_methods)
    ? [...new Set(record.fulfillment_methods.map(normalizeMethod))].filter(Boolean)
    : []
  if (offered.length) return offered
  const isFetched =
    ['pickup', 'store_verify'].includes(String(record.express_type || record.delivery_type || '').toLowerCase()) ||
    String(record.fulfillment_type ?? '').toLowerCase() === 'offline'
  return isFetched ? ['store_pickup', 'device_pickup'] : ['express']
}

/** The wished one where it is offered and can be had somewhere; none when no place is left. */
export function firstMethod(offered: string[], wish: string, has: { stores: boolean; devices: boolean }): string {
  let method = offered.includes(wish) ? wish : offered.includes('express') ? 'express' : (offered[0] ?? '')
  if (isStoreMethod(method) && !has.stores) method = offered.find((other) => !isStoreMethod(other)) ?? ''
  if (method === 'device_pickup' && !has.devices) method = offered.find((other) => other !== 'device_pickup') ?? ''
  return method
}
