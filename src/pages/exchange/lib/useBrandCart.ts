/** The cart of the brands' shops: what is chosen of it, how many, where it goes, and ordering it. */
import { computed, reactive, ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { exchangeApi, type BrandCartRow, type CreatedOrder } from '@/api/modules/exchange'
import { userApi, type AddressRecord } from '@/api/modules/user'
import { useAddressPicker } from '@/composables/useAddressPicker'
import { computeLevelPrice, getMemberLevelContext, type LevelPrice } from '@/composables/useLevelPrice'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { usePageTimers } from '@/composables/usePageTimers'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { openPage, pageUrl } from '@/utils/navigation'
import { NO_ADDRESS, orderAddress } from '@/utils/order-address'
import { requestKeys } from '@/utils/request-key'

export interface BrandCartItem extends BrandCartRow {
  merchant_id?: number
  brand_name?: string
  lp: LevelPrice
}

/** So that the word of success is read before the page changes. */
const PAY_AFTER_MS = 700

const withPrice = (row: Omit<BrandCartItem, 'lp'>): BrandCartItem => ({
  ...row,
  lp: computeLevelPrice(row, { ...getMemberLevelContext(), points: row.integral_price, cash: row.cash_price }),
})

const reasonOf = (error: unknown) => (error as Error | undefined)?.message

export function useBrandCart() {
  const items = ref<BrandCartItem[]>([])
  /** What the member unticked stays so; what is new is ticked. */
  const selected = reactive<Record<number, boolean>>({})
  const address = ref({ ...NO_ADDRESS })
  const isLoading = ref(true)
  /** Nothing came yet, or the cart is known to be empty. */
  const isKnown = ref(false)
  const isSubmitting = ref(false)
  const changing = reactive(new Set<number>())
  let hasPickedAddress = false
  let loads = 0

  const { later } = usePageTimers()
  const once = requestKeys()
  const watchdog = useLoadTimeout({
    onTimeout: () => {
      isLoading.value = false
    },
  })
  const picker = useAddressPicker((record) => {
    address.value = orderAddress(record)
    hasPickedAddress = true
  })

  const chosen = computed(() => items.value.filter(({ cart_id }) => selected[cart_id]))
  const sum = (valueOf: (item: BrandCartItem) => number) =>
    chosen.value.reduce((total, item) => total + valueOf(item) * (Number(item.quantity) || 0), 0)
  const count = computed(() => sum(() => 1))
  const points = computed(() => sum(({ lp, integral_price }) => (lp.hasLevelPrice ? lp.points : integral_price)))
  const cash = computed(() => Math.round(sum(({ lp, cash_price }) => (lp.hasLevelPrice ? lp.cash : cash_price)) * 100) / 100)

  async function load(): Promise<void> {
    const current = ++loads
    if (!getAccessToken()) {
      forget()
      isLoading.value = false
      return
    }
    isLoading.value = true
    watchdog.arm()
    try {
      const { list } = bodyOf(await exchangeApi.getBrandCart({}))
      if (current !== loads) return
      items.value = (Array.isArray(list) ? list : []).map(withPrice)
      items.value.forEach(({ cart_id }) => {
        selected[cart_id] ??= true
      })
      isKnown.value = true
    } catch (error) {
      logger.error('品牌购物车加载失败:', error)
    } finally {
      if (current === loads) {
        isLoading.value = false
        watchdog.clear()
      }
    }
  }

  async function loadAddress(): Promise<void> {
    if (hasPickedAddress || !getAccessToken()) return
    const answer = await userApi.getDefaultAddress().catch(() => undefined)
    const record = bodyOf(answer) as Partial<AddressRecord>
    if (record.id && !hasPickedAddress) address.value = orderAddress(record as AddressRecord)
  }

  function show(): Promise<unknown> {
    picker.cancelPending()
    return Promise.all([load(), loadAddress()])
  }

  /** The rows and the address of who was logged in before are nobody else's. */
  function forget(): void {
    items.value = []
    address.value = { ...NO_ADDRESS }
    isKnown.value = hasPickedAddress = false
  }

  const toggle = ({ cart_id }: BrandCartItem) => {
    selected[cart_id] = !selected[cart_id]
  }

  async function change(item: BrandCartItem, by: 1 | -1): Promise<void> {
    const quantity = (Number(item.quantity) || 1) + by
    const stock = Number(item.stock) || 0
    if (quantity < 1) return
    // Fewer is always possible, also when little is left.
    if (quantity > stock && quantity > item.quantity)
      return showToast(stock ? t('brandCartPage.left', { n: stock }) : t('brandCartPage.soldOut'))
    if (changing.has(item.cart_id)) return
    changing.add(item.cart_id)
    try {
      await exchangeApi.updateBrandCart(item.cart_id, { quantity })
      // A reload may have replaced the row meanwhile.
      const row = items.value.find(({ cart_id }) => cart_id === item.cart_id)
      if (row) row.quantity = quantity
    } catch (error) {
      showToast(reasonOf(error) || t('brandCartPage.changeFailed'))
    }
    changing.delete(item.cart_id)
  }

  async function remove({ cart_id }: BrandCartItem): Promise<void> {
    if (
      !(await confirmDialog({
        title: t('brandCartPage.removeTitle'),
        note: t('brandCartPage.removeNote'),
        yes: t('brandCartPage.remove'),
        no: t('brandCartPage.keep'),
        danger: true,
      }))
    )
      return
    try {
      await exchangeApi.removeBrandCart(cart_id)
      delete selected[cart_id]
      await load()
    } catch {
      showToast(t('brandCartPage.removeFailed'))
    }
  }

  function checkoutOne({ product_id, quantity, sku_name, sku_key }: BrandCartItem) {
    return openPage(pageUrl('/pages/trade/order/confirm', { productId: product_id, qty: quantity, source: 'merchant', sku_name, sku_key }))
  }

  async function checkout(): Promise<unknown> {
    const [first, ...others] = chosen.value
    if (!first) return showToast(t('brandCartPage.chooseFirst'))
    if (!others.length) return checkoutOne(first)
    if (isSubmitting.value) return
    if (!address.value.receiver || !address.value.phone) {
      showToast(t('brandCartPage.addressFirst'))
      return picker.open()
    }
    if (others.some(({ merchant_id }) => (Number(merchant_id) || 0) !== (Number(first.merchant_id) || 0)))
      return showToast(t('brandCartPage.oneShop'))
    return orderTogether()
  }

  async function orderTogether(): Promise<void> {
    isSubmitting.value = true
    try {
      const answer = await exchangeApi.createBrandOrderBatch(
        once({
          items: chosen.value.map(({ product_id, quantity, sku_name, sku_key }) => ({
            product_id,
            quantity: Number(quantity) || 1,
            sku_name: sku_name || '',
            sku_key: sku_key || '',
          })),
          cart_ids: chosen.value.map(({ cart_id }) => cart_id).join(','),
          receiver_name: address.value.receiver,
          receiver_phone: address.value.phone,
          receiver_address: address.value.fullAddress,
          payment_method: 'wechat',
        }),
      )
      const { order_id, id, message } = bodyOf(answer) as Partial<CreatedOrder> & { id?: number }
      if (!(order_id || id)) throw new Error(message || t('brandCartPage.orderFailed'))
      showToast(t('brandCartPage.ordered'), { done: true })
      // Until the page has gone, a second tap would order what is no longer in the cart.
      later(PAY_AFTER_MS, async () => {
        await openPage(pageUrl('/pages/trade/payment/confirm', { order_id: order_id || id, order_type: 'merchant' }))
        isSubmitting.value = false
      })
    } catch (error) {
      isSubmitting.value = false
      showToast(reasonOf(error) || t('brandCartPage.orderFailedRetry'))
      // What has sold out meanwhile shows on its row.
      void load()
    }
  }

  return {
    items,
    selected,
    address,
    isLoading,
    isKnown,
    isSubmitting,
    changing,
    count,
    points,
    cash,
    picker,
    show,
    load,
    forget,
    toggle,
    change,
    remove,
    checkoutOne,
    checkout,
  }
}
