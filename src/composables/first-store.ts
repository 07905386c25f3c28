import { extractList } from '@/api/helpers'
import { brandApi, type StoreRecord } from '@/api/modules/brand'
import type { Id } from '@/api/types'
import { countOf } from '@/utils/fields'
import { pausedLast } from '@/subjects/brands/opening-hours'

/** Where whoever comes from a brand, and names none of its stores, begins; 0 for nowhere. */
export async function firstStoreOf(brand_id: Id): Promise<number> {
  const answer = await brandApi.getBrandStores({ brand_id }).catch(() => undefined)
  return countOf(pausedLast(extractList<StoreRecord>(answer))[0]?.id)
}
