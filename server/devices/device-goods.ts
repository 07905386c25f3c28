/** What lies in the machines: goods for eggs and money, and samples to try. */
import { REFUSED } from '@/api/codes'
import type { DeviceProductRecord } from '@/api/modules/popup-store'
import { listPage, refuse, type Database, type PageWish } from '../family'
import { yuan } from '@/utils/money'
import { SAMPLES_CATEGORY } from '../samples/products'
import { DEVICE_STATUS, devices, type Device } from '../products/devices'
import { leftEach, mostEach } from '../products/product-limits'
import type { Buyer } from '../products/product-record'
import { isSample, NO_SAMPLE, priceFields, priceFor, type Product } from '../products/products'
import { addressWithCity } from '../places/city-at'
import { distance } from '../places/distance'

/**
 * left is what this one machine holds, while stock from the product row is the product's own
 * figure. brand is null for goods without one.
 */
type Goods = Product & { left: number; brand: string | null }

/**
 * Ends inside its WHERE so that callers can add their own AND and order. Each must bind :deviceId.
 */
const IN_DEVICE = `SELECT p.*, s.stock AS left, b.name AS brand FROM device_stock s JOIN product p ON p.id = s.product_id LEFT JOIN brand b ON b.id = p.brand_id
  WHERE s.device_id = :deviceId`

/**
 * The stock shown is the machine's, and the price depends on the buyer's level. limit_left needs a
 * known buyer and a product with a limit, and is left out otherwise. A sample is called one before
 * its price is looked at, so cash does not change its label.
 */
function goodsRecord(db: Database, goods: Goods, { id: buyerId, level }: Buyer): DeviceProductRecord {
  const price = priceFor(goods, level)
  return {
    id: goods.id,
    goods_id: goods.id,
    system_product_id: goods.id,
    name: goods.name,
    product_title: goods.name,
    product_desc: goods.subtitle,
    product_image: goods.image,
    images: [goods.image],
    stock: goods.left,
    limit_per_person: mostEach(goods),
    ...(buyerId !== undefined && mostEach(goods) && { limit_left: leftEach(db, goods, buyerId) }),
    category_id: goods.category_id,
    sale_mode_text: isSample(goods) ? '试用装' : price.cash ? '现金 + 金蛋' : '金蛋兑换',
    is_sample: Number(isSample(goods)) as 0 | 1,
    brand: goods.brand ?? '',
    claimed_count: goods.sales,
    integral_price: goods.points,
    money: yuan(price.cash),
    market_price: yuan(goods.worth),
    ...priceFields(price, level),
  }
}

interface GoodsWish {
  category?: number
  /** Only what can be had now, the most liked first. */
  recommended?: boolean
}

/**
 * Category 0 takes all goods, since 0 IN (0, category_id) always holds; 5 keeps only category 5.
 * By default sold-out goods stay in the list but come last, because s.stock = 0 sorts as 0 for
 * goods in stock and as 1 for the rest.
 */
export const goodsIn = (db: Database, deviceId: number, buyer: Buyer, wish: PageWish, { category = 0, recommended }: GoodsWish = {}) =>
  listPage(
    db,
    `${IN_DEVICE} AND :category IN (0, p.category_id) ${recommended ? 'AND s.stock > 0 ORDER BY p.sales DESC' : 'ORDER BY s.stock = 0, p.id'}`,
    { deviceId, category },
    wish,
    (goods: Goods) => goodsRecord(db, goods, buyer),
  )

/**
 * Goods that are sold out are still found as long as their stock row exists; without that row the
 * request is refused.
 */
export const goodsAt = (db: Database, deviceId: number, id: number, buyer: Buyer): DeviceProductRecord =>
  goodsRecord(
    db,
    db.one<Goods>(`${IN_DEVICE} AND p.id = :id`, { deviceId, id }) ?? refuse(REFUSED.notThere, '这台自助机里没有这件商品'),
    buyer,
  )

export const categoriesIn = (db: Database, deviceId: number) => {
  const ids = db.all<{ id: number; name: string | null }>(
    `SELECT DISTINCT p.category_id AS id, c.name FROM device_stock s JOIN product p ON p.id = s.product_id LEFT JOIN category c ON c.id = p.category_id
    WHERE s.device_id = :deviceId ORDER BY 1`,
    { deviceId },
  )
  // The join keeps categories without a row of their own. Samples get their name here then, and
  // others an empty one.
  return ids.map(({ id, name }) => ({ id, name: name ?? (id === SAMPLES_CATEGORY ? '试用装' : '') }))
}

export const deviceInfo = ({ name, address, latitude, longitude, status }: Device) => ({
  name,
  location: address,
  latitude,
  longitude,
  is_online: Number(status === DEVICE_STATUS.open) as 0 | 1,
})

type Place = Pick<Device, 'latitude' | 'longitude'>
/**
 * Takes metres: 850 gives '850 米', 1000 gives '1.0 公里' and 123456 gives '123 公里'. Tenths are shown
 * below 100 kilometres only.
 */
export const distanceText = (metres: number) => {
  if (metres < 1000) return `${metres} 米`
  return `${metres < 100_000 ? (metres / 1000).toFixed(1) : Math.round(metres / 1000)} 公里`
}

export function deviceRecord(db: Database, device: Device, from?: Place) {
  const isOpen = device.status === DEVICE_STATUS.open
  // Undefined without a position. The test against undefined further down lets a distance of 0
  // through, which a plain truth test would drop.
  const metres = from && distance(from, device)
  const address = from ? device.address : addressWithCity(device)
  // product_count counts kinds of goods in stock, not pieces. distance is in kilometres with two
  // decimals: 1234 metres round to 123 and give 1.23.
  return {
    id: device.id,
    name: device.name,
    device_name: device.name,
    address,
    device_addr: address,
    latitude: device.latitude,
    longitude: device.longitude,
    lat: device.latitude,
    lng: device.longitude,
    merchant_id: device.brand_id,
    status: device.status,
    is_online: Number(isOpen) as 0 | 1,
    type_name: device.name.endsWith('冰柜') ? '冰柜' : device.name.endsWith('派样机') ? '派样机' : '自助柜',
    configuration: { marketing_text: device.notice },
    product_count: db.value<number>('SELECT COUNT(*) FROM device_stock WHERE device_id = :id AND stock > 0', {
      id: device.id,
    })!,
    ...(metres !== undefined && { distance: Math.round(metres / 10) / 100, distance_formatted: distanceText(metres) }),
  }
}

/**
 * Counts kinds of samples in stock. devicesAround sets it after spreading the device record, so it
 * replaces the count of all goods there.
 */
const samplesLeft = (db: Database, id: number) =>
  db.value<number>(`SELECT COUNT(*) FROM device_stock WHERE device_id = :id AND stock > 0 AND NOT ${NO_SAMPLE}`, { id })!

/** What there is to try in each, the nearest first. Without a radius all of them, however far. */
export const devicesAround = (db: Database, from: Place, radius = 0) =>
  devices(db)
    .map((device) => ({ device, metres: distance(from, device) }))
    .filter(({ metres }) => !radius || metres <= radius)
    .sort((a, b) => a.metres - b.metres)
    .map(({ device }) => ({ ...deviceRecord(db, device, from), product_count: samplesLeft(db, device.id) }))

/** Samples as the lists of trials show them, each at the nearest open machine that has it; as long as nobody knows where the member is, at the one that holds most. */
export function sampleOffers(db: Database, { level }: Buyer, from?: Place) {
  // Without a position each machine is 0 away, so the sort below falls through to what is left.
  // Each machine the query finds must be in this map, or the comparison gives NaN.
  const far = new Map(devices(db).map((device) => [device.id, from ? distance(from, device) : 0]))
  // The first two sort keys bring the rows of one product together, as sales and id are the same
  // in each. Within them the nearest machine comes first, then the fullest.
  const found = db
    .all<Goods & { device_id: number; device_name: string }>(
      `SELECT p.*, s.stock AS left, s.device_id, d.name AS device_name, b.name AS brand FROM device_stock s
      JOIN product p ON p.id = s.product_id JOIN device d ON d.id = s.device_id LEFT JOIN brand b ON b.id = p.brand_id
      WHERE p.category_id = ${SAMPLES_CATEGORY} AND s.stock > 0 AND d.status = ${DEVICE_STATUS.open}`,
    )
    .sort((a, b) => b.sales - a.sales || a.id - b.id || far.get(a.device_id)! - far.get(b.device_id)! || b.left - a.left)
  // Keeps the first row of each run: ids 24, 24, 29 leave the first and the third. This works only
  // on the sorted list.
  return found
    .filter(({ id }, index) => id !== found[index - 1]?.id)
    .map((goods) => {
      const { points, cash } = priceFor(goods, level)
      return {
        id: goods.id,
        type: 'device',
        device_id: goods.device_id,
        device_name: goods.device_name,
        ...(from && { distance_formatted: distanceText(far.get(goods.device_id)!) }),
        name: goods.name,
        description: goods.subtitle,
        image: goods.image,
        images: [goods.image],
        category_id: goods.category_id,
        brand_id: goods.brand_id,
        brand_name: goods.brand ?? '',
        cash_price: yuan(cash),
        integral_price: points,
        original_price: yuan(goods.worth),
        applied_count: goods.sales,
        total_stock: goods.stock + goods.sales,
        available_stock: goods.stock,
        is_available: true,
      }
    })
}
