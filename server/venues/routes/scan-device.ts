/** What the codes on machines and on goods lead to. Claims are orders at the machine like any other. */
import type { scanDeviceApi } from '@/api/modules/scan-device'
import { REFUSED } from '@/api/codes'
import { ORDER } from '@/api/codes/order'
import { barcodeOf, productOfBarcode } from '../../products/barcodes'
import { brandById } from '../../brands/brands'
import { deviceRecord, goodsIn } from '../../devices/device-goods'
import { placeSample } from '../../devices/device-orders'
import { orderOnce } from '../../orders/order'
import { deviceById } from '../../products/devices'
import { buyerOf } from '../../products/product-record'
import type { Product } from '../../products/products'
import { defineFamily, refuse, type Call } from '../../family'
import { fen, yuan } from '@/utils/money'
import { answersResult } from '../../results'

/** More than any machine holds. */
const ALL = { page: 1, size: 200, offset: 0 }

function claim({ db, memberId, input, now }: Call) {
  const shown = { usePoints: input.integer('integral', 0, 0), shownCash: fen(input.number('sale_price', 0)) }
  const isFree = input.oneOf('claim_type', ['free', 'integral']) === 'free'
  if (isFree && (shown.usePoints || shown.shownCash)) refuse(REFUSED.priceChanged, '价格刚刚变了，看看新的价格再领')
  const { id, status } = placeSample(db, memberId, input.id('device_id'), { productId: input.id('goods_id'), quantity: 1 }, now, shown)
  return { order_id: id, need_pay: status === ORDER.unpaid ? (1 as const) : (0 as const) }
}

export default defineFamily({
  spoken: { '/h5/scan/device': 'device_type' },
  routes: {
    'GET /h5/scan/device': answersResult<typeof scanDeviceApi.getDevice>(({ db, input, visitorId }) => {
      const device = deviceById(db, input.id('device_id'))
      const { id, name, logo } = brandById(db, device.brand_id)
      return {
        device: {
          id: device.id,
          device_code: `PK-${String(device.id).padStart(4, '0')}`,
          device_name: device.name,
          location: device.address,
          status: device.status,
          device_type: deviceRecord(db, device).type_name,
        },
        brand: { id, name, logo },
        goods_list: goodsIn(db, device.id, buyerOf(db, visitorId), ALL).list.map((goods) => ({
          id: goods.id,
          goods_id: goods.id,
          goods_name: goods.name,
          goods_img: goods.product_image,
          integral: goods.price_points_payable,
          sale_price: goods.price_cash_payable,
          stock: goods.stock,
          limit_left: goods.limit_left,
        })),
      }
    }),
    'POST /device/order/create': answersResult<typeof scanDeviceApi.claimGoods>((call) => orderOnce(call, () => claim(call))),
    'GET /api/product/by-barcode': answersResult<typeof scanDeviceApi.findByBarcode>(({ db, input }) => {
      const barcode = input.text('barcode', undefined, 60)
      const product = db.one<Product>('SELECT * FROM product WHERE id = :id AND on_shelf', { id: productOfBarcode(barcode) })
      return product && { image: product.image, name: product.name, barcode: barcodeOf(product.id), price: yuan(product.worth) }
    }),
  },
})
