/** Up to six other things one might want instead. */
import { extractList } from '@/api/helpers'
import { exchangeApi, type ProductRecord } from '@/api/modules/exchange'
import { normalizeExchangeProduct, type ExchangeProductItem } from '@/components/exchange/product'
import type { AvailabilityParams } from '@/stores/city/availability'
import type { Foreign } from '@/utils/fields'

const MOST = 6

export async function findRelated(
  productId: string,
  source: string,
  categoryId: number,
  params: AvailabilityParams,
): Promise<ExchangeProductItem[]> {
  const id = Number(productId)
  // The number alone does not identify a product: an item is the same one only if its source
  // matches too, and no source means "integral".
  const isOther = (item: Foreign<ProductRecord>) => Number(item.id) !== id || (item.source || 'integral') !== source
  try {
    // Only an error leads to the category's list below; an answer without rows stays an empty
    // result.
    const answer = await exchangeApi.getRelatedProducts(productId, { source, limit: MOST, ...params }, true)
    return extractList<ProductRecord>(answer).filter(isOther).slice(0, MOST).map(normalizeExchangeProduct)
  } catch {
    const answer = await exchangeApi
      .getProductList({ page: 1, limit: MOST, category_id: categoryId, ...params }, true)
      .catch(() => undefined)
    // The filter runs after the limit, so five may remain when the product itself was among the
    // six.
    return extractList<ProductRecord>(answer)
      .filter((item) => Number(item.id) !== id)
      .slice(0, MOST)
      .map(normalizeExchangeProduct)
  }
}
