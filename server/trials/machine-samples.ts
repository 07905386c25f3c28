/** Samples out of a machine: how far a member is with each, beside whatever else they try. */
import type { DeviceTrialOrderRecord } from '@/api/modules/device'
import { ORDER, type OrderStatus } from '@/api/codes/order'
import type { Database } from '../family'
import { PAY_WITHIN, yuan } from '@/utils/money'
import { SAMPLES_CATEGORY } from '../samples/products'
import { timeText } from '../time'
import { brandById } from '../brands/brands'
import { deviceById, DEVICE_PATIENCE } from '../products/devices'
import { ownDeviceOrder } from '../devices/device-orders'
import type { Order } from '../orders/order'
import { limitOf } from '../products/product-limits'
import { productById } from '../products/products'
import { defineTrialList, reportFields } from './trial-applications'

const hasLeft = (db: Database, deviceId: number, productId: number) =>
  db.has('SELECT 1 FROM device_stock WHERE device_id = :deviceId AND product_id = :productId AND stock > 0', { deviceId, productId })

/** 0 waits, 1 was fetched, 2 waited too long, 3 was cancelled. */
function claimStatus({ status, paid_at, changed_at }: Order): 0 | 1 | 2 | 3 {
  if (status === ORDER.unpaid || status === ORDER.paid) return 0
  if (status !== ORDER.cancelled) return 1
  return paid_at && changed_at >= paid_at + DEVICE_PATIENCE ? 2 : 3
}

const payUntil = ({ status, created_at }: Order) => (status === ORDER.unpaid ? timeText(created_at + PAY_WITHIN) : '')
const reportOf = (db: Database, orderId: number) =>
  db.value<number>('SELECT id FROM trial_report WHERE order_id = :orderId', { orderId }) ?? 0

/** Whether the machine gives this member the same once more. */
function canTakeAgain(db: Database, { device_id, product_id, member_id }: Order): boolean {
  const product = productById(db, product_id)
  return !!product.on_shelf && hasLeft(db, device_id, product_id) && !limitOf(db, product, member_id)
}

/** The same sample, taken again since. */
const newerOf = (db: Database, { id, member_id, product_id }: Order) =>
  db.value<number>(
    `SELECT id FROM purchase WHERE member_id = :member_id AND product_id = :product_id AND id > :id AND status <> ${ORDER.cancelled} ORDER BY id DESC`,
    { id, member_id, product_id },
  ) ?? 0

export function sampleOrderRecord(db: Database, order: Order): DeviceTrialOrderRecord {
  const device = deviceById(db, order.device_id)
  const status = claimStatus(order)
  // One that replaces another waits from then on.
  const waitsSince = order.status === ORDER.paid ? order.changed_at : order.paid_at
  return {
    id: order.id,
    out_trade_no: order.order_no,
    pay_status: order.paid_at ? 2 : 0,
    money: yuan(order.cash),
    integral: order.points,
    claim_status: status,
    pick_up_code: order.status === ORDER.paid ? order.code : '',
    pay_until: payUntil(order),
    pickup_expired_at: waitsSince ? timeText(waitsSince + DEVICE_PATIENCE) : '',
    create_time: timeText(order.created_at),
    product_title: order.name,
    product_image: order.image,
    good_id: order.product_id,
    device_id: order.device_id,
    device_info: { device_name: device.name, device_addr: device.address },
    pays_back: 1,
    report_id: reportOf(db, order.id),
    ...(order.status === ORDER.cancelled && { can_take_again: Number(canTakeAgain(db, order)), newer_id: newerOf(db, order) }),
  }
}

export const isReported = (db: Database, orderId: number) => !!reportOf(db, orderId)

/** Ordered at a machine's shop, where several things are paid for together, and eggs alone wait for a yes. */
const isPaidInShop = ({ status, batch_id, cash }: Order) => status === ORDER.unpaid && (!!batch_id || !cash)

/** How the list of all that a member tries counts: 0 unpaid, 1 to be fetched, 2 ended, 3 fetched, 4 told of. */
const TRIED = { [ORDER.unpaid]: 0, [ORDER.paid]: 1, [ORDER.cancelled]: 2 }
const TRIED_TEXT = ['待付款', '待取货', '已结束', '已取走', '已写报告']
const IS_SAMPLE = `product_id IN (SELECT id FROM product WHERE category_id = ${SAMPLES_CATEGORY})`

defineTrialList('device', {
  rows: `SELECT id, CASE status ${Object.entries(TRIED)
    .map(([status, tried]) => `WHEN ${status} THEN ${tried}`)
    .join(
      ' ',
    )} ELSE 3 + (id IN (SELECT order_id FROM trial_report)) END AS status, created_at FROM purchase WHERE member_id = :memberId AND ${IS_SAMPLE}`,
  record: (db, id, memberId) => {
    const order = ownDeviceOrder(db, id, memberId)
    const status = (TRIED as Partial<Record<OrderStatus, number>>)[order.status] ?? 3 + Number(isReported(db, id))
    return {
      id: order.id,
      application_no: order.order_no,
      order_no: order.order_no,
      status,
      status_text: TRIED_TEXT[status]!,
      ...(order.status === ORDER.cancelled && {
        progress: order.paid_at ? (claimStatus(order) === 2 ? 'expired' : 'cancelled') : 'ended',
        can_apply: Number(canTakeAgain(db, order)),
      }),
      type: 'device',
      product: { name: order.name, image: order.image },
      brand_name: order.brand_id ? brandById(db, order.brand_id).name : '',
      good_id: order.product_id,
      cash_price: yuan(order.cash),
      integral_price: order.points,
      amount: yuan(order.cash),
      integral: order.points,
      device_id: order.device_id,
      ...(isPaidInShop(order) && { route: `/pages/trade/popup-store/pickup?orderId=${id}` }),
      pay_until: payUntil(order),
      ...reportFields(db, reportOf(db, order.id)),
      created_at: timeText(order.created_at),
    }
  },
})

/** All samples that this member has ordered, the newest first. */
export const sampleOrders = (db: Database, memberId: number) =>
  db.all<Order>(`SELECT * FROM purchase WHERE member_id = :memberId AND ${IS_SAMPLE} ORDER BY id DESC`, { memberId })

/** Who may tell what the sample was like; of several, the one that is asked for, else one that nobody has told of yet. */
export function fetchedSample(db: Database, memberId: number, productId: number, orderId = 0): Order | undefined {
  const fetched = sampleOrders(db, memberId).filter(
    (order) => order.product_id === productId && claimStatus(order) === 1 && [0, order.id].includes(orderId),
  )
  return fetched.find(({ id }) => !isReported(db, id)) ?? fetched[0]
}
