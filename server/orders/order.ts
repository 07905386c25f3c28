/** An order of the mall or of a brand's shop. */
import { defineFamily, refuse, type Call, type Database, type RowOf } from '../family'
import { fen, FEN_PER_EGG } from '@/utils/money'
import { SAMPLE_STORES } from '../samples/brands'
import { sampleAddress } from '../samples/members'
import { SAMPLE_SHOP_ORDERS, orderBookings, ordersAfter } from '../samples/orders'
import { isBrandShop, productImage, SAMPLE_PRODUCTS } from '../samples/products'
import { DAY, dayText } from '../time'
import { addressRecord } from '../members/addresses'
import { answerOnce } from '../eggs/requests'
import { REFUSED } from '@/api/codes'
import { ORDER, type OrderStatus } from '@/api/codes/order'
import type { Product } from '../products/products'
import { hasCome } from '../members/sample-members'
import { OWN_SHOPS } from '../brands/left-alone'
import { TRAVEL } from './parcels'

/** A gift waits for the friend, whose order it then becomes. */
export const GIFT = { none: 0, waiting: 1, claimed: 2 } as const

export const GIFT_LIFE = DAY

export interface Order extends RowOf<typeof TABLES, 'purchase'> {
  /** Who gave the eggs and the money, and gets them back. */
  payer_id: number
  source: 'integral' | 'merchant'
  /** For all pieces together; money in fen, with shipping, less the coupon. */
  points: number
  way: Product['way']
  /** Orders that are paid for together carry the id of the first. */
  batch_id: number
  gift: (typeof GIFT)[keyof typeof GIFT]
  status: OrderStatus
  /** Shown at the counter; exists once the order is paid. */
  code: string
  /** When the parcel left, of an exchange the newer one. */
  sent_at: number | null
  /** What the shop said when it sent it; empty where the carrier is played. */
  courier: string
  /** Those of parcels which came back. */
  last_tracking_no: string
}

export interface Receiver {
  /** Where it is one of the member's addresses. */
  id?: number
  consignee: string
  phone: string
  full_address: string
}

/**
 * In SQL, for a row of `purchase`: it was paid for, and kept. What goes by sales asks here: boards, figures of brands and how often
 * a thing was sold.
 */
export const IS_SOLD = `paid_at IS NOT NULL AND status NOT IN (${ORDER.cancelled}, ${ORDER.refunded})`

export const ownOrder = (db: Database, id: number, memberId: number): Order =>
  db.one<Order>('SELECT * FROM purchase WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
  refuse(REFUSED.orderMissing, '订单不存在')

/** Places an order once, however often it is asked for; after it was called off, the same is another order. */
export const orderOnce = <Answer extends { order_id: number }>(call: Call, place: () => Answer): Answer =>
  answerOnce(
    call,
    place,
    ({ order_id }) =>
      !call.db.has(`SELECT 1 FROM purchase WHERE id = :order_id AND status IN (${ORDER.cancelled}, ${ORDER.refunded})`, { order_id }),
  )

const TABLES = `
  CREATE TABLE purchase (
    id INTEGER PRIMARY KEY AUTOINCREMENT, order_no TEXT NOT NULL UNIQUE, member_id INTEGER NOT NULL, payer_id INTEGER NOT NULL, product_id INTEGER NOT NULL, source TEXT NOT NULL, brand_id INTEGER NOT NULL,
    name TEXT NOT NULL, image TEXT NOT NULL, sku_key TEXT NOT NULL, sku_name TEXT NOT NULL, quantity INTEGER NOT NULL, points INTEGER NOT NULL, cash INTEGER NOT NULL,
    shipping INTEGER NOT NULL DEFAULT 0, discount INTEGER NOT NULL DEFAULT 0, way TEXT NOT NULL, store_id INTEGER NOT NULL DEFAULT 0, device_id INTEGER NOT NULL DEFAULT 0, address TEXT NOT NULL,
    remark TEXT NOT NULL DEFAULT '', batch_id INTEGER NOT NULL DEFAULT 0, gift INTEGER NOT NULL DEFAULT 0, status INTEGER NOT NULL, code TEXT NOT NULL DEFAULT '', used_at INTEGER, created_at INTEGER NOT NULL, paid_at INTEGER, changed_at INTEGER NOT NULL, sent_at INTEGER,
    courier TEXT NOT NULL DEFAULT '', tracking_no TEXT NOT NULL DEFAULT '', last_tracking_no TEXT NOT NULL DEFAULT '', sent_note TEXT NOT NULL DEFAULT '');
  CREATE INDEX purchase_time ON purchase (created_at, status, product_id);
  CREATE INDEX purchase_product ON purchase (product_id, status, sku_name);
  CREATE INDEX purchase_brand ON purchase (brand_id, source, paid_at, status, cash, points, payer_id, store_id);
  CREATE INDEX purchase_shop ON purchase (brand_id, source, status, way);
  CREATE INDEX purchase_sent ON purchase (brand_id, source, way, sent_at) WHERE sent_at IS NOT NULL;
  CREATE INDEX purchase_code ON purchase (code);
  CREATE INDEX purchase_paid ON purchase (paid_at, payer_id);
  CREATE INDEX purchase_payer ON purchase (payer_id, paid_at);
  CREATE INDEX purchase_gift ON purchase (gift, status, paid_at);
  CREATE INDEX purchase_way ON purchase (status, way, changed_at);
  CREATE INDEX purchase_member ON purchase (member_id, status);
  CREATE INDEX purchase_status ON purchase (status, changed_at);
`

export default defineFamily({
  deeds: { orders: `payer_id AS member_id, paid_at AS at FROM purchase WHERE ${IS_SOLD}` },
  noticeKinds: [{ category: 'order', type: 'order', name: '订单进度', note: '发货、取货、套餐和礼物', place: 10 }],
  tables: TABLES,
  personal: { purchase: { address: {}, remark: '' } },
  openingEggs: orderBookings,
  // What pays somebody a commission has to come to its end.
  renews: {
    purchase: `${hasCome()} OR ${hasCome('payer_id')} OR brand_id IN ${OWN_SHOPS}
      OR EXISTS (SELECT 1 FROM order_share s WHERE s.order_id = purchase.id AND ${hasCome('s.member_id')})`,
  },
  firstData: (now, _, begun) => ({
    purchase: [...ordersAfter(Math.floor((now - begun) / DAY)), ...SAMPLE_SHOP_ORDERS].map(
      ([id, payer_id, product_id, quantity, status, hours, friend]) => {
        const { key, name, brand, way, specs, ...price } = SAMPLE_PRODUCTS.find((product) => product.id === product_id)!
        const at = now - hours * 3600_000
        const member_id = friend || payer_id
        const code = way === 'express' || way === 'digital' ? '' : String(530000000000 + id * 7919)
        const isAtDevice = way === 'device_pickup'
        const isShop = isBrandShop(product_id)
        const isHandedOver = status > ORDER.paid && status !== ORDER.cancelled
        return {
          id,
          order_no: `${dayText(at).replaceAll('-', '')}${String(id).padStart(9, '0')}`,
          member_id,
          payer_id,
          product_id,
          source: isShop ? 'merchant' : 'integral',
          brand_id: brand,
          name,
          image: productImage(key),
          sku_key: Object.keys(specs).length ? `${product_id}-1` : '',
          sku_name: Object.values(specs)
            .map(([first]) => first)
            .join(' / '),
          quantity,
          // In the shops they paid with money alone.
          points: isShop ? 0 : price.points * quantity,
          cash: (fen(price.cash) + (isShop ? price.points * FEN_PER_EGG : 0)) * quantity,
          way,
          store_id: code && !isAtDevice ? SAMPLE_STORES.find((store) => store.brand_id === brand)!.id : 0,
          device_id: isAtDevice ? 2 : 0,
          address: way === 'express' && friend !== 0 ? addressRecord({ id: member_id, ...sampleAddress(member_id), is_default: 1 }) : {},
          gift: friend === undefined ? GIFT.none : friend ? GIFT.claimed : GIFT.waiting,
          status,
          code,
          used_at: code && isHandedOver ? at + DAY : null,
          created_at: at,
          paid_at: at,
          // A parcel was received when it came.
          changed_at: way === 'express' && status === ORDER.completed ? Math.min(now, at + TRAVEL) : at,
          sent_at: way === 'express' && isHandedOver ? at : null,
        }
      },
    ),
  }),
})
