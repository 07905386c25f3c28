import { t } from '@/utils/i18n'
import { isOpenAt, nextOpening } from './opening-hours'

/** While a kitchen takes no orders: when it does. Unknown hours keep nobody from ordering. */
export function kitchenClosed(hours: unknown, time?: number): string {
  if (isOpenAt(hours, time, true)) return ''
  const next = nextOpening(hours, time)
  return next ? t(next.isToday ? 'kitchen.opensToday' : 'kitchen.opensTomorrow', { time: next.clock }) : t('place.paused')
}
