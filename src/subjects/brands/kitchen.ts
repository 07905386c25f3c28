import { t } from '@/utils/i18n'
import { isOpenAt, nextOpening } from './opening-hours'

/** While a kitchen takes no orders: when it does. Unknown hours keep nobody from ordering. */
export function kitchenClosed(hours: unknown): string {
  if (isOpenAt(hours, undefined, true)) return ''
  const next = nextOpening(hours)
  return next ? t(next.isToday ? 'kitchen.opensToday' : 'kitchen.opensTomorrow', { time: next.clock }) : t('place.paused')
}
