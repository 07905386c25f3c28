/** What is being bought: the product as the server has it now, in which variant, and how many pieces there can be. */
import { computed, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { exchangeApi, type ProductRecord } from '@/api/modules/exchange'
import { onSessionChanged } from '@/composables/useSessionChange'
import { availabilityParams, type AvailabilityParams } from '@/stores/city/availability'
import { readLevelPrice, readProduct, stockOf } from '@/subjects/orders/checkout-product'
import { mostPieces } from '@/subjects/products/product'
import type { Foreign } from '@/utils/fields'
import { isUnanswered } from '@/utils/request-key'

const MOST = 10

export function useGoods() {
  const productId = ref(0)
  const quantity = ref(1)
  const sku = ref({ name: '', key: '' })
  const record = shallowRef<Foreign<ProductRecord>>()
  const wished = ref({ isMerchant: false, isBenefit: false })
  const levelPrice = shallowRef<ReturnType<typeof readLevelPrice>>()
  let params: AvailabilityParams = { scene: 'checkout' }
  // The page before has worked it out for whoever was there then.
  onSessionChanged(() => {
    levelPrice.value = undefined
  })

  const info = computed(() => record.value && readProduct(record.value, levelPrice.value))
  // Brands ask for parcels: a link that names no shop must not hide that until the order is placed.
  const isMerchant = computed(() => wished.value.isMerchant || record.value?.source === 'merchant')
  const isBenefit = computed(() => wished.value.isBenefit || !!info.value?.isBenefit)
  /** Below 0 there is no limit, or more was sold than there is: then the server decides. */
  const stockLeft = () => Math.max(0, record.value ? stockOf(record.value, sku.value) : 0)
  const limit = computed(() => Math.min(MOST, stockLeft() || MOST, mostPieces(record.value)))

  function wish(query: Record<string, string>): void {
    productId.value = Number(query.productId || query.product_id) || 0
    quantity.value = Math.max(1, Math.trunc(Number(query.qty || query.quantity)) || 1)
    wished.value = { isMerchant: query.source === 'merchant', isBenefit: query.kind === 'benefit' }
    sku.value = { name: query.sku_name ?? '', key: query.sku_key ?? '' }
    levelPrice.value = readLevelPrice(query)
  }

  /** Whether it is still sold. */
  async function load(): Promise<boolean> {
    params = await availabilityParams('checkout')
    const answer = await orMissing<object>(
      isMerchant.value
        ? exchangeApi.getBrandProductDetail(productId.value, params)
        : exchangeApi.getProductDetail(productId.value, { ...params, source: 'integral' }),
      REFUSED.productGone,
    )
    const found: Foreign<ProductRecord> = bodyOf(answer)
    if (!found.id) return false
    record.value = found
    // Others have bought meanwhile, or the page before knew less of this variant. A cart may hold more than one can count up to here.
    // An order whose answer got lost may have taken pieces itself: with fewer, the next try would be a second order.
    if (!isUnanswered()) quantity.value = Math.min(quantity.value, stockLeft() || Infinity, mostPieces(found))
    return true
  }

  const fields = () => ({
    product_id: productId.value,
    quantity: quantity.value,
    product_source: isMerchant.value ? 'merchant' : 'integral',
    sku_name: sku.value.name,
    sku_key: sku.value.key,
  })

  return { productId, quantity, sku, record, info, isMerchant, isBenefit, limit, wish, load, fields, askedWith: () => params }
}
