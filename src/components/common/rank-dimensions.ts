/** What a place on a ranking board is made of. */
import type { SubjectRanking } from '@/api/modules/rank'
import { hasOwn } from '@/utils/fields'
import { t, type TextKeys } from '@/utils/i18n'

const NAMES: Record<string, TextKeys['rankHonorPage']> = {
  review: 'dimReview',
  interaction: 'dimInteraction',
  orders: 'dimOrders',
  task: 'dimTask',
  fulfill: 'dimFulfill',
  completeness: 'dimCompleteness',
  zone_heat: 'dimZoneHeat',
  position: 'dimPosition',
}
/** One that the app doesn't know yet is called as the server calls it. */
export const sayDimension = (key: string): string => (hasOwn(NAMES, key) ? t(`rankHonorPage.${NAMES[key]!}`) : key)

/** Those for which there is a figure. */
export const dimensionsOf = (ranking?: SubjectRanking) => (ranking?.dims ?? []).filter(({ value }) => Number.isFinite(Math.round(value)))
