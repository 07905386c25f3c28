/** Brands whose tickets are worth something invite to hand them in, and show what the coins could buy. */
import { ref, shallowRef } from 'vue'
import { bodyOf, extractList, readPagination } from '@/api/helpers'
import { ticketApi, type TicketEntry } from '@/api/modules/ticket'
import { getAccessToken } from '@/utils/auth'
import { numberIn, presentIn, textIn, type PlainRecord } from '@/utils/fields'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import type { BrandIds } from './useBrandLists'

export const INTAKE_PAGE = '/pages/venue/ticket/intake'
const MOST = 4

const isOn = (value: unknown) => value === true || (typeof value !== 'boolean' && Number(value) === 1)

function readEntry(answer: TicketEntry) {
  const fields = bodyOf<TicketEntry>(answer) as PlainRecord
  return {
    enabled: isOn(fields.enabled),
    title: textIn(fields, 'title'),
    desc: textIn(fields, 'desc'),
    descGuest: textIn(fields, 'desc_guest'),
    cta: textIn(fields, 'cta'),
    pill: textIn(fields, 'pill'),
    brandId: numberIn(fields, 'brand_id'),
    merchantId: numberIn(fields, 'merchant_id'),
    storeId: numberIn(fields, 'store_id'),
  }
}
const OFF = readEntry({ enabled: false })

const readProduct = (product: PlainRecord) => ({
  id: numberIn(product, 'id'),
  name: textIn(product, 'name', 'title'),
  integral: numberIn(product, 'integral', 'integral_price'),
  stock: presentIn(product, 'stock') === undefined ? null : numberIn(product, 'stock'),
  image: textIn(product, 'image'),
})

export function useTicketEntry(ids: () => BrandIds & { name: string }) {
  const entry = shallowRef(OFF)
  const isLoggedIn = ref(false)
  const products = shallowRef({ count: null as number | null, list: [] as ReturnType<typeof readProduct>[] })

  async function load(): Promise<void> {
    isLoggedIn.value = !!getAccessToken()
    const { brandId, homepageId } = ids()
    const query = { ...(brandId && { brand_id: brandId, merchant_id: brandId }), ...(homepageId && { homepage_id: homepageId }) }
    entry.value = brandId || homepageId ? await ticketApi.getTicketEntry(query).then(readEntry, () => OFF) : OFF
    await loadProducts()
  }

  async function loadProducts(): Promise<void> {
    const merchant = entry.value.merchantId || ids().brandId
    const answer =
      entry.value.enabled && merchant
        ? await ticketApi.getIntegralProducts({ merchant_id: merchant, limit: MOST, in_stock: 1 }).catch(() => undefined)
        : undefined
    products.value = {
      count: answer && (answer.total ?? answer.pagination) !== undefined ? readPagination(answer).total : null,
      list: extractList(answer).slice(0, MOST).map(readProduct),
    }
  }

  function open(): void {
    const { enabled, brandId, merchantId, storeId } = entry.value
    if (!enabled) return
    if (!getAccessToken()) return void openLogin()
    const own = ids()
    void openPage(
      pageUrl(INTAKE_PAGE, {
        brand_id: brandId || own.brandId,
        merchant_id: merchantId || own.brandId,
        store_id: storeId || undefined,
        title: own.name,
      }),
    )
  }

  return { entry, isLoggedIn, products, load, open }
}
