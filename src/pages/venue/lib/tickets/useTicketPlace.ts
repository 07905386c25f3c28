/** The brand whose tickets are handed in: its words and rules, what its shop has, and what else there is to do. */
import { reactive, ref, shallowRef } from 'vue'
import { extractList, orRefused, readPagination } from '@/api/helpers'
import { brandApi } from '@/api/modules/brand'
import { ticketApi } from '@/api/modules/ticket'
import { numberOf } from '@/utils/fields'
import { loadTicketProducts, NO_ENTRY, NO_PRODUCTS, readTicketEntry } from './entry'

const MOST = 3
/** Not every server says how many there are: then those of a page count. */
const TASKS = 30

export function useTicketPlace() {
  const place = reactive({ title: '', storeId: 0, storeName: '', brandId: 0, merchantId: 0, staffKey: '' })
  const entry = shallowRef(NO_ENTRY)
  const products = shallowRef(NO_PRODUCTS)
  const openTasks = ref(0)

  async function open(query: Record<string, string | undefined>): Promise<void> {
    Object.assign(place, {
      title: query.title ?? '',
      storeId: numberOf(query.store_id),
      storeName: query.store_name ?? '',
      brandId: numberOf(query.brand_id),
      merchantId: numberOf(query.merchant_id),
      staffKey: query.staff_key ?? '',
    })
    entry.value = await ticketApi
      .getTicketEntry({ merchant_id: 0, ...idsOf({ ...place, merchantId: place.merchantId || place.brandId }) })
      .then(readTicketEntry, () => NO_ENTRY)
    const { storeId, storeName, merchantId } = entry.value
    place.storeName ||= storeName
    place.storeId ||= storeId
    place.merchantId ||= Math.max(0, merchantId)
    await Promise.all([loadProducts(), countTasks()])
  }

  async function loadProducts(): Promise<void> {
    products.value = await loadTicketProducts(place.merchantId, MOST)
  }

  async function countTasks(): Promise<void> {
    const brandId = place.brandId || place.merchantId
    if (!brandId) return
    const query = { brand_id: brandId, status: 'available', page: 1, page_size: TASKS }
    const answer = await orRefused(brandApi.getBrandTasks(query)).catch(() => undefined)
    openTasks.value = readPagination(answer).total || extractList(answer).length
  }

  return { place, entry, products, openTasks, open }
}

/** What names a brand to the server; a 0 names none. */
export const idsOf = ({ brandId, merchantId }: { brandId: number; merchantId: number }) => ({
  ...(brandId && { brand_id: brandId }),
  ...(merchantId && { merchant_id: merchantId }),
})
