/** The order desk: which orders are shown, one of them in full, and the steps that bring it to the guest. */
import { ref, shallowRef, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { staffApi } from '@/api/modules/staff'
import { staffOrderApi, type DiningFigures, type StaffDiningOrder, type StaffDiningOrderItem } from '@/api/modules/staff-orders'
import type { TextKey } from '@/utils/i18n'
import { sayMoment } from '@/utils/say-time'
import { dayText } from '@/utils/server-time'
import { useDesk } from './useDesk'
import { useRowReader } from './useRowReader'
import { useRowSteps } from './useRowSteps'
import { useSoughtWords } from './useSoughtWords'

export type DiningStep = 'confirm_paid' | 'prepare' | 'served' | 'complete'

interface State {
  tone: string
  next?: DiningStep
  canCancel?: boolean
}
const STATES: State[] = [
  { tone: 'is-warn', next: 'confirm_paid', canCancel: true },
  { tone: 'is-warn', next: 'prepare', canCancel: true },
  { tone: 'is-info', next: 'served', canCancel: true },
  { tone: 'is-good', next: 'complete' },
  { tone: '' },
  { tone: 'is-bad' },
]
/** What staff can do about an order; of a status that this app doesn't know, nothing. */
export const stateOfMeal = ({ status }: Pick<StaffDiningOrder, 'status'>): State => STATES[Number(status)] ?? { tone: '' }

/** Kept as written where it is no whole time; an older order says its day too. */
export function placedAt(value: unknown): string {
  const text = String(value ?? '')
  if (text.length < 16) return text
  return text.startsWith(dayText()) ? text.slice(11, 16) : sayMoment(text)
}

/** Guests read it, whatever language the staff has chosen; the server turns it. */
const NO_REASON = '门店取消订单'

export function useDiningOrders() {
  const status = ref('')
  const { keyword, soughtFor } = useSoughtWords()
  const desk = useDesk<StaffDiningOrder, DiningFigures>(
    (place, page, isQuiet) => {
      const wish = { ...place, status: status.value, keyword: soughtFor(page, isQuiet), page, per_page: 20 }
      return staffOrderApi.getDiningOrders(wish, isQuiet)
    },
    { failure: '加载点餐订单失败:', isLive: true },
  )

  const shown = shallowRef<{ order: StaffDiningOrder; items: StaffDiningOrderItem[] }>()
  const openOrder = useRowReader(
    ({ id }: StaffDiningOrder) => staffOrderApi.getDiningOrder(id, { brand_id: desk.place.value.brand_id }),
    (answer, row) => {
      const { order, items } = bodyOf(answer)
      shown.value = { order: order ?? row, items: Array.isArray(items) ? items : [] }
    },
    { failure: '加载订单详情失败:' },
  )

  const { isActing, hasJustMoved, step: stepOn } = useRowSteps(desk.reload, desk.items)
  const change = ({ id }: StaffDiningOrder, wish: object, doneKey: TextKey) =>
    stepOn(
      id,
      async (once) => {
        const answer = await staffApi.updateDiningOrderStatus(id, once({ brand_id: desk.place.value.brand_id, ...wish }))
        const { order } = bodyOf<{ order?: StaffDiningOrder }>(answer)
        if (order) desk.items.value = desk.items.value.map((row) => (Number(row.id) === Number(id) ? order : row))
      },
      doneKey,
    )
  const step = (order: StaffDiningOrder, action: DiningStep) =>
    hasJustMoved() ? undefined : change(order, { action, payment_method: 'cash' }, 'staffDiningPage.done')

  const cancelling = shallowRef<StaffDiningOrder>()
  /**
   * While somebody writes why, a colleague may take the money for it: that is shown, and an order that has moved on is not called off
   * unseen. One that is over stays as it was: whoever heard no answer asks the same once more, and gets that answer.
   */
  watch(desk.items, (rows) => {
    cancelling.value &&= rows.find((row) => row.id === cancelling.value!.id && stateOfMeal(row).canCancel) ?? cancelling.value
  })
  async function cancel(reason: string) {
    const order = cancelling.value!
    const wish = { action: 'cancel', cancel_reason: reason || NO_REASON, was: Number(order.status) }
    if (await change(order, wish, 'staffDiningPage.cancelled')) cancelling.value = undefined
    else void desk.reload()
  }

  return { ...desk, status, keyword, shown, openOrder, isActing, step, cancelling, cancel }
}
