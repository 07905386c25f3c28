/** How the member's pages of a brand are told which brand it is. */
import { wholeNumber } from '@/utils/brand-theme/stored'

type Query = Record<string, string | undefined>

export const brandIdsOf = (query: Query) => ({
  brand_id: Math.max(0, wholeNumber(query.brand_id ?? query.brandId ?? query.id)),
  homepage_id: Math.max(0, wholeNumber(query.homepage_id ?? query.homepageId)),
})

export const brandNameOf = (query: Query) => query.brand_name || query.brandName || ''
