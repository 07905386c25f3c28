/** Brands whose tickets are worth something invite to hand them in, and show what the mall has there. */
import { computed, ref, shallowRef } from 'vue'
import { ticketApi, type TicketBalance } from '@/api/modules/ticket'
import { getAccessToken } from '@/utils/auth'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { loadTicketProducts, NO_ENTRY, NO_PRODUCTS, readTicketEntry } from '../tickets/entry'
import { hushFailure } from '@/utils/request/failure-words'
import type { BrandIds } from './useBrandLists'

export const INTAKE_PAGE = '/pages/venue/ticket/intake'
const MOST = 4

export function useTicketEntry(ids: () => BrandIds & { name: string }) {
  const entry = shallowRef(NO_ENTRY)
  const isLoggedIn = ref(false)
  const balance = shallowRef<TicketBalance>()
  const products = shallowRef(NO_PRODUCTS)

  async function load(): Promise<void> {
    isLoggedIn.value = !!getAccessToken()
    const { brandId, homepageId } = ids()
    const query = { ...(brandId && { brand_id: brandId, merchant_id: brandId }), ...(homepageId && { homepage_id: homepageId }) }
    entry.value = brandId || homepageId ? await ticketApi.getTicketEntry(query).then(readTicketEntry, () => NO_ENTRY) : NO_ENTRY
    const { enabled, merchantId } = entry.value
    const [found, ownBalance] = await Promise.all([
      loadTicketProducts(enabled ? merchantId || ids().brandId : 0, MOST),
      enabled && isLoggedIn.value ? ticketApi.getTicketBalance().catch(() => void hushFailure()) : undefined,
    ])
    products.value = found
    balance.value = ownBalance
  }

  /** The way to the page for tickets, with what is known here. */
  const query = computed(() => {
    const { brandId, merchantId, storeId } = entry.value
    const ownIds = ids()
    return { brand_id: brandId || ownIds.brandId, merchant_id: merchantId || ownIds.brandId, store_id: storeId || undefined }
  })

  function open(): void {
    if (!entry.value.enabled) return
    if (getAccessToken()) void openPage(pageUrl(INTAKE_PAGE, { ...query.value, title: ids().name }))
    else void openLogin()
  }
  const openRules = () => openPage(pageUrl('/pages/venue/ticket/rules', query.value))

  return { entry, isLoggedIn, balance, products, load, open, openRules }
}
