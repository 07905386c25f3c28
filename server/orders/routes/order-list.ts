/** All orders of a member in one list, the way of their parcels, and what came with them. */
import type { exchangeApi } from '@/api/modules/exchange'
import type { orderApi } from '@/api/modules/order'
import { afterSaleFields } from '../after-sales'
import { MEAL_ROWS, mealOf, mealRecord } from '../../dining/dining'
import { boughtCombo, COMBO_ROWS, comboAsOrder } from '../../dining/combo-orders'
import { DISH_ORDER_ROWS, dishOrderRecord, ownDishOrder } from '../../dining/dish-orders'
import { LOOKED_FOR, orderRecord } from '../order-record'
import { ownApplication, TRIAL_ORDER_ROWS, trialOrderRecord } from '../../trials/trial-applications'
import { NO_SAMPLE } from '../../products/products'
import { ORDER } from '@/api/codes/order'
import { ownOrder, type Order } from '../order'
import { confirmReceipt } from '../handing-over'
import { parcelOf } from '../parcels'
import { reviewableCount, reviewFields } from '../../products/product-reviews'
import { BELONGS, ONE_ORDER, ORDER_NO, wholeOrder } from '../whole-orders'
import { answers, defineFamily, listPage, type Call } from '../../family'
import { hasWord, holds } from '../../shared/find-words'

const STATUSES = {
  pending: ORDER.unpaid,
  processing: ORDER.paid,
  shipped: ORDER.shipped,
  completed: ORDER.completed,
  cancelled: ORDER.cancelled,
}

/** The order centre counts in its own way, and reads the names. */
const CENTRE: [name: string, status?: number][] = [
  ['all'],
  ['pending_pay', ORDER.unpaid],
  ['pending_ship', ORDER.paid],
  ['pending_receive', ORDER.shipped],
  ['completed', ORDER.completed],
  ['canceled', ORDER.cancelled],
]
const centreName = (status: number) =>
  CENTRE.find(([, code]) => code === status)?.[0] ?? (status === ORDER.refunding ? 'refunding' : 'refunded')

/** By its name, by its number, or with a type by the number that the order centre gives it. */
function statusAsked({ input }: Call): number | undefined {
  const status = input.text('status', '')
  // The brands' own lists say it in this way.
  if (status === 'paid') return ORDER.paid
  if (!/^\d$/.test(status)) return input.pick('status', STATUSES)
  return input.has('type') ? CENTRE[Number(status)]?.[1] : Number(status)
}

function listed({ db, now }: Call, order: Order) {
  const record = orderRecord(db, order, now)
  const { company, latest_status, tracking_number } = parcelOf(order, now) ?? {}
  return {
    ...record,
    ...afterSaleFields(db, order, now),
    ...reviewFields(db, order),
    integral_amount: record.total_points,
    cash_amount: record.total_cash,
    ...(company && { tracking_number, logistics: { company, latest_status } }),
  }
}

/** Samples are tried; flash sales and group-buys are activities. */
const KIND = `CASE WHEN NOT ${NO_SAMPLE} THEN 'trial' WHEN id IN (SELECT order_id FROM offer_order) THEN 'activity' ELSE 'exchange' END`
/** Of the mall and the shops, what was ordered at a table, dishes and set meals. An order is found by each of its goods. */
const ROWS = `SELECT MIN(id) AS id, ',' || group_concat(brand_id) || ',' AS brands, group_concat(name, ' ') AS name, ${ORDER_NO} AS order_no, created_at, status, code, way, ${KIND} AS kind
  FROM purchase WHERE ${BELONGS} GROUP BY ${ONE_ORDER}
  UNION ALL SELECT id, ',' || brand_id || ',', name, order_no, created_at, status, 'table', '', 'food' FROM (${MEAL_ROWS})
  UNION ALL SELECT id, ',' || brand_id || ',', name, order_no, created_at, status, code, 'dish', 'exchange' FROM (${DISH_ORDER_ROWS})
  UNION ALL SELECT id, ',' || brand_id || ',', name, order_no, created_at, status, code, 'combo', 'exchange' FROM (${COMBO_ROWS})`
/** The order centre shows beside them what members try at home. */
const CENTRE_ROWS = `${ROWS} UNION ALL SELECT id, ',', name, order_no, created_at, status, '', 'applied', 'trial' FROM (${TRIAL_ORDER_ROWS})`
type Row = Pick<Order, 'id' | 'status'> & {
  kind: 'exchange' | 'food' | 'trial' | 'activity'
  way: Order['way'] | 'dish' | 'combo' | 'applied'
}

function shown(call: Call, { id, kind, way }: Row) {
  const { db, memberId, now } = call
  if (kind === 'food') return mealRecord(db, mealOf(db, id, memberId)!)
  if (way === 'dish') return dishOrderRecord(db, ownDishOrder(db, id, memberId)!)
  if (way === 'combo') return comboAsOrder(db, boughtCombo(db, id, memberId)!)
  if (way === 'applied') return trialOrderRecord(db, ownApplication(db, id, memberId), now)
  return { ...listed(call, ownOrder(db, id, memberId)), type: kind }
}

/** What was bought, by a word of its name in either language. */
const goodsWith = ({ db, memberId }: Call, keyword: string) =>
  JSON.stringify(
    db
      .all<{ name: string }>('SELECT DISTINCT name FROM purchase WHERE member_id = :memberId', { memberId })
      .flatMap(({ name }) => (hasWord(keyword, name) ? name : [])),
  )

function list(call: Call) {
  const { db, memberId, input } = call
  const status = statusAsked(call)
  const type = input.text('type', '')
  // Only these two have the tabs for it.
  const channel = ['exchange', 'trial'].includes(type) ? input.text('channel', '') : ''
  const keyword = input.text('keyword', '', 50)
  const brand = input.integer('brand_id', 0, 0)
  const found = listPage(
    db,
    `SELECT * FROM (${type ? CENTRE_ROWS : ROWS}) WHERE (:status IS NULL OR ${LOOKED_FOR} = :status)
    AND :type IN ('', 'all', kind) AND (:channel = '' OR :channel = IIF(way = 'device_pickup', 'device', 'online'))
    AND instr(brands, :brand) > 0
    AND (${holds("name || ' ' || order_no")} OR EXISTS (SELECT 1 FROM json_each(:goods) WHERE instr(name, value) > 0))
    ORDER BY created_at DESC, id DESC`,
    { memberId, status, type, channel, keyword, goods: keyword ? goodsWith(call, keyword) : '[]', brand: brand ? `,${brand},` : '' },
    input.page(),
    (row: Row) => ({ ...shown(call, row), ...(type && { status: centreName(row.status) }) }),
  )
  const counts = db.all<{ status: number; count: number }>(`SELECT ${LOOKED_FOR} AS status, COUNT(*) AS count FROM (${ROWS}) GROUP BY 1`, {
    memberId,
  })
  return {
    ...found,
    status_counts: Object.fromEntries(
      Object.entries(STATUSES).map(([name, value]) => [name, counts.find((row) => row.status === value)?.count ?? 0]),
    ),
  }
}

/** Codes to show in a shop, and proofs of what was given online. */
function benefits({ db, memberId, input }: Call) {
  if (mealOf(db, input.id(), memberId) || ownDishOrder(db, input.id(), memberId)) return []
  const order = ownOrder(db, input.id(), memberId)
  if (order.code)
    return wholeOrder(db, order).map(({ id, name, code, used_at, status }) => ({
      id,
      name,
      code,
      status_text: used_at ? '已使用' : status === ORDER.paid ? '待使用' : '已失效',
    }))
  return order.way === 'digital' && order.status === ORDER.completed
    ? [{ id: order.id, name: order.name, code: order.order_no, status_text: '已发放' }]
    : []
}

export default defineFamily({
  spoken: {
    '/orders':
      'list.name products.name payment_method statusDesc kept_text company latest_status logistics.company type_name usage_method notice delivery_info.label',
  },
  routes: {
    'GET /orders': answers<typeof orderApi.getOrderList>(list),
    'GET /exchanges/order-status-counts': answers<typeof orderApi.getOrderStatusCounts>(({ db, input, memberId }) => {
      // The mall's own list holds nothing that was ordered at a table.
      const counted = input.flag('mall') ? "kind <> 'food' AND way NOT IN ('dish', 'combo')" : '1'
      const rows = db.all<{ status: number; count: number }>(
        `SELECT ${LOOKED_FOR} AS status, COUNT(*) AS count FROM (${ROWS}) WHERE ${counted} GROUP BY 1`,
        { memberId },
      )
      const count = (...statuses: number[]) =>
        rows.filter(({ status }) => statuses.includes(status)).reduce((sum, row) => sum + row.count, 0)
      return {
        total: count(0, 1, 2, 3, 4, 5, 6),
        pending_payment: count(ORDER.unpaid),
        pending_ship: count(ORDER.paid),
        pending_receive: count(ORDER.shipped),
        pending_review: reviewableCount(db, memberId),
        // What has ended waits for nobody.
        after_sale: count(ORDER.refunding),
      }
    }),
    'POST /orders/:id/confirm': answers<typeof orderApi.confirmReceive>(({ db, input, memberId, now }) => {
      confirmReceipt(db, input.id(), memberId, now)
      return { message: '已确认收货' }
    }),
    'GET /exchanges/orders/:id/benefit': answers<typeof exchangeApi.getOrderBenefit>((call) => ({ list: benefits(call) })),
    'GET /orders/:id/logistics': answers<typeof orderApi.getLogistics>(({ db, input, memberId, now }) => {
      const order = ownOrder(db, input.id(), memberId)
      const { consignee = '', phone = '', full_address = '' } = JSON.parse(order.address) as Record<string, string>
      const isComing = order.way === 'express' && (order.status === ORDER.unpaid || order.status === ORDER.paid)
      return {
        ...(parcelOf(order, now) ?? { company: '', tracking_number: '', latest_status: '', steps: [] }),
        is_coming: isComing,
        receiver: consignee,
        phone,
        full_address,
      }
    }),
  },
})
