/** An order before it is placed: what, where to, and how it is paid. */
import { computed, ref, shallowRef, watch } from 'vue'
import { isRefused, REFUSED } from '@/api/codes'
import { bodyOf } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import { requestSubscribeConsent, SUBSCRIBE_SCENES } from '@/api/modules/subscribe'
import { userApi, type AddressRecord } from '@/api/modules/user'
import type { GoldEggAccount } from '@/api/modules/points'
import { useAddressPicker } from '@/composables/useAddressPicker'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { usePageTimers } from '@/composables/usePageTimers'
import { onSessionChanged } from '@/composables/useSessionChange'
import { availabilityParams, type AvailabilityParams } from '@/stores/city/availability'
import { showToast } from '@/utils/dialog'
import type { PlainRecord } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBack, openPage, pageUrl } from '@/utils/navigation'
import { NO_ADDRESS, orderAddress } from '@/utils/order-address'
import { requestKeys } from '@/utils/request-key'
import { firstMethod, isSent, isStoreMethod, normalizeMethod, offeredMethods, placesOf } from './methods'
import { priceCheckout, sentMode, shippingFee, type PaymentMode } from './pricing'
import { readLevelPrice, readProduct } from './product'
import { useCheckoutCoupons } from './useCheckoutCoupons'

const MOST = 10
/** The product is not sold any more. */

export function useCheckout() {
  const isLoading = ref(true)
  const isSubmitting = ref(false)
  const isGone = ref(false)
  const productId = ref(0)
  const quantity = ref(1)
  const isMerchant = ref(false)
  const isBenefit = ref(false)
  const sku = ref({ name: '', key: '' })
  const info = shallowRef<ReturnType<typeof readProduct>>()
  const methods = ref(['express'])
  const method = ref('express')
  const stores = shallowRef<ReturnType<typeof placesOf>>([])
  const devices = shallowRef<ReturnType<typeof placesOf>>([])
  const storeId = ref(0)
  const deviceId = ref(0)
  const templateId = ref(0)
  const address = ref({ ...NO_ADDRESS })
  const balance = ref<number>()
  const mode = ref<PaymentMode>('standard')
  const remark = ref('')
  let params: AvailabilityParams = { scene: 'checkout' }
  let wishedMethod = ''
  let addressId = 0
  let wishedCoupon = 0
  let levelPrice: ReturnType<typeof readLevelPrice>

  const { later } = usePageTimers()
  const once = requestKeys()
  const watchdog = useLoadTimeout({
    onTimeout: () => {
      isLoading.value = false
    },
  })
  const picker = useAddressPicker(takeAddress)

  const { coupon, couponId, wishCoupon, checkCoupon, ...couponChoice } = useCheckoutCoupons(() => ({
    amount: bill.value!.goodsCash,
    product_id: productId.value,
  }))
  const template = computed(() => info.value?.templates.find(({ id }) => id === templateId.value))
  const priced = computed(() =>
    info.value && balance.value !== undefined
      ? {
          product: info.value.product,
          quantity: quantity.value,
          rate: info.value.rate,
          balance: balance.value,
          hasLevelPrice: info.value.hasLevelPrice,
          coupon: coupon.value,
          mode: mode.value,
          isMerchant: isMerchant.value,
          method: method.value,
          template: template.value,
        }
      : undefined,
  )
  /** Not before the member's eggs are known: they decide what is offered. */
  const bill = computed(() => priced.value && priceCheckout(priced.value))
  const carriers = computed(() =>
    isMerchant.value && method.value === 'express' && bill.value
      ? info.value!.templates.map((way) => ({ ...way, fee: shippingFee({ ...priced.value!, template: way }, bill.value!.cashPayable) }))
      : [],
  )
  const needsAddress = computed(() => !isBenefit.value && isSent(method.value))
  const hasAddress = computed(() => !!address.value.receiver && !!address.value.phone)
  const limit = computed(() => (info.value && info.value.product.stock > 0 ? Math.min(MOST, info.value.product.stock) : MOST))

  // More pieces may need more eggs than the member has, and other coupons fit them.
  watch(
    () => bill.value?.options[0]!.mode,
    (first) => {
      if (first && mode.value !== 'cash') mode.value = first
    },
  )
  watch(quantity, checkCoupon)
  onSessionChanged(() => {
    // The page before has worked it out for whoever was there then.
    levelPrice = undefined
    balance.value = undefined
    if (productId.value) void load()
  })

  function takeAddress(record?: AddressRecord | null) {
    if (record?.id) address.value = orderAddress(record)
  }

  function open(query: Record<string, string>): void {
    productId.value = Number(query.productId || query.product_id) || 0
    if (!productId.value) {
      isLoading.value = false
      showToast(t('orderConfirmPage.paramMissing'))
      later(800, goBack)
      return
    }
    quantity.value = Math.max(1, Math.trunc(Number(query.qty || query.quantity)) || 1)
    isMerchant.value = query.source === 'merchant'
    isBenefit.value = query.kind === 'benefit'
    sku.value = { name: query.sku_name ?? '', key: query.sku_key ?? '' }
    wishedMethod = normalizeMethod(query.fulfillment || query.fulfillment_type)
    addressId = Number(query.address_id || query.addressId) || 0
    wishedCoupon = Number(query.coupon_id) || 0
    levelPrice = readLevelPrice(query)
    void load()
  }

  async function load(): Promise<void> {
    isLoading.value = true
    watchdog.arm()
    try {
      params = await availabilityParams('checkout')
      const answer = await (isMerchant.value
        ? exchangeApi.getBrandProductDetail(productId.value, params)
        : exchangeApi.getProductDetail(productId.value, { ...params, source: 'integral' }))
      const record = bodyOf(answer) as PlainRecord
      if (record.id) take(record)
    } catch (error) {
      logger.warn('结算商品加载失败:', error)
      isGone.value = isRefused(error, REFUSED.productGone)
      showToast(t(isGone.value ? 'exchangeDetailPage.notFound' : 'orderConfirmPage.productLoadFailed'))
    }
    if (info.value) await loadMember().catch((error) => logger.warn('结算账户加载失败:', error))
    isLoading.value = false
    watchdog.clear()
    if (bill.value && wishedCoupon) await wishCoupon(wishedCoupon)
  }

  function take(record: PlainRecord) {
    const isFirst = !info.value
    // Brands ask for parcels: a link that names no shop must not hide that until the order is placed.
    isMerchant.value ||= record.source === 'merchant'
    info.value = readProduct(record, levelPrice)
    isBenefit.value ||= info.value.isBenefit
    // A login brings other prices, and leaves what was chosen.
    if (!isFirst) return
    stores.value = placesOf(record, 'store_pickup')
    devices.value = placesOf(record, 'device_pickup')
    methods.value = offeredMethods(record)
    const { templates, defaultTemplateId } = info.value
    templateId.value = defaultTemplateId || (templates.find(({ is_default }) => is_default === 1) ?? templates[0])?.id || 0
    chooseMethod(firstMethod(methods.value, wishedMethod, { stores: stores.value.length > 0, devices: devices.value.length > 0 }))
  }

  function chooseMethod(next: string) {
    method.value = next
    storeId.value = isStoreMethod(next) ? (stores.value[0]?.id ?? 0) : 0
    deviceId.value = next === 'device_pickup' ? (devices.value[0]?.id ?? 0) : 0
  }

  /** Both or nothing: without the eggs or the address of the member the order would be another one. */
  async function loadMember(): Promise<void> {
    const [account, home] = await Promise.all([userApi.getUserBalance(), isBenefit.value ? undefined : readAddress()])
    const { available_integral, available, points } = bodyOf(account) as Partial<GoldEggAccount> & { available?: number; points?: number }
    takeAddress(home)
    balance.value = Number(available_integral ?? available ?? points) || 0
  }

  async function readAddress(): Promise<AddressRecord | undefined> {
    const chosen = address.value.id || addressId
    const answer = chosen ? await userApi.getAddressDetail(chosen).catch(userApi.getDefaultAddress) : await userApi.getDefaultAddress()
    return answer ? (bodyOf(answer) as AddressRecord) : undefined
  }

  /** What is still missing, told to the member; true when the order can go. */
  function isComplete(): boolean {
    const problems: [missing: boolean, name: string][] = [
      [isMerchant.value && method.value === 'express' && !templateId.value, 'chooseCarrier'],
      [isStoreMethod(method.value) && !storeId.value, method.value === 'store_consume' ? 'chooseConsumeStore' : 'choosePickupStore'],
      [method.value === 'device_pickup' && !deviceId.value, 'chooseDevice'],
    ]
    if (needsAddress.value && !hasAddress.value) {
      showToast(t('orderConfirmPage.selectAddressFirst'))
      later(300, () => void picker.open())
      return false
    }
    const problem = problems.find(([missing]) => missing)
    if (problem) showToast(t(`orderConfirmPage.${problem[1]}`))
    return !problem
  }

  function orderBody() {
    return {
      product_id: productId.value,
      quantity: quantity.value,
      product_source: isMerchant.value ? 'merchant' : 'integral',
      remark: remark.value.trim(),
      coupon_id: couponId.value,
      payment_method: 'wechat',
      sku_name: sku.value.name,
      sku_key: sku.value.key,
      use_points: bill.value!.eggsUsed,
      payment_mode: sentMode(mode.value),
      fulfillment_type: method.value,
      fulfillment_method: method.value,
      ...params,
      ...(isStoreMethod(method.value) && { pickup_store_id: storeId.value }),
      ...(method.value === 'device_pickup' && { pickup_device_id: deviceId.value }),
      ...(needsAddress.value && {
        address_id: address.value.id,
        receiver_name: address.value.receiver,
        receiver_phone: address.value.phone,
        receiver_address: address.value.fullAddress,
      }),
      ...(isMerchant.value && method.value === 'express' && { shipping_template_id: Number(templateId.value) }),
    }
  }

  async function submit(): Promise<void> {
    await requestSubscribeConsent(SUBSCRIBE_SCENES.ORDER_PAY).catch(() => {})
    if (isSubmitting.value || !info.value || !isComplete()) return
    isSubmitting.value = true
    try {
      const answer = await (isMerchant.value ? exchangeApi.createBrandOrder : exchangeApi.exchangeProduct)(once(orderBody()))
      const { order_id, id } = bodyOf(answer) as { order_id?: number; id?: number }
      const orderId = order_id || id
      if (!orderId) throw new Error(t('orderConfirmPage.submitFailed'))
      showToast(t('orderConfirmPage.orderCreated'), { done: true })
      const isFetched = isStoreMethod(method.value) || method.value === 'device_pickup'
      const url = pageUrl('/pages/trade/payment/confirm', {
        order_id: orderId,
        order_type: isMerchant.value && 'merchant',
        kind: isBenefit.value && 'benefit',
        fulfillment: isFetched && method.value,
      })
      // The button stays busy until the page has gone: a second order would cost a second time.
      later(150, async () => {
        isSubmitting.value = await openPage(url, { replace: true })
      })
    } catch (error) {
      isSubmitting.value = false
      showToast((error as Error).message || t('orderConfirmPage.submitFailedRetry'))
    }
  }

  return {
    isLoading,
    isSubmitting,
    isGone,
    productId,
    quantity,
    isMerchant,
    isBenefit,
    sku,
    info,
    methods,
    method,
    stores,
    devices,
    storeId,
    deviceId,
    templateId,
    template,
    carriers,
    address,
    balance,
    mode,
    remark,
    coupon,
    couponId,
    ...couponChoice,
    bill,
    needsAddress,
    limit,
    picker,
    open,
    load,
    chooseMethod,
    submit,
  }
}
