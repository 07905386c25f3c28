/** What lies in the cart of the brands' shops: which of it is chosen, how many, and what that comes to. */
import { onShow } from '@dcloudio/uni-app'
import { computed, reactive, ref, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { exchangeApi, type BrandCartRow } from '@/api/modules/exchange'
import { useAction } from '@/composables/useAction'
import { computeLevelPrice, getMemberLevelContext, type LevelPrice } from '@/composables/useLevelPrice'
import { useQuantities } from '@/composables/useQuantities'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { numberOf, toldIn } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { sayUnsaid } from '@/utils/request/failure-words'
import { isUnanswered } from '@/utils/request-key'

const say = textsOf('brandCartPage')

export interface BrandCartItem extends BrandCartRow {
  merchant_id?: number
  brand_name?: string
  lp: LevelPrice
}

function withPrice(row: Omit<BrandCartItem, 'lp'>): BrandCartItem {
  const [points, cash] = [numberOf(row.integral_price), numberOf(row.cash_price)]
  return {
    ...row,
    quantity: numberOf(row.quantity) || 1,
    // Not every server tells it.
    stock: toldIn(row, 'stock'),
    integral_price: points,
    cash_price: cash,
    lp: computeLevelPrice(row, { ...getMemberLevelContext(), points, cash }),
  }
}

const without = (items: BrandCartItem[], gone: BrandCartItem[]) =>
  items.filter(({ cart_id }) => !gone.some((item) => item.cart_id === cart_id))

const shopOf = ({ merchant_id }: BrandCartItem) => Number(merchant_id) || 0

export function useCartRows() {
  /** What the member unticked stays so; what is new is ticked. */
  const unticked = reactive(new Set<number>())
  /**
   * An order whose answer got lost may have taken its things out of the cart. They stay until it was asked for again, or the page
   * was left: among the orders it stands as well.
   */
  let ordered: BrandCartItem[] = []
  onShow(() => void (ordered = []))
  const { record, state, open, reload } = useRecord(
    async () => {
      if (!getAccessToken()) return undefined
      const { list } = bodyOf(await exchangeApi.getBrandCart({}))
      const rows = (Array.isArray(list) ? list : []).map(withPrice)
      return isUnanswered() ? [...without(ordered, rows), ...rows] : rows
    },
    { failure: '品牌购物车加载失败:' },
  )

  const quantities = useQuantities(
    ({ cart_id }: BrandCartItem) => cart_id,
    ({ cart_id }, quantity) =>
      exchangeApi.updateBrandCart(cart_id, { quantity }).then(
        () => {
          record.value = record.value?.map((item) => (item.cart_id === cart_id ? { ...item, quantity } : item))
          return true
        },
        // Sold out meanwhile, which then shows on its row.
        async (error: unknown) => {
          sayUnsaid(error, say('changeFailed'))
          await reload()
          return false
        },
      ),
  )

  /** Things of one shop lie together. */
  const items = computed(() => {
    const all = quantities.shown(record.value ?? [])
    const shops = [...new Set(all.map(shopOf))]
    return shops.flatMap((shop) => all.filter((item) => shopOf(item) === shop))
  })
  const hasShops = computed(() => new Set(items.value.map(shopOf)).size > 1)
  /** One order goes to one shop: that of the last tick, else the first. */
  const picked = ref<number>()
  const shop = computed(() => {
    const shops = items.value.map(shopOf)
    return shops.find((id) => id === picked.value) ?? shops[0]
  })
  /** Shops in which the member has seen what is ticked. */
  const seen = new Set<number | undefined>()
  watch(shop, (id) => void seen.add(id), { immediate: true, flush: 'sync' })
  const isChosen = (item: BrandCartItem) => shopOf(item) === shop.value && !unticked.has(item.cart_id)
  const chosen = computed(() => items.value.filter(isChosen))
  const sum = (valueOf: (item: BrandCartItem) => number) =>
    chosen.value.reduce((total, item) => total + valueOf(item) * (Number(item.quantity) || 0), 0)
  const count = computed(() => sum(() => 1))
  const points = computed(() => sum(({ lp, integral_price }) => (lp.hasLevelPrice ? lp.points : integral_price)))
  const cash = computed(() => Math.round(sum(({ lp, cash_price }) => (lp.hasLevelPrice ? lp.cash : cash_price)) * 100) / 100)

  function toggle(item: BrandCartItem): void {
    if (isChosen(item)) return void unticked.add(item.cart_id)
    // Nothing of that shop looked ticked yet: this one thing is wanted.
    if (!seen.has(shopOf(item))) for (const other of items.value) if (shopOf(other) === shopOf(item)) unticked.add(other.cart_id)
    picked.value = shopOf(item)
    unticked.delete(item.cart_id)
  }

  async function change(item: BrandCartItem, by: 1 | -1): Promise<void> {
    const { quantity: now, stock = now } = item
    const quantity = (Number(now) || 1) + by
    if (quantity < 1) return
    // Fewer is always possible, also when little is left.
    if (quantity > stock && quantity > now) return showToast(stock ? say('left', { n: stock }) : say('soldOut'))
    await quantities.change(item, quantity)
  }

  /** What is no longer there can't be ordered, also if the cart isn't read anew. */
  function drop(gone: BrandCartItem[]): void {
    ordered = without(ordered, gone)
    record.value = record.value && without(record.value, gone)
  }

  const { run: remove } = useAction(
    async (item: BrandCartItem) => {
      const isSure = await confirmDialog({
        title: say('removeTitle'),
        note: say('removeNote'),
        yes: say('remove'),
        no: say('keep'),
        danger: true,
      })
      if (!isSure) return
      await quantities.sent()
      await exchangeApi.removeBrandCart(item.cart_id)
      drop([item])
      void reload()
    },
    { unsaid: 'brandCartPage.removeFailed' },
  )

  return {
    items,
    hasShops,
    state,
    chosen,
    count,
    points,
    cash,
    open,
    reload,
    isChosen,
    toggle,
    change,
    sent: quantities.sent,
    ordering: (items: BrandCartItem[]) => void (ordered = items),
    remove,
    drop,
  }
}
