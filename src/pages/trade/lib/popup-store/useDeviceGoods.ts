/** What lies in the machine of a pop-up store, and ordering some of it at once. */
import { computed, reactive, ref, shallowReactive, shallowRef, watch } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import { deviceOrderApi, popupStoreApi, type DeviceProductRecord, type Named, type PopupStoreDetail } from '@/api/modules/popup-store'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { computeLevelPrice, getMemberLevelContext } from '@/composables/useLevelPrice'
import { useOfferedEggs } from '@/composables/useOfferedEggs'
import { usePagedList } from '@/composables/usePagedList'
import { useUserStore } from '@/stores/user'
import { toShopGoods, type DeviceGoods } from '@/subjects/trials/device-goods'
import { recordOf } from '@/utils/fields'
import { logger } from '@/utils/log'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { isRefusal } from '@/utils/request'
import { isUnanswered, requestKeys } from '@/utils/request-key'
import { EGGS_PER_YUAN } from '@/utils/money'

/** Eggs that the member lacks are paid for in money. */
export function billOf(chosen: { points: number; cash: number; quantity: number }[], balance: number) {
  const sum = (part: 'points' | 'cash') => chosen.reduce((total, one) => total + one[part] * one.quantity, 0)
  const missing = Math.max(0, sum('points') - balance)
  return { points: sum('points') - missing, cash: Math.round(sum('cash') * 100 + (missing * 100) / EGGS_PER_YUAN) / 100, missing }
}

export function useDeviceGoods() {
  const user = useUserStore()
  const storeId = ref(0)
  const storeName = ref('')
  const store = shallowRef<PopupStoreDetail>()
  const isMissing = ref(false)
  const categories = shallowRef<Named[]>([])
  const category = ref<string | number>('all')
  /** How many of each are wanted, by the number of the goods. */
  const form = reactive({ wanted: {} as Record<number, number> })
  const keptForm = useKeptForm()
  /** Another category may be shown by now. */
  const seen = shallowReactive(new Map<number, DeviceGoods>())

  const list = usePagedList<DeviceGoods>(
    async (page): Promise<unknown> => {
      const wish = { page, per_page: 20, ...(category.value !== 'all' && { category_id: category.value }) }
      const request = deviceOrderApi.getDeviceProducts(storeId.value, wish).then((list) => list ?? {})
      const answer = await orMissing(request, REFUSED.notThere)
      isMissing.value = !answer && !list.items.value.length
      // The goods of one category need not bring the others.
      const { list: goods, products, categories: kinds = categories.value } = bodyOf(answer)
      categories.value = kinds
      return goods ? answer : (products ?? answer)
    },
    { read: (answer) => extractList<DeviceProductRecord>(answer).map(toShopGoods), failure: '加载商品列表失败:' },
  )
  watch(list.items, (shown) => shown.forEach((goods) => seen.set(goods.goodsId, goods)))

  function open(query: Record<string, string>): void {
    storeId.value = parseInt(query.storeId || query.deviceId || '') || 0
    storeName.value = query.storeName ?? ''
    isMissing.value = !storeId.value
    if (isMissing.value) return
    keptForm.keep(`machine_${storeId.value}`, form, 'wanted')
    void loadStore()
    if (user.isLoggedIn) user.getIntegralBalance().catch(() => {})
    void findWanted()
  }

  /** What was chosen further down is paid for as well: it must not wait until somebody scrolls there again. */
  async function findWanted(): Promise<void> {
    await list.refresh()
    while (list.state.value === 'more' && Object.keys(form.wanted).some((id) => !seen.has(Number(id)))) await list.loadMore()
  }

  async function loadStore(): Promise<void> {
    try {
      const found = await orMissing(popupStoreApi.getPopupStore(storeId.value), REFUSED.notThere)
      // Some answers tell of the machine alone.
      const machine = recordOf(found?.device)
      const name = found?.name || storeName.value || machine.name
      store.value = found && name ? { ...found, name, address: found.address || machine.address } : store.value
    } catch (error) {
      logger.warn('加载设备信息失败:', error)
    }
  }

  /** What is missing of the page comes along. */
  const loadMore = () => (void (store.value ?? loadStore()), list.loadMore())
  const refresh = () => Promise.all([loadStore(), list.refresh()])

  function chooseCategory(id: string | number = 'all'): void {
    if (id === category.value) return
    category.value = id
    void list.reset()
  }

  /** Others may have emptied the machine since it was chosen, but so may an order whose answer got lost: it is sent again as it was. */
  const quantityOf = ({ goodsId, most }: DeviceGoods) => Math.min(form.wanted[goodsId] ?? 0, isUnanswered() ? Infinity : most)
  function want({ goodsId }: DeviceGoods, quantity: number): void {
    if (quantity) form.wanted[goodsId] = quantity
    else delete form.wanted[goodsId]
  }

  const chosen = computed(() =>
    [...seen.values()].map((goods) => ({ goods, quantity: quantityOf(goods) })).filter(({ quantity }) => quantity > 0),
  )
  const count = computed(() => chosen.value.reduce((sum, { quantity }) => sum + quantity, 0))
  const lines = () => chosen.value.map(({ goods: { goodsId: id }, quantity }) => ({ firm_product_id: id, goods_id: id, quantity }))
  const { eggs, order: send } = useOfferedEggs(() => user.integralBalance, lines)
  const bill = computed(() => {
    const things = chosen.value.map(({ goods: { record, points, cash }, quantity }) => ({
      ...computeLevelPrice(record, { ...getMemberLevelContext(), points, cash }),
      quantity,
    }))
    return billOf(things, user.isLoggedIn ? eggs.value : Infinity)
  })

  let once = requestKeys()
  const { busy: ordering, run: order } = useAction(async () => {
    if (!user.isLoggedIn) return void openLogin()
    const items = lines()
    const before = { ...form.wanted }
    const { order_id, id } = bodyOf(
      await send(() =>
        deviceOrderApi.createDeviceOrder({
          ...once({ device_id: storeId.value, ...(items.length > 1 ? { items } : items[0]!), scene: 'device' }),
          payment_mode: bill.value.missing ? 'topup' : 'full_points_cash',
        }),
      ).catch((error) => {
        // Others may have emptied the machine.
        if (isRefusal(error)) void list.reload()
        throw error
      }),
    )
    once = requestKeys()
    // What was chosen while it was on its way is not in it.
    const since = Object.entries(form.wanted).map(([id, quantity]) => [id, quantity - (before[Number(id)] ?? 0)] as const)
    form.wanted = Object.fromEntries(since.filter(([, quantity]) => quantity > 0))
    user.getIntegralBalance().catch(() => {})
    // Whoever is told no number finds the order among their own.
    const orderId = order_id || id
    await openPage(pageUrl('/pages/trade/popup-store/pickup', orderId ? { orderId } : { mode: 'history' }))
  })

  return {
    ...list,
    loadMore,
    refresh,
    storeId,
    storeName,
    store,
    isMissing,
    categories,
    category,
    count,
    bill,
    ordering,
    open,
    chooseCategory,
    quantityOf,
    want,
    order,
  }
}
