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

/** How much money one gold egg saves here, of all that they save: as the card says it, and as a number to compare by. */
export function eggValue(points: number, savedCash: number): { valuePerEgg: string; savedPerEgg?: number } {
  if (!(points > 0 && savedCash > 0)) return { valuePerEgg: '' }
  const n = (savedCash / points).toFixed(3)
  return { valuePerEgg: t('exchangePage.valuePerEgg', { n }), savedPerEgg: Number(n) }
}
