/**
 * What was ordered at once is one order, with one number and one payment, until its goods go ways of their own: parcels once
 * they are paid, and what is fetched once it was handed over. From then on each is returned and reviewed for itself.
 */
import { ORDER } from '@/api/codes/order'
import type { Database } from '../family'
import { GIFT, type Order } from './order'

/** In SQL, for a row of `purchase`: the same for all that belong to one order. */
export const ONE_ORDER = `IIF(batch_id <> 0 AND (paid_at IS NULL OR (code <> '' AND status IN (${ORDER.paid}, ${ORDER.cancelled}))),
  batch_id || ':' || status, id)`

/**
 * In SQL, the number that members know a row of `purchase` by. Parcels have one each once they are paid; what is fetched or
 * used keeps that of its order, whatever became of the other goods. Those of one order have followed each other.
 */
export const ORDER_NO = `IIF(batch_id <> 0 AND (paid_at IS NULL OR code <> ''),
  (SELECT one.order_no FROM purchase one WHERE one.id BETWEEN purchase.batch_id AND purchase.id AND one.batch_id = purchase.batch_id
    AND (one.paid_at IS NULL OR one.code <> '') ORDER BY one.id LIMIT 1), order_no)`

export const orderNoOf = (db: Database, { id }: Pick<Order, 'id'>): string =>
  db.value<string>(`SELECT ${ORDER_NO} FROM purchase WHERE id = :id`, { id })!

/** A gift belongs to the giver's orders until it is paid, and to the friend's once it was claimed. */
export const BELONGS = `member_id = :memberId AND (gift <> ${GIFT.waiting} OR status = ${ORDER.unpaid})`

/** The member's orders, each by its first row. */
export const LISTED = `id IN (SELECT MIN(id) FROM purchase WHERE ${BELONGS} GROUP BY ${ONE_ORDER})`

/** All rows of the order that this one belongs to. */
export const wholeOrder = (db: Database, order: Order): [Order, ...Order[]] =>
  order.batch_id
    ? (db.all<Order>(
        `SELECT * FROM purchase WHERE batch_id = :batch_id AND ${ONE_ORDER} = (SELECT ${ONE_ORDER} FROM purchase WHERE id = :id) ORDER BY id`,
        { batch_id: order.batch_id, id: order.id },
      ) as [Order, ...Order[]])
    : [order]

export const nameOf = ([first, ...others]: [Order, ...Order[]]) => (others.length ? `${first.name} 等 ${others.length + 1} 种` : first.name)

/** What one payment has paid for, this order among it, without what was called off or sent back since. */
export const paidWith = (db: Database, { batch_id, paid_at }: Order) =>
  db.all<Order>(
    `SELECT * FROM purchase WHERE batch_id = :batch_id AND paid_at = :paid_at AND status NOT IN (${ORDER.cancelled}, ${ORDER.refunded}) ORDER BY id`,
    { batch_id, paid_at },
  )
