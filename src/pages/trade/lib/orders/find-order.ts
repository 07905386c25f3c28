import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { exchangeApi } from '@/api/modules/exchange'
import { orderApi } from '@/api/modules/order'
import type { Id } from '@/api/types'
import { toOrder, type Order } from '@/subjects/orders/order'
import { idOf } from '@/utils/fields'

/** An order of the mall, or of a brand's shop. Nothing where the server knows none. `orSaidMissing` for a page that can do without it. */
export async function findOrder(id: Id, isMerchant = false, orNone = orMissing): Promise<Order | undefined> {
  const ask = isMerchant ? exchangeApi.getBrandOrderDetail : orderApi.getOrderDetail
  const order = toOrder(bodyOf(await orNone(ask(id), REFUSED.orderMissing)))
  return order.id || order.order_no ? { ...order, id: order.id || idOf(id) } : undefined
}

/** Whether the mall knows the order of a brand's shop by the same number. */
export const isInMall = ({ id, order_no }: Order): Promise<boolean> =>
  findOrder(id).then(
    (knownOrder) => knownOrder?.order_no === order_no,
    () => false,
  )
