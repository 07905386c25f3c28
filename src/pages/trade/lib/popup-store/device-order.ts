/** An order at a machine, as its page shows it. */
import { bodyOf } from '@/api/helpers'
import type { DeviceOrder, DeviceOrderItem, DevicePickup } from '@/api/modules/popup-store'
import type { OrderTone } from '@/components/order/tones'
import { hasOwn, textOf, numberOf, rowsOf } from '@/utils/fields'
import { t, type TextKeys, type KeyPart } from '@/utils/i18n'
import { parseServerTime, twoDigits } from '@/utils/server-time'

export const PAID = 2

const STATES: Record<string, [text: TextKeys['popupPickupPage'], tone: OrderTone]> = {
  pending: ['statusUnpaid', 'pending'],
  unpaid: ['statusUnpaid', 'pending'],
  paid: ['statusWaiting', 'paid'],
  pending_pickup: ['statusWaiting', 'paid'],
  picked_up: ['statusPicked', 'completed'],
  completed: ['statusCompleted', 'completed'],
  cancelled: ['statusCancelled', 'cancelled'],
  refunded: ['statusRefunded', 'cancelled'],
  failed: ['statusFailed', 'cancelled'],
}

/** Where the order stands; a status that is none of these is a word of the server. */
export function deviceOrderState(status = ''): { text: string; tone: OrderTone } {
  const [text, tone] = hasOwn(STATES, status) ? STATES[status]! : ([] as const)
  return text && tone ? { text: t(`popupPickupPage.${text}`), tone } : { text: status || '--', tone: 'cancelled' }
}

const amountsOf = <Bought extends DeviceOrderItem>(bought: Bought) => ({
  quantity: numberOf(bought.quantity) || 1,
  cash_amount: numberOf(bought.cash_amount),
  integral_amount: numberOf(bought.integral_amount),
})

export const toDeviceOrder = (order: DeviceOrder): DeviceOrder => ({
  ...order,
  ...amountsOf(order),
  items: rowsOf(order.items).map((item) => ({ ...item, ...amountsOf(item) })),
  pickup_codes: rowsOf(order.pickup_codes),
})

export function toPickupView(answer: DevicePickup | { data?: DevicePickup }) {
  const body = bodyOf(answer as DevicePickup)
  const order = toDeviceOrder((body.order ?? body) as DeviceOrder)
  const { items = [], pickup_codes: codes = [] } = order
  return {
    order,
    items: items.length > 1 ? items : [],
    count: items.length || Number(!!order.product_name),
    code: textOf(body.pickup_code, body.code, codes[0]?.pickup_code),
    /** Where there are several, each is for a thing of its own. */
    codes:
      codes.length && (codes.length > 1 || items.length > 1)
        ? codes.map(({ name, quantity, pickup_code }) => ({
            name: textOf(name),
            quantity: numberOf(quantity) || 1,
            code: textOf(pickup_code),
          }))
        : [],
    picture: textOf(body.pickup_qrcode, body.qr_code, body.qrcode),
    expiresAt: parseServerTime(order.pickup_expire_time),
  }
}
export type PickupView = ReturnType<typeof toPickupView>

interface End {
  /** Ends the keys of its title and its explanation. */
  word: KeyPart<'popupPickupPage', '', 'Note'>
  icon: string
  tone: string
  duck: string
}
const TAKEN: End = { word: 'completed', icon: 'checkmarkempty', tone: 'is-good', duck: 'duck_cheer' }
/** Some of it was fetched, the rest came back. */
const PARTLY: End = { word: 'partly', icon: 'undo', tone: 'is-egg', duck: 'duck_wave' }
/** All of it was fetched, and some was refunded afterwards. */
const KEPT: End = { ...PARTLY, word: 'kept' }
const ENDS: Record<string, End> = {
  completed: TAKEN,
  picked_up: TAKEN,
  cancelled: { word: 'cancelled', icon: 'undo', tone: 'is-egg', duck: 'duck_wave' },
  refunded: { word: 'refunded', icon: 'undo', tone: 'is-egg', duck: 'duck_wave' },
  failed: { word: 'failed', icon: 'closeempty', tone: 'is-bad', duck: 'duck_sad' },
}
/** Nothing while the order goes on. */
export function endOf({ status = '', items = [] }: DeviceOrder): End | undefined {
  const end = hasOwn(ENDS, status) ? ENDS[status] : undefined
  const returned = items.filter(({ is_returned }) => is_returned)
  if (end !== TAKEN || !returned.length) return end
  return returned.every(({ is_taken }) => is_taken) ? KEPT : PARTLY
}

/** Eggs go back also when the order was never paid: they had been set aside. Of a cancelled one the server has to say that they did. */
export function returnedOf(order: DeviceOrder) {
  const returned = (order.items ?? []).filter(({ is_returned }) => is_returned)
  const isWhole = order.status === 'refunded' || (order.status === 'cancelled' && (!!order.is_returned || returned.length > 0))
  const back = isWhole ? [order] : returned
  const sum = (part: 'integral_amount' | 'cash_amount') => back.reduce((total, each) => total + (each[part] ?? 0), 0)
  return { points: sum('integral_amount'), cash: Number(order.pay_status) === PAID ? sum('cash_amount') : 0 }
}

/** What goes to the clipboard. */
export const codesText = ({ code, codes }: Pick<PickupView, 'code' | 'codes'>) =>
  codes.length ? codes.map((each) => `${each.name} x${each.quantity}：${each.code}`).join('\n') : code || '----'

/** "02:00:05", "00:45" */
export function countdownText(milliseconds: number): string {
  const seconds = Math.max(0, Math.floor(milliseconds / 1000))
  const [hours, minutes] = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60]
  return [...(hours ? [hours] : []), minutes, seconds % 60].map(twoDigits).join(':')
}
