/** The way to a shop's own desk: it answers at once what it knows, and its people answer the rest. */
import type { Id } from '@/api/types'
import { pageUrl } from '@/utils/navigation'

export const askShop = (shopId: Id | undefined, source: string): string =>
  pageUrl('/pages/ai/customer-service/index', { merchant_id: shopId, brand_id: shopId, source })
