/** The first page of each way to look at the mall, painted before the server has answered. */
import type { ExchangeProductItem } from '@/components/exchange/product'
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { isPlainObject } from '@/utils/fields'

export const EXCHANGE_SNAPSHOT_PREFIX = 'exchange_snapshot_v1_'
registerStorageKeys({ prefixes: [EXCHANGE_SNAPSHOT_PREFIX] })

const LIFETIME = 24 * 3600 * 1000

export interface BenefitStats {
  coupon: number
  digital: number
}
interface SnapshotData {
  productList: ExchangeProductItem[]
  hasMore: boolean
  benefitStats: BenefitStats
}

export function readSnapshot(suffix: string): SnapshotData | undefined {
  const { ts = 0, data } = readStorageSafe<{ ts?: number; data?: SnapshotData }>(EXCHANGE_SNAPSHOT_PREFIX + suffix, {})
  return Date.now() - ts < LIFETIME && isPlainObject(data) && data.productList?.length ? data : undefined
}

export const saveSnapshot = (suffix: string, data: SnapshotData) =>
  writeStorageSafe(EXCHANGE_SNAPSHOT_PREFIX + suffix, { ts: Date.now(), data })
