/** The products that a member looked at last, for servers that keep no list of them. */
import type { HistoryRecord } from '@/api/modules/collections'
import { VIEWED_PRODUCTS } from '@/subjects/members/member-keys'
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { momentText, serverNow } from '@/utils/server-time'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

const MOST = 60
registerStorageKeys({ keep: [VIEWED_PRODUCTS] })

type Viewed = Pick<HistoryRecord, 'id' | 'source'>
/** Brands' shops and the mall count their products apart. */
const isSame = (one: Viewed, other: Viewed) => one.id === other.id && (one.source === 'merchant') === (other.source === 'merchant')

/** The latest first. */
export const viewedProducts = () => readStorageSafe<HistoryRecord[]>(VIEWED_PRODUCTS, [])

export const forgetViewed = (products: Viewed[]) =>
  writeStorageSafe(
    VIEWED_PRODUCTS,
    viewedProducts().filter((one) => !products.some((product) => isSame(one, product))),
  )

export function keepViewed(product: Omit<HistoryRecord, 'viewed_at'>): void {
  const others = viewedProducts().filter((one) => !isSame(one, product))
  writeStorageSafe(VIEWED_PRODUCTS, [{ ...product, viewed_at: momentText(serverNow()) }, ...others].slice(0, MOST))
}
