/** An order as the pages around its payment show it, whatever names the record uses. */
import { ORDER } from '@/api/codes/order'
import { orSaidMissing } from '@/api/helpers'
import type { Id } from '@/api/types'
import { standOf } from '@/components/order/stand'
import type { RecordState } from '@/composables/useRecord'
import { orderStatus, toOrder, type Order } from '@/subjects/orders/order'
import { getAccessToken } from '@/utils/auth'
import { figureIn, isNo, isPlainObject, numberIn, numberOf, rowsOf, textIn, textOf } from '@/utils/fields'
import { untilPaid } from '@/utils/host-payment'
import { t } from '@/utils/i18n'
import { pageUrl } from '@/utils/navigation'
import { sayMoment } from '@/utils/say-time'
import { isSent, normalizeMethod } from '../checkout/methods'
import { findOrder } from '../orders/find-order'

/** Codes that are each for a thing of its own; nothing where the order has just its own one. */
export function codesIn(order: Order): { code: string; title: string }[] {
  const codes = rowsOf(order.pickup_codes).map((each) => ({
    code: textIn(each, 'pickup_code'),
    title: `${textIn(each, 'name')} ×${numberIn(each, 'quantity')}`,
  }))
  return codes.length === 1 && codes[0]!.code === order.verify_code ? [] : codes
}

/** What a member asks first about an order that was called off or sent back. Eggs are set aside, and so come back, also where nothing was paid. */
export const wentBack = (points: number, paidCash: number) =>
  points > 0
    ? t(paidCash > 0 ? 'orderDetailPage.bothBack' : 'orderDetailPage.eggsBack')
    : paidCash > 0
      ? t('orderDetailPage.moneyBack')
      : ''

/** Only a server that reckons what calling off costs is known to pay back the rest. */
export const wentBackFor = ({ cancel_fee, status, integral_amount: points, cash_amount, paid_at }: Order) =>
  cancel_fee === undefined && orderStatus(status) !== ORDER.refunded ? '' : wentBack(points, (paid_at ?? points) ? cash_amount : 0)

/** Where it is fetched. An order for a machine may name a shop of the brand too. */
export function pickupPlaceOf(order: Order) {
  const names = [order.pickup_store_name, order.pickup_device_name]
  const addresses = [order.pickup_store_address, order.pickup_device_address]
  if (normalizeMethod(order.fulfillment_type) === 'device_pickup') [names, addresses].forEach((each) => each.reverse())
  return { name: textOf(...names), address: textOf(...addresses) }
}

/** What every page reads alike. */
export function factsOf(order: Order) {
  const { cash_amount: cashAmount, shipping_fee: shippingFee } = order
  const place = pickupPlaceOf(order)
  return {
    orderNo: order.order_no,
    cashAmount,
    shippingFee,
    goodsCash: Math.max(0, Math.round((cashAmount - shippingFee) * 100) / 100),
    /** Of all that was paid for at once. */
    codes: codesIn(order),
    pickupPlace: place.name,
    pickupAddress: place.address,
    pickupExpireTime: sayMoment(order.pickup_expire_time),
  }
}

/** Where a parcel goes. */
export const addressIn = (order: Order) => ({
  receiver: textOf(order.consignee_name),
  phone: textOf(order.consignee_phone),
  fullAddress: textOf(order.consignee_address),
})

/** Nothing where money was paid and nobody says how. */
function payMethodKey(points: number, cash: number, method: unknown): 'pmMix' | 'pmPoints' | 'pmWechat' | undefined {
  if (points > 0) return cash > 0 ? 'pmMix' : 'pmPoints'
  if (method === 'wechat') return 'pmWechat'
  return cash > 0 ? undefined : 'pmPoints'
}

export function toOrderView(order: Order) {
  const together = isPlainObject(order.paid_together) ? order.paid_together : undefined
  const status = Math.max(ORDER.unpaid, orderStatus(order.status))
  const isOver = status === ORDER.cancelled || status === ORDER.refunded
  // Several orders may have been paid at once: then that payment is what is shown, not the share of this one. Of one that is over, what came back.
  const record = !isOver && together ? toOrder({ ...order, ...together }) : order
  const points = record.integral_amount
  const facts = factsOf(record)
  const { cashAmount } = facts
  const kind = textOf(record.kind) || (Number(record.is_benefit) ? 'benefit' : 'product')
  return {
    ...facts,
    // Of an order that nobody paid for in the end, only the eggs had been set aside.
    ...(isOver && points > 0 && record.paid_at === '' && { cashAmount: 0, goodsCash: 0 }),
    /** Not every server tells of it. */
    brandId: figureIn(record, 'brand_id', 'merchant_id'),
    status,
    // Without a status it still waits for its money.
    stand: standOf({ ...order, status }),
    points,
    wentBack: wentBackFor(record),
    /** The others of the same payment, once this one is over. */
    stillPaid: isOver && together ? textIn(together, 'product_name') : '',
    /** What the goods cost elsewhere, as their pages say it. */
    retail: numberOf(record.price_retail),
    productName: record.product_name,
    quantity: record.quantity,
    items: record.items,
    /** Different things that are paid for at once. */
    kinds: record.items.length,
    payTime: textOf(record.pay_time, record.paid_at, record.created_at).slice(0, 19),
    /** Eggs of the member that wait for this order already. */
    held: numberOf(record.frozen_integral),
    remainingPoints: Number(record.remaining_integral ?? -1),
    payMethodKey: payMethodKey(points, cashAmount, record.payment_method),
    /** Whose price it was bought at: that of a flash sale or a group-buy. */
    offer: textOf(record.offer_kind),
    /** Its price is nobody's level's. */
    isSameForAll: isNo(record.has_level_price),
    kind,
    verifyCode: record.verify_code,
    supplyTypeText: textOf(record.supply_type_text),
    shipHours: numberOf(record.ship_hours),
    fulfillmentType: record.fulfillment_type,
    pickupCode: record.pickup_code,
    /** The member's own address that it goes to, as long as that is one. */
    addressId: numberOf(record.address_id),
    consigneeAddress: textOf(record.consignee_address),
    /** Where the parcel goes, while that can be changed; a friend says so for a gift. */
    receiver:
      record.address_id !== undefined &&
      kind !== 'benefit' &&
      isSent(normalizeMethod(record.fulfillment_type)) &&
      !record.gift_token &&
      addressIn(record),
    expireAt: textOf(record.expire_at),
    /** Of a gift that has not been taken yet. */
    giftToken: textOf(record.gift_token),
  }
}
export type OrderView = ReturnType<typeof toOrderView>

/** At a machine members say yes to what eggs alone pay for: there is no money that another page could ask for. */
export const freeOrderPage = (id: Id, { fulfillmentType, cashAmount }: OrderView) =>
  fulfillmentType === 'device_pickup' && !cashAmount ? pageUrl('/pages/trade/popup-store/pickup', { orderId: id }) : ''

/** Nothing when the answer holds no order. */
export async function readOrder(id: Id, isMerchant: boolean): Promise<OrderView | undefined> {
  const order = await findOrder(id, isMerchant, orSaidMissing)
  return order && toOrderView(order)
}

/** An order that did not load can be paid for all the same: the host names the sum. */
export const canBePaid = (state: RecordState) => state === 'ready' || (state === 'error' && !!getAccessToken())

/** What comes online may be completed as soon as it is paid for. */
const PAID: number[] = [ORDER.paid, ORDER.shipped, ORDER.completed]

/** Nothing when the money has not come by then. */
export const waitForPaid = (id: Id, isMerchant: boolean, isGone: () => boolean) =>
  untilPaid(async () => {
    const order = await readOrder(id, isMerchant)
    return order && PAID.includes(order.status) ? order : undefined
  }, isGone)
