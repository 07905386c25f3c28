/** How the member's pages of a brand are told which brand it is. */
import { wholeNumber } from '@/subjects/brands/theme/stored'
import { pageUrl } from '@/utils/navigation'

type Query = Record<string, string | undefined>

export const brandIdsOf = (query: Query) => ({
  brand_id: Math.max(0, wholeNumber(query.brand_id ?? query.brandId ?? query.id)),
  homepage_id: Math.max(0, wholeNumber(query.homepage_id ?? query.homepageId)),
})

/** Some pages of brands go by another number than the brand: its own is right. */
export const brandHome = ({ brand_id, homepage_id }: ReturnType<typeof brandIdsOf>) =>
  pageUrl('/pages/venue/brand/index', brand_id ? { id: brand_id } : { homepage_id })

export const brandNameOf = (query: Query) => query.brand_name || query.brandName || ''

/** Only those that are known are sent on. */
export function valueIdsOf(query: Query) {
  const ids = {
    brand_id: wholeNumber(query.brand_id || query.id),
    merchant_id: wholeNumber(query.merchant_id),
    homepage_id: wholeNumber(query.homepage_id),
    store_id: wholeNumber(query.store_id),
  }
  return Object.fromEntries(Object.entries(ids).filter(([, id]) => id > 0)) as Partial<typeof ids>
}
