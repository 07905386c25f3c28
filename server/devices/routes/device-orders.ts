/** Ordering at a machine, and fetching it there. */
import { REFUSED } from '@/api/codes'
import type { deviceApi } from '@/api/modules/device'
import type { deviceOrderApi } from '@/api/modules/popup-store'
import { confirmFree, devicePickup, ownDeviceOrder, placeAtDevice, takeAtDevice } from '../device-orders'
import { answerOnce } from '../../eggs/requests'
import { orderOnce } from '../../orders/order'
import { reserveVisit } from '../../in-store/shop-visits'
import { answers, defineFamily, refuse, type Call } from '../../family'
import { Input } from '../../input'
import { isDay } from '../../time'

function lineOf(item: unknown) {
  const input = new Input([Object(item) as Record<string, unknown>])
  return { productId: input.id('goods_id'), quantity: input.integer('quantity', 1, 1) }
}

function order({ db, memberId, input, body, now }: Call) {
  const lines = input.has('items') ? input.list('items').map(lineOf) : [lineOf(body)]
  const mode = input.oneOf('payment_mode', ['topup', 'full_points_cash'], 'full_points_cash')
  return { order_id: placeAtDevice(db, memberId, input.id('device_id'), lines, mode, now) }
}

/** The same address takes a visit to the store around the machine. */
function visit({ db, memberId, input, now }: Call) {
  const day = input.text('date', undefined, 10)
  const phone = input.text('contact_phone', undefined, 11)
  if (!isDay(day)) refuse(REFUSED.badRequest, '请选择预约日期')
  if (phone.length !== 11) refuse(REFUSED.badRequest, '请输入正确的手机号')
  const wish = {
    storeId: input.id('store_id'),
    slot: input.text('time_slot', undefined, 20),
    people: input.integer('people_count', undefined, 1, 10),
    contact: input.text('contact_name', '', 50),
    remark: input.text('remark', '', 100),
  }
  return { order_id: reserveVisit(db, memberId, { ...wish, day, phone }, now) }
}

export default defineFamily({
  spoken: { '/device-orders': 'order.status status' },
  routes: {
    'POST /device-orders': answers<typeof deviceOrderApi.createDeviceOrder>((call) =>
      call.input.has('time_slot') ? answerOnce(call, () => visit(call)) : orderOnce(call, () => order(call)),
    ),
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
