/** The way of a parcel. A server that keeps no record of it tells in the order what it knows. */
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { bodyOf, orMissing } from '@/api/helpers'
import { orderApi, type ShipmentView } from '@/api/modules/order'
import { waitingWord } from '@/components/order/stand'
import { orderStatus, type Order } from '@/subjects/orders/order'
import { textOf } from '@/utils/fields'
import { isSent, normalizeMethod } from '../checkout/methods'
import { addressIn } from '../payment/order-view'
import { findOrder, isInMall } from './find-order'

/** What is fetched or used in a shop has none, nor has what comes online, whichever way is named for it. */
export const isParcel = (order: Order) => isSent(normalizeMethod(order.fulfillment_type) || 'express') && waitingWord(order) !== 'online'

export function parcelIn(order: Order): ShipmentView {
  const status = orderStatus(order.status)
  const { receiver, phone, fullAddress } = addressIn(order)
  const been = [...order.tracks].reverse().map((track) => ({ step: track.status, time: track.time }))
  const hasArrived = status === ORDER.completed || order.express?.status === 'delivered'
  // The shop has sent it, also where nobody tells of its way.
  const isUnderWay = isParcel(order) && (status === ORDER.shipped || status === ORDER.completed)
  const wasSent = isUnderWay || !!order.tracking_number || !!order.logistics || been.length > 0
  return {
    company: textOf(order.logistics?.company),
    tracking_number: order.tracking_number,
    latest_status: textOf(order.logistics?.latest_status),
    steps: wasSent && !(hasArrived && been.length) ? [...been, { step: 'trDelivered', time: '' }] : been,
    has_arrived: wasSent && hasArrived,
    is_coming: !wasSent && isParcel(order) && (status === ORDER.unpaid || status === ORDER.paid),
    receiver,
    phone,
    full_address: fullAddress,
  }
}

export async function findParcel(id: string, isMerchant = false): Promise<Partial<ShipmentView> | undefined> {
  const ownOrder = isMerchant ? await findOrder(id, true) : undefined
  // The mall follows the parcels of brands' shops, too, where it knows them.
  const isFollowed = !isMerchant || (!!ownOrder && (await isInMall(ownOrder)))
  const shipment = isFollowed ? bodyOf(await orMissing(orderApi.getLogistics(id), REFUSED.orderMissing)) : {}
  if (shipment.steps) return shipment
  const order = ownOrder ?? (await findOrder(id, isMerchant))
  return order && parcelIn(order)
}
