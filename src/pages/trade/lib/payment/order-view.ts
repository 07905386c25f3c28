/** An order as the pages around its payment show it, whatever names the record uses. */
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { bodyOf, orMissing } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import { orderApi, type OrderRecord } from '@/api/modules/order'
import { standOf } from '@/components/order/stand'
import { isPlainObject, numberIn, presentIn, rowsOf, textIn, type Foreign } from '@/utils/fields'
import { untilPaid } from '@/utils/host-payment'
import { t } from '@/utils/i18n'
import { pageUrl } from '@/utils/navigation'
import { sayMoment } from '@/utils/say-time'
import { isSent, normalizeMethod } from '../checkout/methods'

/** Codes that are each for a thing of its own; nothing where the order has just its own one. */
export function codesIn(order: Foreign<OrderRecord>): { code: string; title: string }[] {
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

/** What every page reads alike. */
export function factsOf(record: Foreign<OrderRecord>) {
  const cashAmount = numberIn(record, 'cash_amount', 'cashAmount')
  const shippingFee = numberIn(record, 'shipping_fee', 'shippingFee')
  return {
    orderNo: textIn(record, 'order_no', 'orderNo'),
    cashAmount,
    shippingFee,
    goodsCash: Math.max(0, Math.round((cashAmount - shippingFee) * 100) / 100),
    /** Of all that was paid for at once. */
    codes: codesIn(record),
    pickupPlace: textIn(record, 'pickup_store_name', 'pickup_device_name'),
    pickupAddress: textIn(record, 'pickup_store_address', 'pickup_device_address'),
    pickupExpireTime: sayMoment(record.pickup_expire_time),
  }
}

/** Where a parcel goes. */
export const addressIn = (record: Foreign<OrderRecord>) => ({
  receiver: textIn(record, 'consignee_name'),
  phone: textIn(record, 'consignee_phone'),
  fullAddress: textIn(record, 'consignee_address'),
})

export function toOrderView(order: Foreign<OrderRecord>) {
  const together = isPlainObject(order.paid_together) ? order.paid_together : undefined
  const isOver = [ORDER.cancelled, ORDER.refunded].some((status) => status === numberIn(order, 'status', 'order_status'))
  // Several orders may have been paid at once: then that payment is what is shown, not the share of this one. Of one that is over, what came back.
  const record = { ...order, ...(!isOver && together) }
  const points = numberIn(record, 'integral_amount', 'points', 'use_points', 'integral_price')
  const facts = factsOf(record)
  const { cashAmount } = facts
  return {
    ...facts,
    // Of an order that nobody paid for in the end, only the eggs had been set aside.
    ...(isOver && points > 0 && !record.paid_at && { cashAmount: 0, goodsCash: 0 }),
    brandId: numberIn(record, 'brand_id', 'merchant_id'),
    status: numberIn(record, 'status', 'order_status'),
    stand: standOf(order),
    points,
    wentBack: wentBack(points, record.paid_at ? cashAmount : 0),
    /** The others of the same payment, once this one is over. */
    stillPaid: isOver && together ? textIn(together, 'product_name') : '',
    /** What the goods cost elsewhere, as their pages say it. */
    retail: numberIn(record, 'price_retail'),
    productName: textIn(record, 'product_name', 'productName', 'title'),
    quantity: numberIn(record, 'quantity') || 1,
    items: (rowsOf(record.items).length ? rowsOf(record.items) : [record]).map((item) => ({
      name: textIn(item, 'name', 'product_name', 'title'),
      image: textIn(item, 'image', 'product_image'),
      spec: textIn(item, 'spec', 'sku_name'),
      quantity: numberIn(item, 'quantity') || 1,
    })),
    /** Different things that are paid for at once. */
    kinds: Array.isArray(record.items) ? record.items.length : 1,
    payTime: textIn(record, 'pay_time', 'paid_at', 'created_at').slice(0, 19),
    /** Eggs of the member that wait for this order already. */
    held: numberIn(record, 'frozen_integral'),
    remainingPoints: Number(presentIn(record, 'remaining_integral', 'integral_balance') ?? -1),
    payMethodKey: points > 0 ? (cashAmount > 0 ? 'pmMix' : 'pmPoints') : record.payment_method === 'wechat' ? 'pmWechat' : 'pmPoints',
    /** Whose price it was bought at: that of a flash sale or a group-buy. */
    offer: textIn(record, 'offer_kind'),
    kind: textIn(record, 'kind') || (Number(record.is_benefit) ? 'benefit' : 'product'),
    verifyCode: textIn(record, 'verify_code', 'verifyCode'),
    supplyTypeText: textIn(record, 'supply_type_text'),
    shipHours: numberIn(record, 'ship_hours'),
    afterSaleRule: textIn(record, 'after_sale_rule'),
    fulfillmentType: textIn(record, 'fulfillment_type', 'fulfillment_method') || 'express',
    pickupCode: textIn(record, 'pickup_code'),
    /** The member's own address that it goes to, as long as that is one. */
    addressId: numberIn(record, 'address_id'),
    consigneeAddress: textIn(record, 'consignee_address'),
    /** Where the parcel goes; a friend says so for a gift. */
    receiver:
      isSent(normalizeMethod(textIn(record, 'fulfillment_type', 'fulfillment_method') || 'express')) &&
      !textIn(record, 'gift_token') &&
      addressIn(record),
    expireAt: textIn(record, 'expire_at'),
    /** Of a gift that has not been taken yet. */
    giftToken: textIn(record, 'gift_token'),
  }
}
export type OrderView = ReturnType<typeof toOrderView>

/** At a machine members say yes to what eggs alone pay for: there is no money that another page could ask for. */
export const freeOrderPage = (id: number, { fulfillmentType, cashAmount }: OrderView) =>
  fulfillmentType === 'device_pickup' && !cashAmount ? pageUrl('/pages/trade/popup-store/pickup', { orderId: id }) : ''

/** Nothing when the answer holds no order. */
export async function readOrder(id: number, isMerchant: boolean): Promise<OrderView | undefined> {
  const record: Foreign<OrderRecord> = bodyOf(
    await orMissing(isMerchant ? exchangeApi.getBrandOrderDetail(id) : orderApi.getOrderDetail(id), REFUSED.orderMissing),
  )
  return record.id || record.order_no ? toOrderView(record) : undefined
}

/** Nothing when the money has not come by then. */
export const waitForPaid = (id: number, isMerchant: boolean, isGone: () => boolean) =>
  untilPaid(async () => {
    const order = await readOrder(id, isMerchant)
    return order?.status === ORDER.paid ? order : undefined
  }, isGone)
