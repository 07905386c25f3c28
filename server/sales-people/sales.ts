/** What salespeople earn: by each order of their customers, more by the first one, and by whom those customers bring. */
import { defineProgramme, type Share } from '../distribution/order-commission'
import type { Database } from '../family'
import { IS_SOLD, type Order } from '../orders/order'
import { salesJobOf, sellerOf } from './sales-people'

const PERCENT = { order: 3, new_customer: 2, invite: 1 } as const
export type SalesReason = keyof typeof PERCENT

const share = (memberId: number, reason: SalesReason): Share => ({ memberId, reason, percent: PERCENT[reason] })

/** In SQL, for a purchase: it was paid for in money, and that was not given back. */
const BOUGHT = `cash > shipping AND ${IS_SOLD}`

/** Things that were paid for together are one order. */
const isFirst = (db: Database, { id, batch_id, payer_id }: Order, at: number) =>
  !db.has(
    `SELECT 1 FROM purchase WHERE payer_id = :payer_id AND id <> :id AND NOT (batch_id AND batch_id = :batch_id) AND ${BOUGHT} AND paid_at <= :at`,
    { id, batch_id, payer_id, at },
  )

/** Only who still works in a store earns. */
const sellerAt = (db: Database, memberId: number | null | undefined, at: number) => {
  const seller = memberId ? sellerOf(db, memberId, at) : 0
  return seller && salesJobOf(db, seller) ? seller : 0
}

defineProgramme('sales', {
  kind: 'sales',
  title: '客户下单',
  find(db, order, at) {
    const seller = sellerAt(db, order.payer_id, at)
    const ownShares = seller ? [share(seller, 'order')] : []
    if (!isFirst(db, order, at)) return ownShares
    const inviter = db.value<number | null>('SELECT invited_by FROM member WHERE id = :payer_id', { payer_id: order.payer_id })
    const above = sellerAt(db, inviter, at)
    return [...ownShares, ...(seller ? [share(seller, 'new_customer')] : []), ...(above ? [share(above, 'invite')] : [])]
  },
})
