import { bodyOf } from '@/api/helpers'
import type { MerchantDashboard } from '@/api/modules/merchant'

/** The figures of a shop's day; some servers put them under `stats`. */
export function figuresIn(answer: unknown): Partial<MerchantDashboard> {
  const body = bodyOf(answer as Partial<MerchantDashboard> & { stats?: Partial<MerchantDashboard> })
  return bodyOf(body.stats ?? body)
}
