/** Pop-up stores around the member, and what lies in their machines. */
import type { DeviceOrder, deviceOrderApi, popupStoreApi, PopupStoreDetail } from '@/api/modules/popup-store'
import { brandById, distance, type Brand } from '../domain/brands'
import { deviceOrderRecord } from '../domain/device-orders'
import { deviceById, type Device, type PopupStore } from '../domain/devices'
import type { Order } from '../domain/orders'
import { buyerOf, type Buyer } from '../domain/product-record'
import { priceFields, priceFor, type Product } from '../domain/products'
import { answers, defineFamily, listPage, pageOf, refuse, type Call, type Database, type PageWish } from '../family'
import { timeText } from '../time'

/**
 * Lists pop-up stores, shows one of them, and lists the goods in a device. A store and its device
 * share one id, which is why store ids go straight into deviceById. The list and the detail page
 * both build on storeRecord, and the detail page and the device route both take their goods from
 * goodsIn, priced for the buyer's level. With the my_orders flag the list route answers with the
 * member's device orders instead of stores.
 */
type Place = Pick<Device, 'latitude' | 'longitude'>

/**
 * 850 gives 850 米 and 1540 gives 1.5 公里.
 */
const distanceText = (metres: number) => (metres < 1000 ? `${metres} 米` : `${(metres / 1000).toFixed(1)} 公里`)

/**
 * Address and position come from the device, name and hours from the store, the logo from the
 * brand. Without a starting place the distance stays an empty text, as on the detail page.
 */
function storeRecord(store: PopupStore, device: Device, brand: Brand, from?: Place) {
  return {
    id: store.id,
    name: store.name,
    address: device.address,
    lat: device.latitude,
    lng: device.longitude,
    distance_text: from ? distanceText(distance(from, device)) : '',
    business_hours: `${store.opens}–${store.closes}`,
    end_time: timeText(store.ends_at),
    logo: brand.logo,
  }
}

/**
 * Both queries that splice this in must bind :running and :now. The start counts and the end
 * doesn't, so a store that ends exactly now has stopped running. A :running of 0 switches the test
 * off.
 */
const RUNNING = '(:running = 0 OR (starts_at <= :now AND ends_at > :now))'

/** The nearest first, where the question names a place. */
function stores({ db, input, now }: Call) {
  const running = Number(input.flag('running'))
  // One coordinate alone counts as no place. Each distance is then 0, and the stores keep the id
  // order of the query.
  const from = input.has('lat') && input.has('lng') ? { latitude: input.number('lat'), longitude: input.number('lng') } : undefined
  // The radius is sent in kilometres and compared in metres, so 3 becomes 3000. Infinity lets
  // everything through when none is sent.
  const reach = input.has('radius') ? input.number('radius') * 1000 : Infinity
  // Distances are worked out here and not in SQL, so all matching stores must be loaded, filtered
  // and sorted before a page can be cut. The sort is stable: stores equally far away stay in id
  // order.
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
  // The total is what remains after the radius filter. The brands ignore the chosen brand and the
  // radius, so the other brands are still named once one is picked.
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

/**
 * The stock in one device, which the query in goodsIn adds to the product's columns.
 */
type Goods = Product & { left: number }

/**
 * A category of 0 means all of them. In the ordering, s.stock = 0 is 0 for goods in stock and 1
 * for sold-out ones, so sold-out goods stay listed but come last.
 */
function goodsIn(db: Database, deviceId: number, { level }: Buyer, category: number, wish: PageWish) {
  return listPage(
    db,
    `SELECT p.*, s.stock AS left FROM device_stock s JOIN product p ON p.id = s.product_id
    WHERE s.device_id = :deviceId AND (:category = 0 OR p.category_id = :category) ORDER BY s.stock = 0, p.id`,
    { deviceId, category },
    wish,
    (goods: Goods) => {
      // The price depends on the buyer's level, and its cash part decides the mode text, while
      // integral_price is the product's own points. As priceFields is spread last, its values win
      // over fields of the same name above.
      const price = priceFor(goods, level)
      return {
        id: goods.id,
        goods_id: goods.id,
        system_product_id: goods.id,
        product_title: goods.name,
        product_desc: goods.subtitle,
        product_image: goods.image,
        stock: goods.left,
        category_id: goods.category_id,
        sale_mode_text: price.cash ? '现金 + 金蛋' : '金蛋兑换',
        integral_price: goods.points,
        ...priceFields(price, level),
      }
    },
  )
}

function store({ db, visitorId, input }: Call): PopupStoreDetail {
  const id = input.id()
  const found = db.one<PopupStore>('SELECT * FROM popup_store WHERE id = :id', { id }) ?? refuse(404, '没有找到这家快闪店')
  const [device, brand] = [deviceById(db, id), brandById(db, found.brand_id)]
  // A fixed first page of ten from all categories. product_count is the total, so 25 goods show as
  // ten products and a count of 25.
  const goods = goodsIn(db, id, buyerOf(db, visitorId), 0, { page: 1, size: 10, offset: 0 })
  return {
    ...storeRecord(found, device, brand),
    device,
    store_name: found.name,
    merchant: { name: brand.name, logo: brand.logo, follower_count: brand.fans },
    images: [brand.cover_image],
    phone: db.one<{ phone: string }>('SELECT phone FROM store WHERE brand_id = :id ORDER BY id LIMIT 1', { id: brand.id })?.phone ?? '',
    product_count: goods.total,
    products: goods.list,
  }
}

export default defineFamily({
  spoken: { '/popup-stores': 'list.distance_text list.status', '/devices': 'sale_mode_text categories.name' },
  routes: {
    'GET /popup-stores': answers<typeof popupStoreApi.getPopupStores>((call) =>
      call.input.flag('my_orders') ? ownOrders(call) : stores(call),
    ),
    'GET /popup-stores/:id': answers<typeof popupStoreApi.getPopupStore>(store),
    'GET /devices/:id/products': answers<typeof deviceOrderApi.getDeviceProducts>(({ db, visitorId, input }) => {
      const { id } = deviceById(db, input.id())
      // The categories are read without the category filter and without a look at the stock, so
      // choosing one category doesn't shorten the list to choose from.
      return {
        ...goodsIn(db, id, buyerOf(db, visitorId), input.integer('category_id', 0, 0), input.page(20)),
        categories: db.all<{ id: number; name: string }>(
          `SELECT * FROM category WHERE id IN
          (SELECT category_id FROM product WHERE id IN (SELECT product_id FROM device_stock WHERE device_id = :id)) ORDER BY id`,
          { id },
        ),
      }
    }),
  },
})
