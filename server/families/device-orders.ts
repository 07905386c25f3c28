/** Ordering at a machine, and fetching it there. */
import type { deviceApi } from '@/api/modules/device'
import type { deviceOrderApi } from '@/api/modules/popup-store'
import { confirmFree, devicePickup, ownDeviceOrder, placeAtDevice, takeAtDevice } from '../domain/device-orders'
import { answerOnce } from '../domain/requests'
import { answers, defineFamily, type Call } from '../family'
import { Input } from '../input'

/**
 * `Object` turns null into an empty object, so a bad entry meets the checks of `Input` like any
 * other missing field, instead of failing on a property of null. A line without a quantity means
 * one piece.
 */
function lineOf(item: unknown) {
  const input = new Input([Object(item) as Record<string, unknown>])
  return { productId: input.id('goods_id'), quantity: input.integer('quantity', 1, 1) }
}

function order({ db, memberId, input, body, now }: Call) {
  // A page may send a list of items or put a single one straight into the body. `{goods_id: 5}`
  // without `items` becomes one line with product 5 and quantity 1.
  const lines = input.has('items') ? input.list('items').map(lineOf) : [lineOf(body)]
  const mode = input.oneOf('payment_mode', ['topup', 'full_points_cash'], 'full_points_cash')
  return { order_id: placeAtDevice(db, memberId, input.id('device_id'), lines, mode, now) }
}

/**
 * Creating an order goes through `answerOnce`, around the reading of the fields as well as the
 * placing. For the pickup code, the order is first fetched through `ownDeviceOrder` with the
 * member's id, and only its result is handed on.
 */
export default defineFamily({
  spoken: { '/device-orders': 'order.status status' },
  routes: {
    'POST /device-orders': answers<typeof deviceOrderApi.createDeviceOrder>((call) => answerOnce(call, () => order(call))),
    'POST /device-orders/payment-callback': answers<typeof deviceOrderApi.confirmFreeOrder>(({ db, memberId, input, now }) =>
      confirmFree(db, input.text('order_no'), memberId, now),
    ),
    'GET /device-orders/:id/pickup-code': answers<typeof deviceOrderApi.getDevicePickupCode>(({ db, memberId, input }) =>
      devicePickup(db, ownDeviceOrder(db, input.id(), memberId)),
    ),
    // No member's session: machines call it themselves.
    'POST /devices/verify-pickup': answers<typeof deviceApi.verifyPickupCode>(({ db, input, now }) =>
      takeAtDevice(db, input.text('code', undefined, 20), now),
    ),
  },
})
