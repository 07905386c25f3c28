/** Ordering from the cart of the brands' shops: where it goes, one thing by the checkout, several of one shop at once. */
import { computed, shallowRef } from 'vue'
import { bodyOf } from '@/api/helpers'
import { exchangeApi, type CreatedOrder } from '@/api/modules/exchange'
import { userApi, type AddressRecord } from '@/api/modules/user'
import { onPageQuery } from '@/composables/onPageQuery'
import { useAction } from '@/composables/useAction'
import { findAddress, useAddressPicker } from '@/composables/useAddressPicker'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { onMemberLeft } from '@/composables/useSessionChange'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { textIn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { NO_ADDRESS, orderAddress } from '@/subjects/orders/order-address'
import { isRefusal } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { useCartRows, type BrandCartItem } from './useCartRows'

/** So that the word of success is read before the page changes. */
const PAY_AFTER_MS = 700

export function useBrandCart() {
  const rows = useCartRows()
  const { chosen } = rows
  const { record: home, open: readHome } = useRecord(async () => {
    const found = bodyOf(getAccessToken() ? await userApi.getDefaultAddress() : undefined)
    return found.id ? (found as AddressRecord) : undefined
  })
  const picked = shallowRef<AddressRecord>()
  const address = computed(() => {
    const record = picked.value ?? home.value
    return record ? orderAddress(record) : { ...NO_ADDRESS }
  })
  const picker = useAddressPicker(
    (record) => {
      picked.value = record
    },
    { current: () => address.value.id },
  )
  /** Whoever was sent here with several things has chosen where they go. */
  onPageQuery(async ({ address_id }) => {
    const found = address_id && (await findAddress(address_id).catch(() => undefined))
    if (found) picked.value ??= found
  })
  onMemberLeft(() => (picked.value = undefined))

  const { leave } = usePageTimers()
  const once = requestKeys()

  const open = () => Promise.all([rows.open(), readHome()])

  const checkoutOne = ({ product_id, quantity, sku_name, sku_key }: BrandCartItem) =>
    openPage(
      pageUrl('/pages/trade/order/confirm', {
        productId: product_id,
        qty: quantity,
        source: 'merchant',
        sku_name,
        sku_key,
        // Without one the checkout takes the usual address.
        address_id: picked.value?.id,
      }),
    )

  const { busy: isSubmitting, run: checkout } = useAction(
    async () => {
      const [first, ...others] = chosen.value
      if (!first) return showToast(t('brandCartPage.chooseFirst'))
      if (!others.length) return void checkoutOne(first)
      if (!address.value.receiver || !address.value.phone) {
        showToast(t('brandCartPage.addressFirst'))
        return void picker.open()
      }
      const ordered = chosen.value
      rows.ordering(ordered)
      // What has sold out or costs something else meanwhile shows on its row.
      const orderId = await orderTogether().catch((error: unknown) => {
        // Only the answer to a lost order is worth keeping its things for: what is refused is asked anew, from what lies there.
        if (isRefusal(error)) rows.ordering([])
        void rows.reload()
        throw error
      })
      // It may have been placed although the answer doesn't name it: its things have left the cart then.
      if (!orderId) return void rows.reload()
      const payment = pageUrl('/pages/trade/payment/confirm', { order_id: orderId, order_type: 'merchant' })
      await leave(() => openPage(payment), PAY_AFTER_MS, { must: true })
      rows.drop(ordered)
    },
    { unsaid: 'brandCartPage.tryAgain' },
  )

  async function orderTogether(): Promise<number | undefined> {
    const wish = {
      items: chosen.value.map(({ product_id, quantity, sku_name, sku_key }) => ({
        product_id,
        quantity: Number(quantity) || 1,
        sku_name: sku_name || '',
        sku_key: sku_key || '',
      })),
      cart_ids: chosen.value.map(({ cart_id }) => cart_id).join(','),
      use_points: rows.points.value,
      cash_amount: rows.cash.value,
      receiver_name: address.value.receiver,
      receiver_phone: address.value.phone,
      receiver_address: address.value.fullAddress,
      payment_method: 'wechat',
    }
    // An order takes its things out of the cart, where nothing could be changed after it. Of a refused number the member has been told.
    if (!(await rows.sent())) return undefined
    const answer = await exchangeApi.createBrandOrderBatch(once(wish))
    const { order_id, id, message } = bodyOf(answer) as Partial<CreatedOrder> & { id?: number }
    const orderId = order_id || id
    showToast(orderId ? t('brandCartPage.ordered') : message || textIn(answer, 'message') || t('brandCartPage.orderFailed'), {
      done: !!orderId,
    })
    return orderId
  }

  return { rows, address, picker, isSubmitting, open, checkoutOne, checkout }
}
