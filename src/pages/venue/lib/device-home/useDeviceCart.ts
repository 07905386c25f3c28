/** What the member takes from the machine or from the brand's shop, and what becomes of it. */
import { computed, reactive, ref, watch, type Ref } from 'vue'
import { exchangeApi } from '@/api/modules/exchange'
import { deviceOrderApi } from '@/api/modules/popup-store'
import { userApi, type AddressRecord } from '@/api/modules/user'
import { bodyOf } from '@/api/helpers'
import { useAction } from '@/composables/useAction'
import { useAddressPicker } from '@/composables/useAddressPicker'
import { useOfferedEggs } from '@/composables/useOfferedEggs'
import { onMemberLeft, onSessionChanged } from '@/composables/useSessionChange'
import { useUserStore } from '@/stores/user'
import { showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { NO_ADDRESS, orderAddress } from '@/subjects/orders/order-address'
import { hushFailure } from '@/utils/request/failure-words'
import { isUnanswered, requestKeys } from '@/utils/request-key'
import type { DeviceHomeProduct, DeviceMode } from './product'

const say = textsOf('deviceHomePage')

interface Shop {
  deviceId: Ref<number>
  brandId: Ref<number>
  mode: Ref<DeviceMode>
  /** All that is shown, each thing once. */
  products: Ref<DeviceHomeProduct[]>
  /** After a refused order: others may have emptied the machine. */
  reread: () => unknown
}

export function useDeviceCart({ deviceId, brandId, mode, products, reread }: Shop) {
  const user = useUserStore()
  const quantities = reactive(new Map<string, number>())
  const isOpen = ref(false)
  watch(mode, () => quantities.clear())

  const quantityOf = ({ key }: DeviceHomeProduct) => quantities.get(key) ?? 0
  watch(products, () => {
    // Others may have taken some since they were chosen. An order whose answer got lost may have done so itself: it is sent again as it was.
    if (!isUnanswered()) for (const product of products.value) quantities.set(product.key, Math.min(quantityOf(product), product.most))
  })
  const items = computed(() =>
    products.value.flatMap((product) => {
      const quantity = quantityOf(product)
      return quantity ? [{ ...product, quantity }] : []
    }),
  )
  const count = computed(() => items.value.reduce((sum, { quantity }) => sum + quantity, 0))
  watch(count, (pieces) => {
    if (!pieces) isOpen.value = false
  })
  const sumOf = (part: 'points' | 'cash') => items.value.reduce((sum, item) => sum + item[part] * item.quantity, 0)
  const points = computed(() => sumOf('points'))
  const linesOf = () => items.value.map(({ goodsId, quantity }) => ({ firm_product_id: goodsId, goods_id: goodsId, quantity }))
  const { eggs, order } = useOfferedEggs(() => user.integralBalance, linesOf)
  /** Eggs that the member lacks. A visitor's are not known yet. */
  const missing = computed(() => (user.isLoggedIn ? Math.max(0, points.value - eggs.value) : 0))
  /** At the machine money stands in for them. */
  const bill = computed(() => {
    const toppedUp = mode.value === 'pickup' ? missing.value : 0
    return { points: points.value - toppedUp, cash: Math.round(sumOf('cash') * 100 + toppedUp) / 100 }
  })

  const address = ref({ ...NO_ADDRESS })
  const picker = useAddressPicker(takeAddress, { current: () => address.value.id })
  function takeAddress(record: AddressRecord): void {
    if (record.id) address.value = orderAddress(record)
  }
  async function loadAddress(): Promise<void> {
    if (!user.isLoggedIn || address.value.id) return
    const found = bodyOf(await userApi.getDefaultAddress().catch(() => void hushFailure())) as AddressRecord
    if (!address.value.id) takeAddress(found)
  }
  onMemberLeft(() => (address.value = { ...NO_ADDRESS }))
  onSessionChanged(loadAddress)

  function add(product: DeviceHomeProduct): void {
    if (product.stock <= 0) return
    if (product.hasChoices) return void openPage(pageUrl('/pages/exchange/detail', { id: product.id, source: product.source }))
    const { most: n, stock } = product
    if (quantityOf(product) >= n) return showToast(n < stock ? t(n ? 'parts.atMost' : 'parts.hadAll', { n }) : say('noMore', { n }))
    quantities.set(product.key, quantityOf(product) + 1)
    showToast(say('added'))
  }
  const step = (product: DeviceHomeProduct, by: number) =>
    quantities.set(product.key, Math.min(Math.max(1, product.most), Math.max(1, (quantityOf(product) || 1) + by)))
  const remove = ({ key }: DeviceHomeProduct) => void quantities.delete(key)

  function openCart(): void {
    if (count.value) isOpen.value = true
    else showToast(say('emptyCart'))
  }

  const submitText = computed(() => {
    if (submitting.value) return say('submitting')
    if (mode.value === 'express') return say(address.value.id ? 'submitExpress' : 'addressFirst')
    return say(missing.value ? 'submitTopUp' : 'submitPickup')
  })

  const { busy: submitting, run: submit } = useAction(
    async () => {
      if (!items.value.length) return
      if (!user.isLoggedIn) return void openLogin()
      await (mode.value === 'express' ? sendHome() : takeHere())
    },
    { unsaid: 'deviceHomePage.notOrdered', reread },
  )

  let once = requestKeys()
  async function takeHere(): Promise<void> {
    const lines = linesOf()
    const answer = await order(() =>
      deviceOrderApi.createDeviceOrder({
        ...once({ device_id: deviceId.value, ...(lines.length > 1 ? { items: lines } : lines[0]!), scene: 'device' }),
        payment_mode: missing.value ? 'topup' : 'full_points_cash',
      }),
    )
    const { order_id, id } = bodyOf(answer)
    if (!order_id && !id) return showToast(say('orderFailed'))
    once = requestKeys()
    quantities.clear()
    user.getIntegralBalance().catch(() => {})
    await openPage(pageUrl('/pages/trade/popup-store/pickup', { orderId: order_id || id }), { missing: say('ordered') })
  }

  /** The checkout takes one thing; several meet in the cart of the brands' shops, which holds nothing of the mall. */
  async function sendHome(): Promise<void> {
    if (!address.value.id) {
      showToast(say('addressFirst'))
      return void picker.open()
    }
    const [first, ...others] = items.value
    if (!first?.systemProductId) return showToast(say('notSent'))
    if (others.length && items.value.every(({ source }) => source === 'merchant')) {
      for (const item of items.value) {
        await exchangeApi.addToBrandCart({ product_id: item.id, quantity: item.quantity })
        quantities.delete(item.key)
      }
      return void (await openPage(pageUrl('/pages/exchange/brand-cart', { address_id: address.value.id })))
    }
    const { lp } = first
    const url = pageUrl('/pages/trade/order/confirm', {
      productId: first.systemProductId,
      qty: first.quantity,
      source: first.source,
      brand_id: brandId.value || '',
      fulfillment: 'express',
      address_id: address.value.id,
      ...(lp.hasLevelPrice && {
        lp_points: lp.points,
        lp_cash: lp.cash,
        lp_retail: lp.retail,
        lp_ratio: lp.ratio,
        lp_rate: lp.eggRate || 100,
        lp_code: lp.levelCode,
      }),
    })
    if (!(await openPage(url, { missing: say('checkoutFailed') }))) return
    quantities.delete(first.key)
    isOpen.value = false
  }

  return {
    items,
    count,
    bill,
    missing,
    isOpen,
    address,
    picker,
    submitting,
    submitText,
    quantityOf,
    add,
    step,
    remove,
    openCart,
    loadAddress,
    submit,
  }
}
