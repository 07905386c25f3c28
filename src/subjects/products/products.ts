/** What all lists of products say in the same words. */
import { t } from '@/utils/i18n'

/** The way that saves the most waiting is named first, wherever it stands in the product's own list. */
const WAYS = [
  ['store_consume', 'exchangePage.wayStoreConsume'],
  ['device_pickup', 'exchangePage.wayDevicePickup'],
  ['store_pickup', 'exchangePage.wayStorePickup'],
  ['local_delivery', 'exchangePage.wayLocalDelivery'],
] as const

export function fulfillmentLabel(methods: unknown): string {
  const way = Array.isArray(methods) && WAYS.find(([method]) => methods.includes(method))
  return way ? t(way[1]) : ''
}

/** How much money one gold egg saves here, of all that they save. Begins with the number, by which products are compared. */
export function computeValuePerEgg(points: number, savedCash: number): string {
  return points > 0 && savedCash > 0 ? t('exchangePage.valuePerEgg', { n: (savedCash / points).toFixed(3) }) : ''
}
