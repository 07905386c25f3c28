/** How an order reaches the member: by which way, from which shop or machine, by which carrier, to which address. */
import { computed, ref, shallowRef } from 'vue'
import type { TextKey } from '@/utils/i18n'
import { bodyOf } from '@/api/helpers'
import type { ProductRecord } from '@/api/modules/exchange'
import { userApi, type AddressRecord } from '@/api/modules/user'
import { findAddress, useAddressPicker } from '@/composables/useAddressPicker'
import type { ShippingTemplate } from '@/subjects/orders/pricing'
import type { Foreign } from '@/utils/fields'
import { NO_ADDRESS, orderAddress } from '@/subjects/orders/order-address'
import { firstMethod, isSent, isStoreMethod, normalizeMethod, offeredMethods, placesOf } from './methods'

export interface DeliveryOrder {
  isMerchant: boolean
  isBenefit: boolean
  templates: ShippingTemplate[]
  defaultTemplateId: number
}

export function useDelivery(order: () => DeliveryOrder) {
  const methods = ref<string[]>([])
  const method = ref('')
  const stores = shallowRef<ReturnType<typeof placesOf>>([])
  const devices = shallowRef<ReturnType<typeof placesOf>>([])
  const storeId = ref(0)
  const deviceId = ref(0)
  const templateId = ref(0)
  const address = ref({ ...NO_ADDRESS })
  let [wishedMethod, wishedAddress] = ['', 0]

  const picker = useAddressPicker(takeAddress, { current: () => address.value.id })
  const template = computed(() => order().templates.find(({ id }) => id === templateId.value))
  const needsAddress = computed(() => !order().isBenefit && isSent(method.value))
  /** What comes online needs none, unless the shop offers some for it all the same. */
  const needsCarrier = computed(() => {
    const { isMerchant, isBenefit, templates } = order()
    return isMerchant && method.value === 'express' && (!isBenefit || templates.length > 0)
  })

  function wish(query: Record<string, string>): void {
    wishedMethod = normalizeMethod(query.fulfillment || query.fulfillment_type)
    wishedAddress = Number(query.address_id || query.addressId) || 0
  }

  /** What the product can be had by now, and the likeliest of it unless another way was chosen and is still there. */
  function offer(record: Foreign<ProductRecord>): void {
    stores.value = placesOf(record, 'store_pickup')
    devices.value = placesOf(record, 'device_pickup')
    methods.value = offeredMethods(record)
    if (methods.value.includes(method.value)) return
    const { templates, defaultTemplateId } = order()
    templateId.value = defaultTemplateId || (templates.find(({ is_default }) => is_default === 1) ?? templates[0])?.id || 0
    chooseMethod(firstMethod(methods.value, wishedMethod, { stores: stores.value.length > 0, devices: devices.value.length > 0 }))
  }

  function chooseMethod(next: string): void {
    method.value = next
    storeId.value = isStoreMethod(next) ? ((stores.value.find(({ paused }) => !paused) ?? stores.value[0])?.id ?? 0) : 0
    deviceId.value = next === 'device_pickup' ? (devices.value[0]?.id ?? 0) : 0
  }

  function takeAddress(record?: AddressRecord): void {
    address.value = record?.id ? orderAddress(record) : { ...NO_ADDRESS }
  }

  async function loadAddress(): Promise<void> {
    const before = address.value
    const chosen = before.id || wishedAddress
    const found = chosen ? await findAddress(chosen).catch(() => null) : undefined
    // One that can't be read just now stays: the parcel must not go elsewhere. Whoever has none yet chooses one here.
    if (found === null && before.id) return
    const record = found ?? (await userApi.getDefaultAddress().catch(() => undefined))
    // Another may have been chosen meanwhile.
    if (address.value === before) takeAddress(bodyOf(record) as AddressRecord)
  }

  /** The text that says what is still to be chosen. */
  function missing(): TextKey | undefined {
    if (needsAddress.value && !(address.value.receiver && address.value.phone)) return 'orderConfirmPage.selectAddressFirst'
    if (needsCarrier.value && !templateId.value) return 'orderConfirmPage.chooseCarrier'
    if (isStoreMethod(method.value)) {
      const store = stores.value.find(({ id }) => id === storeId.value)
      if (!store?.id) return `orderConfirmPage.${method.value === 'store_consume' ? 'chooseConsumeStore' : 'choosePickupStore'}`
      if (store.paused) return 'place.paused'
    }
    return method.value === 'device_pickup' && !deviceId.value ? 'orderConfirmPage.chooseDevice' : undefined
  }

  const fields = () => ({
    fulfillment_type: method.value,
    fulfillment_method: method.value,
    ...(isStoreMethod(method.value) && { pickup_store_id: storeId.value }),
    ...(method.value === 'device_pickup' && { pickup_device_id: deviceId.value }),
    ...(needsAddress.value && {
      address_id: address.value.id,
      receiver_name: address.value.receiver,
      receiver_phone: address.value.phone,
      receiver_address: address.value.fullAddress,
    }),
    ...(needsCarrier.value && { shipping_template_id: Number(templateId.value) }),
  })

  return {
    methods,
    method,
    stores,
    devices,
    storeId,
    deviceId,
    templateId,
    template,
    address,
    needsAddress,
    picker,
    wish,
    offer,
    chooseMethod,
    loadAddress,
    forgetAddress: () => takeAddress(),
    missing,
    fields,
  }
}
