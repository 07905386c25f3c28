/** What comes online: a code to redeem somewhere else, a prop to wear here, or a good deed. */
import { randomInt } from 'node:crypto'
import type { DeliveryStatus, OrderRecord } from '@/api/modules/order'
import { ORDER } from '@/api/codes/order'
import { defineFamily, type Database, type RowOf } from '../family'
import { PROPS_CATEGORY } from '../samples/products'
import { dayText, lastMoment } from '../time'
import type { Order } from '../orders/order'
import { hasTag, productById } from './products'

const LIFE_DAYS = 30
/** Without letters and figures that look alike. */
const SIGNS = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789'
const newKey = () => Array.from({ length: 3 }, () => Array.from({ length: 4 }, () => SIGNS[randomInt(SIGNS.length)]).join('')).join('-')

type Key = RowOf<typeof TABLES, 'digital_key'>

const KINDS = {
  key: {
    type_name: '兑换码',
    usage_method: ['复制激活码和密码', '到商家的应用或网站里兑换', '兑换好就能用了'],
    notice: '激活码只能兑换一次，不要告诉别人。',
  },
  prop: { type_name: '装扮道具', usage_method: ['打开“我的道具”', '选中它，点“佩戴”'], notice: '' },
  deed: { type_name: '公益', usage_method: [], notice: '谢谢你的心意。' },
}

/** Nothing for what comes by post or is fetched. */
export function digitalFields(db: Database, order: Order, now: number): Partial<OrderRecord> {
  if (order.way !== 'digital') return {}
  const product = productById(db, order.product_id)
  const kind = hasTag(product, 'key') ? 'key' : product.category_id === PROPS_CATEGORY ? 'prop' : 'deed'
  const key = db.one<Key>('SELECT * FROM digital_key WHERE order_id = :id', { id: order.id })
  const isHere = order.status === ORDER.completed && (kind !== 'key' || !!key)
  const status: DeliveryStatus =
    order.status > ORDER.completed ? 'failed' : !isHere ? 'pending' : key && key.ends_at <= now ? 'expired' : 'success'
  return {
    delivery_status: status,
    ...KINDS[kind],
    ...(isHere && key && { delivery_info: { label: '激活码', code: key.code, password: key.password, valid_date: dayText(key.ends_at) } }),
  }
}

const TABLES =
  'CREATE TABLE digital_key (order_id INTEGER PRIMARY KEY, code TEXT NOT NULL UNIQUE, password TEXT NOT NULL, ends_at INTEGER NOT NULL)'

export default defineFamily({
  tables: TABLES,
  firstData: (now) => ({ digital_key: [{ order_id: 23, code: 'K7MW-2QXD-9HTA', password: '618204', ends_at: lastMoment(now, 25) }] }),
  /** The maker of the goods is played: the keys are there as soon as the order was handed over, one for each piece. */
  passTime(db, now) {
    for (const { id, quantity } of db.all<Pick<Order, 'id' | 'quantity'>>(
      `SELECT o.id, o.quantity FROM product p CROSS JOIN purchase o ON o.product_id = p.id
      WHERE +o.way = 'digital' AND o.status = ${ORDER.completed} AND p.tags LIKE '%"key"%' AND o.id NOT IN (SELECT order_id FROM digital_key)`,
    ))
      db.insert('digital_key', {
        order_id: id,
        // Each line is a key of its own; one password opens them all.
        code: Array.from({ length: quantity }, newKey).join('\n'),
        password: String(randomInt(1e5, 1e6)),
        ends_at: lastMoment(now, LIFE_DAYS),
      })
  },
})
