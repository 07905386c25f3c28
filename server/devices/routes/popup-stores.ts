/** Pop-up stores around the member, and what lies in their machines. */
import { REFUSED } from '@/api/codes'
import type { DeviceOrder, deviceOrderApi, popupStoreApi, PopupStoreDetail } from '@/api/modules/popup-store'
import { brandById, brandPhone, ratingOf, type Brand } from '../../brands/brands'
import { categoriesIn, deviceInfo, distanceText, goodsIn } from '../device-goods'
import { deviceOrderRecord } from '../device-orders'
import { deviceById, type Device, type PopupStore } from '../../products/devices'
import { isFollowing } from '../../friends/follows'
import type { Order } from '../../orders/order'
import { buyerOf } from '../../products/product-record'
import { answers, defineFamily, listPage, pageOf, refuse, type Call } from '../../family'
import { timeText } from '../../time'
import { addressWithCity } from '../../places/city-at'
import { distance } from '../../places/distance'

type Place = Pick<Device, 'latitude' | 'longitude'>

function storeRecord(store: PopupStore, device: Device, brand: Brand, from?: Place) {
  return {
    id: store.id,
    name: store.name,
    address: from ? device.address : addressWithCity(device),
    lat: device.latitude,
    lng: device.longitude,
    distance_text: from ? distanceText(distance(from, device)) : '',
    business_hours: `${store.opens}–${store.closes}`,
    end_time: timeText(store.ends_at),
    logo: brand.logo,
  }
}

const RUNNING = '(:running = 0 OR (starts_at <= :now AND ends_at > :now))'

/** The nearest first, where the question names a place. */
function stores({ db, input, now }: Call) {
  const running = Number(input.flag('running'))
  const from = input.place('lat', 'lng')
  const reach = input.has('radius') ? input.number('radius') * 1000 : Infinity
  const found = db
    .all<PopupStore>(`SELECT * FROM popup_store WHERE ${RUNNING} AND (:brand = 0 OR brand_id = :brand) ORDER BY id`, {
      running,
      now,
      brand: input.integer('brand_id', 0, 0),
    })
    .map((store) => ({ store, device: deviceById(db, store.id) }))
    .map((entry) => ({ ...entry, metres: from ? distance(from, entry.device) : 0 }))
    .filter(({ metres }) => metres <= reach)
    .sort((a, b) => a.metres - b.metres)
  const wish = input.page(20)
  const shown = found.slice(wish.offset, wish.offset + wish.size)
  return {
    ...pageOf(
      shown.map(({ store, device }) => storeRecord(store, device, brandById(db, store.brand_id), from)),
      found.length,
      wish,
    ),
    brands: db.all<{ id: number; name: string }>(
      `SELECT id, name FROM brand WHERE id IN (SELECT brand_id FROM popup_store WHERE ${RUNNING}) ORDER BY id`,
      { running, now },
    ),
  }
}

/** What was ordered together is one entry. */
const ownOrders = ({ db, memberId, input }: Call) =>
  listPage<Order, DeviceOrder>(
    db,
    "SELECT * FROM purchase WHERE member_id = :memberId AND way = 'device_pickup' AND batch_id IN (0, id) ORDER BY id DESC",
    { memberId },
    input.page(20),
    (order) => deviceOrderRecord(db, order),
  )

function store({ db, visitorId, input }: Call): PopupStoreDetail {
  const id = input.id()
  const found = db.one<PopupStore>('SELECT * FROM popup_store WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '没有找到这家快闪店')
  const [device, brand] = [deviceById(db, id), brandById(db, found.brand_id)]
  const goods = goodsIn(db, id, buyerOf(db, visitorId), { page: 1, size: 10, offset: 0 })
  return {
    ...storeRecord(found, device, brand),
    device,
    store_name: found.name,
    merchant: {
      id: brand.id,
      name: brand.name,
      logo: brand.logo,
      rating: ratingOf(db, brand),
      description: brand.description,
      follower_count: brand.fans,
      is_followed: isFollowing(db, visitorId, 'brand', brand.id),
    },
    images: [brand.cover_image],
    phone: brandPhone(db, brand.id),
    product_count: goods.total,
    products: goods.list,
  }
}

export default defineFamily({
  spoken: { '/popup-stores': 'list.distance_text list.status products.sale_mode_text', '/devices': 'sale_mode_text categories.name' },
  routes: {
    'GET /popup-stores': answers<typeof popupStoreApi.getPopupStores>((call) =>
      call.input.flag('my_orders') ? ownOrders(call) : stores(call),
    ),
    'GET /popup-stores/:id': answers<typeof popupStoreApi.getPopupStore>(store),
    'GET /devices/:id/products': answers<typeof deviceOrderApi.getDeviceProducts>(({ db, visitorId, input }) => {
      const device = deviceById(db, input.id())
      const wish = { category: input.integer('category_id', 0, 0), recommended: input.flag('recommend') }
      const found = goodsIn(db, device.id, buyerOf(db, visitorId), input.page(20), wish)
      return { ...found, products: found.list, categories: categoriesIn(db, device.id), device_info: deviceInfo(device) }
    }),
  },
})
