/**
 * The way to a shop's own desk: it answers at once what it knows, and its people answer the rest. What belongs to no shop is the
 * platform's, and so are the questions about it.
 */
import type { Id } from '@/api/types'
import { pageUrl } from '@/utils/navigation'

export const PLATFORM_SERVICE = '/pages/user/customer-service/index'

export const askShop = (shopId: Id | undefined, source: string): string =>
  shopId ? pageUrl('/pages/ai/customer-service/index', { merchant_id: shopId, brand_id: shopId, source }) : PLATFORM_SERVICE
