/** Machines in the street that hand out what was ordered. Each has goods of its own; the mall counts them all together. */
import { REFUSED } from '@/api/codes'
import type { deviceApi } from '@/api/modules/device'
import { answers, defineFamily, refuse, type Database, type RowOf } from '../family'
import { SAMPLE_DEVICES, SAMPLE_POPUP_STORES } from '../samples/devices'
import { SAMPLE_PRODUCTS, SAMPLES_CATEGORY } from '../samples/products'
import { DAY, lastMoment } from '../time'
import { OWN_SHOPS } from '../brands/left-alone'

export interface Device extends RowOf<typeof TABLES, 'device'> {
  /** Whose machine it is. */
  brand_id: number
  /** What the brand says at the machine. */
  notice: string
  status: (typeof DEVICE_STATUS)[keyof typeof DEVICE_STATUS]
}

export const DEVICE_STATUS = { closed: 0, open: 1 } as const

/** A brand stands around the machine for some weeks. */
export interface PopupStore extends RowOf<typeof TABLES, 'popup_store'> {
  /** That of its machine. */
  id: number
}

export const devices = (db: Database) => db.all<Device>('SELECT * FROM device ORDER BY id')

export const deviceById = (db: Database, id: number): Device =>
  db.one<Device>('SELECT * FROM device WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '没有找到这台自助机')

/** Where a product can be fetched now. */
export const devicesWith = (db: Database, productId: number) =>
  db.all<Device>(
    'SELECT * FROM device WHERE id IN (SELECT device_id FROM device_stock WHERE product_id = :productId AND stock > 0) ORDER BY id',
    { productId },
  )

export function takeFromDevice(db: Database, deviceId: number, product: { id: number; name: string }, quantity: number): void {
  const { changes } = db.run(
    'UPDATE device_stock SET stock = stock - :quantity WHERE device_id = :deviceId AND product_id = :id AND stock >= :quantity',
    { deviceId, id: product.id, quantity },
  )
  if (!changes) refuse(REFUSED.soldOut, `这台自助机里「${product.name}」不够了`)
}

/** Goods wait for a day, then others may have them. */
export const DEVICE_PATIENCE = DAY

/** What was not fetched, or came back, is filled in again. */
export const returnToDevice = (db: Database, deviceId: number, productId: number, quantity: number) =>
  db.run('UPDATE device_stock SET stock = stock + :quantity WHERE device_id = :deviceId AND product_id = :productId', {
    deviceId,
    productId,
    quantity,
  })

/** The pieces of the mall, spread over the machines that sell them. */
const SAMPLE_STOCK = SAMPLE_PRODUCTS.filter(({ way }) => way === 'device_pickup').flatMap(({ id, category, stock }) => {
  const machines = SAMPLE_DEVICES.filter(({ goods }) => goods.includes(id) || (goods.length && category === SAMPLES_CATEGORY))
  return machines.map((machine, index) => ({
    device_id: machine.id,
    product_id: id,
    stock: Math.floor(stock / machines.length) + Number(index < stock % machines.length),
  }))
})

const TABLES = `
  CREATE TABLE device (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, name TEXT NOT NULL, address TEXT NOT NULL, latitude REAL NOT NULL, longitude REAL NOT NULL,
    notice TEXT NOT NULL, status INTEGER NOT NULL);
  CREATE TABLE device_stock (
    device_id INTEGER NOT NULL, product_id INTEGER NOT NULL, stock INTEGER NOT NULL CHECK (stock >= 0), PRIMARY KEY (device_id, product_id));
  CREATE TABLE popup_store (
    id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL, name TEXT NOT NULL, opens TEXT NOT NULL, closes TEXT NOT NULL,
    starts_at INTEGER NOT NULL, ends_at INTEGER NOT NULL);
`

export default defineFamily({
  tables: TABLES,
  renews: { popup_store: `ends_at > :now OR brand_id IN ${OWN_SHOPS}` },
  firstData: (now) => ({
    device: SAMPLE_DEVICES.map(({ goods, ...device }) => ({ ...device, status: goods.length ? DEVICE_STATUS.open : DEVICE_STATUS.closed })),
    device_stock: SAMPLE_STOCK,
    popup_store: SAMPLE_POPUP_STORES.map((store) => ({ ...store, starts_at: now - 10 * DAY, ends_at: lastMoment(now, 80) })),
  }),
  routes: {
    'GET /devices/locations': answers<typeof deviceApi.getDeviceLocations>(({ db }) => ({ locations: devices(db) })),
  },
})
