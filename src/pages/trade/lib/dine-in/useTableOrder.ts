/** Ordering at the table: the menu, what was chosen from it, and sending that to the kitchen. */
import { computed, ref, shallowRef, watch } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { diningApi, type DishRecord, type PlacedMeal } from '@/api/modules/dining'
import { useAction } from '@/composables/useAction'
import { onCodeAccepted, onNews } from '@/composables/useNews'
import { useNow } from '@/composables/useNow'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { kitchenClosed } from '@/subjects/brands/kitchen'
import type { ApiRequestError } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { scanCode, tableNumberIn } from '@/utils/scan-code'
import { tableIn, tableOfCode, type Table } from './table'

export interface CartLine {
  dish: DishRecord
  quantity: number
}

export function useTableOrder() {
  const table = ref<Table>({ storeId: 0, tableNo: '' })
  const cart = shallowRef<CartLine[]>([])
  /** Names of what was chosen before, and this table does not serve. */
  const leftOut = ref<string[]>([])
  /** What the kitchen has taken last, and what is due for all that the guest has ordered here. */
  const placed = shallowRef<PlacedMeal>()
  /** So many orders: a menu that was asked for before the last one does not know what is due. */
  let orders = 0
  let once = requestKeys()
  /** The server has no menus at all: a store that it doesn't know has a code of its own. */
  const isNotOffered = ref(false)

  const {
    record: menu,
    state,
    open: loadMenu,
    reload,
  } = useRecord(async (storeId: number) => {
    // Where no store was asked for, none can be gone.
    isNotOffered.value = !storeId
    const ordersBefore = orders
    const menuAnswer = diningApi.getMenu(storeId ? { store_id: storeId } : {}).catch((error: Partial<ApiRequestError>) => {
      isNotOffered.value ||= error.statusCode === REFUSED.notThere && error.bizCode === undefined
      throw error
    })
    const answer = await orMissing(menuAnswer, REFUSED.notThere)
    return answer && { ...bodyOf(answer), ...(ordersBefore !== orders && { placed: placed.value }) }
  })
  const now = useNow()
  /** Said before anybody chooses: the kitchen takes no orders then. It may open while guests sit there. */
  const closed = computed(() => kitchenClosed(menu.value?.store?.business_hours, now.value))
  const isSeated = computed(() => table.value.storeId > 0 && !!table.value.tableNo)
  const count = computed(() => cart.value.reduce((sum, { quantity }) => sum + quantity, 0))
  /** Of some dishes members get one piece with whatever else they order. */
  function costOf({ dish, quantity }: CartLine): number {
    const isFree = !!dish.member_gift && cart.value.some((line) => !line.dish.member_gift)
    return dish.price * (quantity - Number(isFree))
  }
  const total = computed(() => cart.value.reduce((sum, line) => sum + costOf(line), 0).toFixed(2))

  async function sitDown(at: Table): Promise<void> {
    table.value = at
    leftOut.value = []
    await loadMenu(at.storeId)
    // Nobody sits in a store that does not exist.
    if (state.value === 'missing' && !isNotOffered.value && table.value.storeId === at.storeId) table.value = { storeId: 0, tableNo: '' }
  }
  watch(
    menu,
    (now) => {
      if (!now) return
      placed.value = now.placed
      const asServed = ({ dish }: CartLine) => now.dishes?.find(({ id }) => id === dish.id)
      const isGone = (line: CartLine) => !asServed(line)
      if (cart.value.some(isGone)) leftOut.value = cart.value.filter(isGone).map(({ dish }) => dish.name)
      // A dish may cost something else at this table, or since the guest has logged in.
      cart.value = cart.value.filter((line) => !isGone(line)).map((line) => ({ ...line, dish: asServed(line)! }))
    },
    { flush: 'sync' },
  )
  const open = (query: Record<string, string | undefined>) => sitDown(tableIn(query))
  /** The counter has the money, or the shop has called something off: that is due no longer. */
  onNews(({ biz_type }) => void (biz_type === 'meal' && reload()))
  // A coupon or stored value may have paid for a part of it.
  onCodeAccepted(reload)

  const quantityOf = (id: number) => cart.value.find(({ dish }) => dish.id === id)?.quantity ?? 0
  function setQuantity(dish: DishRecord, quantity: number): void {
    const isThere = quantityOf(dish.id) > 0
    const lines = isThere
      ? cart.value.map((line) => (line.dish.id === dish.id ? { dish, quantity } : line))
      : [...cart.value, { dish, quantity }]
    cart.value = lines.filter((line) => line.quantity > 0)
  }

  /** Answers whether the guest sits at a table now. */
  async function scan(): Promise<boolean> {
    const scanned = await scanCode('table').catch(() => undefined)
    if (!scanned) return false
    const found = tableOfCode(scanned.result ?? '')
    const typed = tableNumberIn(scanned.result)
    if (found.storeId && found.tableNo) await sitDown(found)
    else if (typed && table.value.storeId) await sitDown({ ...table.value, tableNo: typed })
    else showToast(t('scanOrderPage.wrongCode'))
    return isSeated.value
  }

  const { busy, run: order } = useAction(
    async () => {
      if (!count.value) return
      // Where the table's menu is not known, or lacks something, the guest looks first.
      if (!isSeated.value && (!(await scan()) || !menu.value || leftOut.value.length)) return
      if (!getAccessToken()) return void openLogin()
      const { storeId, tableNo } = table.value
      const sent = cart.value
      const items = sent.map(({ dish: { id }, quantity }) => ({ id, quantity }))
      placed.value = bodyOf(await diningApi.order(once({ store_id: storeId, table_no: tableNo, items }))) as typeof placed.value
      orders++
      // What was added while it was on its way is not in it.
      for (const { dish, quantity } of sent) setQuantity(dish, quantityOf(dish.id) - quantity)
      leftOut.value = []
      // The same may be wanted once more.
      once = requestKeys()
      showToast(t('scanOrderPage.orderPlaced'), { done: true })
    },
    // A dish may be off by now, or the kitchen closed.
    { reread: reload },
  )

  /** Whoever has ordered more than once finds all that the sum is for. */
  function openPlaced(): Promise<boolean> {
    const { order_id: id, count: waiting } = placed.value!
    return openPage(waiting > 1 ? '/pages/trade/order/list' : pageUrl('/pages/trade/order/detail', { id }))
  }

  return {
    table,
    menu,
    state,
    isNotOffered,
    closed,
    cart,
    leftOut,
    count,
    costOf,
    total,
    placed,
    openPlaced,
    isSeated,
    busy,
    open,
    reload,
    scan,
    quantityOf,
    setQuantity,
    order,
  }
}
