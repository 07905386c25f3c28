/** The shop of one machine: what it holds, what the brand sends by post, and how far it is. */
import { computed, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import { brandApi } from '@/api/modules/brand'
import { deviceApi, type VendingDeviceRecord } from '@/api/modules/device'
import { deviceOrderApi, type DeviceGoodsList } from '@/api/modules/popup-store'
import { usePagedList } from '@/composables/usePagedList'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { useUserStore } from '@/stores/user'
import { isSent } from '@/subjects/products/product'
import { showToast } from '@/utils/dialog'
import { numberIn, rowsOf, textIn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { getLocationCompat, type Coordinates } from '@/utils/location'
import { goBack } from '@/utils/navigation'
import { hasFullPages } from '../lists/brand-product'
import {
  categoryTabs,
  distanceText,
  isInCategory,
  marketingText,
  toExpressProduct,
  toPickupProduct,
  type DeviceHomeProduct,
  type DeviceMode,
} from './product'
import { useDeviceCart } from './useDeviceCart'

function goodsIn(answer?: DeviceGoodsList): DeviceHomeProduct[] {
  const { products, list } = bodyOf(answer)
  return rowsOf(products ?? list)
    .filter(({ goods_id, system_product_id }) => goods_id || system_product_id)
    .map(toPickupProduct)
}

export function useDeviceHome() {
  const user = useUserStore()
  const deviceId = ref(0)
  const brandId = ref(0)
  const homepageId = ref(0)
  const mode = ref<DeviceMode>('pickup')
  const category = ref(0)
  /** Nothing until the answer is there: the tabs wait for their names. */
  const names = shallowRef<Map<number, string>>()
  const place = shallowRef<Coordinates>()
  const { later } = usePageTimers()

  const {
    record: device,
    state,
    open: readDevice,
  } = useRecord(
    async (id: number) => {
      const answer = await orMissing(deviceApi.getDeviceDetail(id), REFUSED.notThere)
      const body = bodyOf(answer) as Partial<VendingDeviceRecord> & { device?: VendingDeviceRecord }
      return answer && (body.device ?? body)
    },
    { failure: '加载设备详情失败:' },
  )
  const {
    record: shelf,
    state: shelfState,
    open: readShelf,
  } = useRecord(async (id: number) => goodsIn(await orMissing(deviceOrderApi.getDeviceProducts(id), REFUSED.notThere)))
  const { record: picks, open: readPicks } = useRecord(async (id: number) =>
    goodsIn(await orMissing(deviceOrderApi.getDeviceProducts(id, { recommend: 1, limit: 10 }), REFUSED.notThere)).filter(
      ({ stock }) => stock > 0,
    ),
  )
  const readGoods = () => Promise.all([readShelf(deviceId.value), readPicks(deviceId.value)])
  /** What holds goods is there, whoever can't say more of it. */
  const isGone = computed(() => state.value === 'missing' && !shelf.value?.length && shelfState.value !== 'loading')
  const express = usePagedList<DeviceHomeProduct>(
    async (page) =>
      brandId.value
        ? brandApi.getBrandProducts({
            brand_id: brandId.value,
            homepage_id: homepageId.value,
            kind: 'product',
            tag: 'all',
            page,
            limit: 20,
          })
        : [],
    { read: (answer) => extractList(answer).filter(isSent).map(toExpressProduct), keyOf: ({ key }) => key, hasMore: hasFullPages },
  )

  const facts = computed(() => {
    const record = device.value
    const notice = marketingText(record?.configuration)
    const benefits = textIn(record, 'nearby_benefits') || notice
    return {
      name: textIn(record, 'device_name', 'name') || t('deviceHomePage.nameFallback'),
      address: textIn(record, 'device_addr', 'address', 'location') || t('deviceHomePage.placeFallback'),
      benefits,
      notice: notice === benefits ? '' : notice,
    }
  })
  const distance = computed(() => {
    const [latitude, longitude] = [numberIn(device.value, 'latitude', 'lat'), numberIn(device.value, 'longitude', 'lng')]
    return place.value && latitude && longitude ? distanceText(place.value, { latitude, longitude }) : ''
  })

  const ofMode = computed(() => (mode.value === 'pickup' ? (shelf.value ?? []) : express.items.value))
  const tabs = computed(() => (names.value ? categoryTabs(ofMode.value, names.value) : []))
  const shown = computed(() => ofMode.value.filter((product) => isInCategory(product, category.value)))
  const knownProducts = computed(() => {
    const keys = new Set(ofMode.value.map(({ key }) => key))
    return [...ofMode.value, ...(picks.value ?? []).filter(({ key }) => !keys.has(key))]
  })
  const cart = useDeviceCart({ deviceId, brandId, mode, products: knownProducts, reread: readGoods })

  async function open(query: Record<string, string>): Promise<void> {
    const number = (...fields: string[]) => numberIn(query, ...fields.filter((field) => query[field]))
    deviceId.value = number('device_id', 'deviceId', 'id')
    brandId.value = number('merchant_id', 'brand_id')
    homepageId.value = number('homepage_id', 'homepageId')
    if (deviceId.value) return load()
    state.value = 'missing'
    showToast(t('deviceHomePage.deviceMissing'))
    later(700, goBack)
  }

  /** Nobody is asked where they are at a machine whose place is unknown. */
  function findOwnPlace(): void {
    if (!numberIn(device.value, 'latitude', 'lat')) return
    void getLocationCompat({
      success: ({ latitude, longitude }) => {
        place.value = { latitude, longitude }
      },
    })
  }

  async function load(): Promise<void> {
    await Promise.all([
      readDevice(deviceId.value).then(findOwnPlace),
      readGoods(),
      cart.loadAddress(),
      user.isLoggedIn && user.getIntegralBalance().catch(() => {}),
    ])
    brandId.value ||= numberIn(device.value, 'merchant_id')
    if (isGone.value) return
    await express.refresh()
    await readNames()
  }

  async function readNames(): Promise<void> {
    const rows = extractList(await brandApi.getBrandProductCategories().catch(() => undefined))
    if (rows.length || !names.value)
      names.value = new Map(rows.map((row) => [numberIn(row, 'id'), textIn(row, 'name', 'title') || t('deviceHomePage.categoryFallback')]))
  }

  function chooseMode(next: DeviceMode): void {
    if (next === mode.value) return
    mode.value = next
    category.value = 0
    if (next === 'express') void Promise.all([express.state.value === 'loading' && express.refresh(), cart.loadAddress()])
  }

  return {
    deviceId,
    device,
    state,
    isGone,
    facts,
    distance,
    mode,
    category,
    tabs,
    total: computed(() => ofMode.value.length),
    shown,
    picks,
    shelfState,
    express,
    ...cart,
    open,
    load,
    chooseMode,
  }
}
