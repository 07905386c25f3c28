/** Samples to try, from a machine around the corner. */
import { REFUSED } from '@/api/codes'
import type { deviceApi } from '@/api/modules/device'
import type { trialApi } from '@/api/modules/trial'
import { deviceInfo, deviceRecord, devicesAround, goodsAt } from '../device-goods'
import { confirmTaken, ownDeviceOrder, placeSample } from '../device-orders'
import { deviceById } from '../../products/devices'
import { cancelOrder } from '../../orders/ending'
import { buyerOf } from '../../products/product-record'
import { orderOnce } from '../../orders/order'
import { answers, defineFamily, pageFrom, refuse, type Call } from '../../family'
import { yuan } from '@/utils/money'
import { sampleOrderRecord } from '../../trials/machine-samples'

function order({ db, memberId, input, now }: Call) {
  const line = { productId: input.id('product_id'), quantity: input.integer('quantity', 1, 1) }
  const { id, cash, paid_at } = placeSample(db, memberId, input.id('device_id'), line, now)
  return { order_id: id, need_pay: !paid_at, money: yuan(cash) }
}

export default defineFamily({
  spoken: {
    '/trial/devices/nearby': 'list.distance_formatted list.type_name',
    '/devices': 'product.sale_mode_text type_name list.type_name',
  },
  routes: {
    'GET /trial/devices/nearby': answers<typeof trialApi.getNearbyDevices>(({ db, input }) => {
      const found = devicesAround(
        db,
        { latitude: input.number('lat', 22.5), longitude: input.number('lng', 113.9) },
        Math.max(0, input.number('radius', 0)),
      )
      return pageFrom(found, input.page(20))
    }),
    'GET /devices/:id': answers<typeof deviceApi.getDeviceDetail>(({ db, input }) => deviceRecord(db, deviceById(db, input.id()))),
    'GET /devices/:id/products/:productId': answers<typeof deviceApi.getDeviceProductDetail>(({ db, visitorId, input }) => {
      const device = deviceById(db, input.id())
      return { product: goodsAt(db, device.id, input.id('productId'), buyerOf(db, visitorId)), device_info: deviceInfo(device) }
    }),
    'POST /devices/orders': answers<typeof deviceApi.createExchangeOrder>((call) => orderOnce(call, () => order(call))),
    'GET /devices/orders/:id': answers<typeof deviceApi.getDeviceOrderDetail>(({ db, memberId, input }) => ({
      order: sampleOrderRecord(db, ownDeviceOrder(db, input.id(), memberId)),
    })),
    // Its page shows the sample alone, whatever else the machine keeps for the member.
    'POST /devices/orders/:id/cancel': answers<typeof deviceApi.cancelDeviceOrder>(({ db, memberId, input, now }) =>
      cancelOrder(db, ownDeviceOrder(db, input.id(), memberId).id, memberId, now, true),
    ),
    'POST /devices/orders/:id/confirm': answers<typeof deviceApi.confirmDeviceOrder>(({ db, memberId, input, now }) =>
      confirmTaken(db, input.id(), memberId, now),
    ),
    // The provider alone says what is paid; here one hears whether it has said so.
    'POST /devices/orders/:id/pay-result': answers<typeof deviceApi.confirmLocalPay>(({ db, memberId, input }) => {
      if (!ownDeviceOrder(db, input.id(), memberId).paid_at) refuse(REFUSED.paymentMissing, '还没有收到付款')
    }),
  },
})
